#include "story/buttons/prem_floating_button.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/offers.h"
#include "core/config/remote_config_provider.h"
#include "economy/memberships/subscription_service.h"
#include "engine/view/stage.h"
#include "story/chapter/game_controller.h"
#include "userdata/local_settings.h"
#include "userdata/sections/common_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {
SubscriptionService& Subscriptions() { return SubscriptionService::Get(); }
}  // namespace

bool PremFloatingButton::IsDue() {
    return RemoteConfigProvider::IsEnabled(keys::EnablePremiumFloatingButton) &&
           !Subscriptions().GetOfferedKey().empty();
}

void PremFloatingButton::OnCreated() {
    FloatingButton::OnCreated();
    Root().SetActive(UserData::Get().commonData.madePaidAnswer);
    LocalSettings::ThisRun().MadePaidAnswerChanged.Connect(this, &PremFloatingButton::FlyInFrom);
    Subscriptions().AccessChanged.Connect(this, [this](AccessKind kind, bool isActive) {
        if (kind == AccessKind::PremiumAccess && isActive) Root().SetActive(false);
    });
    if (!Root().IsActive()) return;
    Stage::Get().LayOut();
    FlyInFrom(Screen::Get().Size().x, Root().OnStage().Middle().y);  // in later chapters, from the edge
}

// Flies from this point of the screen, such as the paid answer, to its place.
void PremFloatingButton::FlyInFrom(float x, float y) {
    if (!IsDue()) return;
    constexpr float seconds = 1;
    Root().SetActive(true);
    Stage::Get().LayOut();
    const Rect place = Root().OnStage();
    Sequence(this)
        .Append(Root(), {Property::OffsetX, x - place.x - place.w / 2, 0, seconds})
        .Join(Root(), {Property::OffsetY, y - place.y - place.h / 2, 0, seconds})
        .Join(Root(), {Property::Scale, 0.f, 1, seconds})
        .Play();
}

void PremFloatingButton::OnButtonClick() {
    const std::string path = GameController::Get().Place() + "/VipButtonWindow";
    AnalyticsSender::SendEvent(events::OfferShownDetails("premium_pass", "book", "pressed", path));
    Subscriptions().OpenSubscriptionWindow(SubscriptionPlacement::VipButton, path, {});
}

}  // namespace Quenvel
