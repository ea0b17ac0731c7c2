#include "story/dialogue/go_back_window.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/choices.h"
#include "analytics/events/messages.h"
#include "analytics/events/offers.h"
#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "core/scenes/scenes_service.h"
#include "economy/memberships/subscription_service.h"
#include "engine/render/text_block.h"
#include "library/game_book.h"
#include "library/rem_position_store.h"
#include "story/chapter/game_controller.h"
#include "ui/sound/sound_manager.h"

namespace Quenvel {

namespace {
bool LeadsToOffer() {
    const SubscriptionService& subscriptions = SubscriptionService::Get();
    return !subscriptions.HasAccess(AccessKind::PremiumAccess) && subscriptions.AreMembershipsOnSale();
}
}  // namespace

void GoBackWindow::OnCreated() {
    forMembers->SetActive(LeadsToOffer());
    SubscriptionService::Get().AccessChanged.Connect(
        this, [this](AccessKind, bool) { forMembers->SetActive(LeadsToOffer()); });
    goBack->Tapped.Connect(this, &GoBackWindow::OnGoBackPressed);
}

void GoBackWindow::HandleParameters() {
    nameLabel->SetText(EscapeMarkup(parameters.playerName));
    background->SetPicture(parameters.background);
    if (parameters.chapterHero) heroItem->ShowHero(*parameters.chapterHero);
    AnalyticsSender::SendEvent(events::MessageShown("Missed your chance to pick the answer you wanted?", analyticName,
                                                    source, "go_back_button"));
    AnalyticsSender::SendEvent(events::GoBackWindowShown());
}

void GoBackWindow::OnGoBackPressed() {
    if (!LeadsToOffer()) return GoBack();
    const DefaultWindow* const offer =
        SubscriptionService::Get().OpenSubscriptionWindow(SubscriptionPlacement::BackButton, GetWindowPath(), {});
    if (offer)
        AnalyticsSender::SendEvent(
            events::OfferShownDetails("premium_pass", "go_back", "pressed", GetWindowPath(), "", offer->analyticName));
}

void GoBackWindow::GoBack() {
    if (parameters.choice.position.empty()) return;
    GameBook& book = CurrentBook();
    RemPositionStore::RollBack(book, book.ChapterProgress(), ToIntProgress(parameters.choice.position));
    Replay::Get().isActive = true;
    SoundManager::Get().StopChannel(SoundStopType::Force, AudioChannel::Default);

    parameters.choice.goBack();
    EventsManager::Get().Publish(GoBackEvent());
    ScenesService::Get().LoadGameScene([] { SoundManager::Get().ResumeAll(true); });
}

}  // namespace Quenvel
