#include "content/image_localization_service.h"

#include "content/content_address.h"
#include "content/downloads.h"
#include "core/config/remote_config_provider.h"
#include "ui/localization/localization.h"
#include "userdata/local_settings.h"

namespace Quenvel {

namespace {
const LocalSetting<std::string> storedMissing{"ImageLocalizationMissing"};
}  // namespace

Task<bool> ImageLocalizationService::Start() {
    const std::string stored = storedMissing.Get();
    if (!stored.empty()) missing = TryFromJson<decltype(missing)>(stored, storedMissing.key).value_or(missing);
    co_return true;
}

Task<PicturePtr> ImageLocalizationService::GetImageAsync(std::string key) {
    if (!RemoteConfigProvider::IsEnabled(keys::EnableImageLocalization)) co_return nullptr;
    co_return co_await Load(std::move(key), false);
}

Task<PicturePtr> ImageLocalizationService::LoadImage(std::string key) { return Load(std::move(key), true); }

Task<PicturePtr> ImageLocalizationService::Load(std::string key, bool allowsEnglish) {
    const std::string language(Localization::Current().code);
    const std::string textKey = "IMG_" + key;
    const std::optional<std::string> name = Localization::TextIn(language, textKey);
    const std::optional<std::string> english = Localization::TextIn("en", textKey);
    if (!name || (!allowsEnglish && (!english || name == english))) co_return nullptr;

    const std::string root = textKey + "/" + language;
    const std::string file = RemoteConfigProvider::GetOrDefault<std::string>(keys::ImageLocalizationData) + "/" + *name;
    if (missing[language][textKey] == file) co_return nullptr;
    bool isMissing = false;
    PicturePtr picture = co_await LoadCachedPicture(root, *name, ContentAddress(file), &isMissing);
    if (isMissing) {
        missing[language][textKey] = file;
        storedMissing.Set(ToJson(missing));
    }
    co_return picture;
}

}  // namespace Quenvel
