#include "support/rate_us_window.h"

#include <algorithm>

#include "analytics/analytics_context.h"
#include "analytics/analytics_sender.h"
#include "analytics/events/messages.h"
#include "analytics/events/offers.h"
#include "analytics/events/shop.h"
#include "analytics/screen_path.h"
#include "core/config/remote_config_provider.h"
#include "core/game_config.h"
#include "core/network/connectivity_service.h"
#include "core/time/game_time_service.h"
#include "library/books_service.h"
#include "platform/store_review.h"
#include "ui/links.h"
#include "ui/localization/localization.h"
#include "userdata/local_settings.h"
#include "userdata/sections/premium_data.h"
#include "userdata/sections/reader_data.h"
#include "userdata/sections/retention_data.h"
#include "userdata/sections/small_sections.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {
constexpr std::string_view offer = "rate_us";
}  // namespace

void RateUsWindow::OnCreated() {
    config = RemoteConfigProvider::GetOrDefault<RateUsConfig>(keys::RateUsData).WindowParams;
    counterText->SetText(fmt::format("+{}", config.IncentiveReward));
    starSelector->Chosen.Connect(this, &RateUsWindow::OnStarsSelected);
    noButton->Tapped.Connect(this, &RateUsWindow::OnDecline);
    incentiveButton->Tapped.Connect(this, &RateUsWindow::OnIncentivePressed);
    WindowsManager::Get().AllWindowsClosing.Connect(this, [this] { isSceneClosing = true; });
}

// Replaces the default action of the close button.
void RateUsWindow::HandleParameters() {
    closeButton->Tapped.DisconnectAll();
    closeButton->Tapped.Connect(this, &RateUsWindow::OnDecline);
}

void RateUsWindow::OnStarted() { SendShownEvent(); }

void RateUsWindow::SendShownEvent() {
    AnalyticsSender::SendEvent(events::OfferShown2({.offer = offer, .path = source}));
}

void RateUsWindow::OnDecline() {
    SendShownEvent();
    Close();
}

void RateUsWindow::OnStarsSelected(int stars) {
    starSelector->Root().SetInteractive(false);  // only the first choice counts
    UserData& player = UserData::Get();
    AnalyticsSender::SendEvent(events::RateUs2({.stars = stars,
                                                .reason = parameters.CampaignId.empty() ? "" : "campaign",
                                                .campaign = parameters.CampaignId,
                                                .bookId = *player.progressionData.lastBookID}));
    AnalyticsSender::SetUserProperty(properties::RateUsShownCount(stars));
    player.rateData.SetGaveRate(true);
    Run(RunRatingFlow(stars));
}

Task<> RateUsWindow::RunRatingFlow(int stars) {
    if (stars < 4) {
        ShowPanel(*sorryPopup);
    } else if (parameters.AlternativeFlowEnabled) {
        co_await RunNativeReview();
        ShowPanel(*incentivePopup);
    } else if (HasIncentive(stars)) {
        ShowPanel(*incentivePopup);
    } else {
        co_await RequestReviewIfEnabled();
    }
}

bool RateUsWindow::HasIncentive(int stars) const {
    return stars == 5 && config.IncentiveEnabled && !ConnectivityService::IsListedIpPrefix() &&
           UserData::Get().premiumData.isMarketing;
}

void RateUsWindow::ShowPanel(Node& panel) {
    for (Element<Node>* const one : {&ratePopup, &sorryPopup, &incentivePopup}) (*one)->SetActive(&**one == &panel);
}

Task<> RateUsWindow::RequestReviewIfEnabled() {
    if (!parameters.ShowNativePopup) co_return;
    nativeReviewRequested = true;
    co_await RunNativeReview();
    if (!claimStarted) Close();
}

Task<> RateUsWindow::RunNativeReview() {
    try {
        co_await StoreReview::Get().Ask();
    } catch (const std::exception& error) {
        Logger::Log(WindowsManager::Get(), "The review dialog failed: {}", error.what());
    }
}

std::vector<Reward> RateUsWindow::Incentive() const { return {RewardFactory::CreateDiamonds(config.IncentiveReward)}; }
RewardAnalyticsData RateUsWindow::AnalyticsData() const { return {std::string(offer), GetWindowPath(), ""}; }

// Grants the reward immediately: a player who goes to the store may never return to this window.
void RateUsWindow::OnIncentivePressed() {
    if (claimStarted) return Close();
    claimStarted = true;
    closeButton->SetVisible(false);
    incentiveButtonText->SetText(Localization::Translate("TXT_RATE_THANKS"));
    RewardService::Get().GrantRewards(Incentive(), {.analytics = AnalyticsData(), .once = "rate us"});
    if (parameters.AlternativeFlowEnabled)
        Links::Open(Config<GameConfig>().appUrlAndroid);
    else
        Run(RequestReviewIfEnabled());
}

// Claims the reward if the player closes the window without doing so.
void RateUsWindow::Close() {
    AnalyticsSender::SendEvent(events::WindowClose(analyticName));
    const bool isIncentiveUnclaimed =
        incentivePopup->IsActive() && !claimStarted && !nativeReviewRequested && !config.AlternativeFlowEnabled;
    if (isIncentiveUnclaimed && !isSceneClosing) return OnIncentivePressed();
    if (claimStarted && !isSceneClosing)
        RewardService::Get().ShowOutcome({.analytics = AnalyticsData(),
                                          .showWindow = true,
                                          .done = std::exchange(onClosed, {}),
                                          .rewards = Incentive()});
    DefaultAnimatedWindow::Close();
}

// --- When it opens by itself -----------------------------------------------------------------------------------------

// Stores when the next request is due before this one is shown.
bool RateUsChecker::Check() {
    UserData& player = UserData::Get();
    if (player.rateData.gaveRate || LocalSettings::rateUsDateShow.Get().IsSameDay(GameTimeService::Now())) return false;
    const std::optional<RateUsStep> step =
        AdvanceRateUs(player.rateData.nextRequestNumber, player.readerData.numberOfReadChapters);
    if (step) player.rateData.nextRequestNumber.Set(step->next);
    return step && step->isShown;
}

void RateUsChecker::Show(std::function<void()> callbackOnClose) {
    LocalSettings::rateUsDateShow.Set(GameTimeService::Now().Midnight());
    WindowsManager::OpenWindow<RateUsWindow>({.ShowNextWindow = true, .ShowNativePopup = true},
                                             AnalyticsContext::Get().currentPlace, std::move(callbackOnClose));
}

bool RateUsWindowInBookChecker::Check() {
    UserData& player = UserData::Get();
    const GameBook* const book = BooksService::Get().SelectedBook();
    if (player.rateData.gaveRate || player.retentionData.sessionCount == player.rateData.sessionShown || !book)
        return false;
    const std::vector<int> chapters = RemoteConfigProvider::GetOrDefault<RateUsConfig>(keys::RateUsData).Chapters;
    const int chapter = book->ChapterProgress() + 1;
    return !chapters.empty() &&
           (player.rateData.chapterWasSkipped || std::ranges::find(chapters, chapter) != chapters.end());
}

void RateUsWindowInBookChecker::Show(std::function<void()> callbackOnClose) {
    UserData& player = UserData::Get();
    player.rateData.chapterWasSkipped.Set(false);
    player.rateData.sessionShown.Set(player.retentionData.sessionCount);
    LocalSettings::rateUsDateShow.Set(GameTimeService::Now().Midnight());  // the menu doesn't ask again today
    WindowsManager::OpenWindow<RateUsWindow>(
        RemoteConfigProvider::GetOrDefault<RateUsConfig>(keys::RateUsData).WindowParams, GetScreenPath(),
        std::move(callbackOnClose));
}

}  // namespace Quenvel
