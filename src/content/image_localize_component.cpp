#include "content/image_localize_component.h"

#include "content/image_localization_service.h"
#include "core/scenes/scenes_service.h"
#include "engine/view/attributes.h"
#include "engine/view/layouts.h"
#include "ui/localization/localization.h"

namespace Quenvel {

ImageLocalizeComponent::ImageLocalizeComponent(const boost::json::value& key) : key(Attribute::Text(key)) {}

void ImageLocalizeComponent::SetKey(const boost::json::value& newKey) {
    key = Attribute::Text(newKey);
    isReplaced = false;
    refreshing = Refresh();
}

Pic& ImageLocalizeComponent::Target() const { return dynamic_cast<Pic&>(Object()); }

void ImageLocalizeComponent::OnCreated() {
    Localization::Get().Localized.Connect(this, [this] { refreshing = Refresh(); });
    refreshing = Refresh();
}

Task<> ImageLocalizeComponent::Refresh() {
    const Localization& texts = Localization::Get();
    const bool isForBook = Target().Part() && Target().Part()->attributes.contains("onlyInBookLocale");
    if (isForBook && ScenesService::IsGameSceneActive() && texts.isOpenBookTranslated && !texts.isOpenBookTranslated())
        co_return;
    const PicturePtr picture = co_await ImageLocalizationService::Get().GetImageAsync(key);
    if (!isReplaced) original = Target().Shown();
    if (!picture && !isReplaced) co_return;
    isReplaced = picture != nullptr;
    Target().SetPicture(picture ? picture : original);
}

}  // namespace Quenvel
