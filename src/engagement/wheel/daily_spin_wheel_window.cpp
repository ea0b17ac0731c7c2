#include "engagement/wheel/daily_spin_wheel_window.h"

#include "analytics/analytics_context.h"
#include "analytics/analytics_sender.h"
#include "analytics/events/engagement.h"
#include "analytics/events/offers.h"
#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "core/time/game_time_service.h"
#include "core/time/timed_actions_service.h"
#include "economy/ads/ads_service.h"
#include "economy/rewards/balance_text.h"
#include "economy/rewards/reward_kinds.h"
#include "economy/rewards/shop_service.h"
#include "engagement/week/seven_days.h"
#include "engagement/wheel/daily_spin.h"
#include "ui/localization/localization.h"
#include "ui/windows/windows_manager.h"
#include "userdata/events.h"
#include "userdata/sections/common_data.h"
#include "userdata/sections/engagement_data.h"
#include "userdata/sections/onboarding_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

DailySpinData& Data() { return UserData::Get().dailySpinData; }
constexpr const char* holders[] = {"spinHolder", "adHolder", "timerHolder", "goldenHolder"};

// The largest reward in diamonds and its odds: it comes up `times` times in `turns` spins. For rare rewards, `turns`
// grows until `times` is at least 2.
struct BestReward {
    int diamonds = 0;
    int times = 0;
    int turns = 100;
};
BestReward FindBestReward(bool golden) {
    const std::vector<SpinRewardData> sectors = SpinRewardsCollector::GetWheelData(golden);
    BestReward best;
    for (const SpinRewardData& sector : sectors) {
        const std::optional<Reward> reward = SpinRewardsCollector::CreateReward(sector);
        if (!reward || reward->type != RewardType::Diamond || sector.chance < 1 || reward->amount <= best.diamonds)
            continue;
        const double share = 1.0 * sector.chance / SpinRewardsCollector::SumOfChances(sectors);
        best = {.diamonds = reward->amount};
        while (share * best.turns < 2 && best.turns < 1'000'000) best.turns *= 10;
        best.times = static_cast<int>(share * best.turns);
    }
    return best;
}

}  // namespace

void DailySpinWheelWindow::OnCreated() {
    for (const char* const holder : holders)
        spinButton->FindNode(holder)->FindNode<Button>("spin")->Tapped.Connect(this,
                                                                               &DailySpinWheelWindow::OnSpinPressed);
    moveToLuxuryButton->Tapped.Connect(this, [this] { ShowWheel(true); });
    moveToDefaultButton->Tapped.Connect(this, [this] { ShowWheel(false); });
    EventsManager::Get().Subscribe<RewardedAdAvailableEvent>(this, &DailySpinWheelWindow::Refresh);
    EventsManager::Get().Subscribe<PlayerDataMergedEvent>(this, &DailySpinWheelWindow::Refresh);
    Data().boughtSpins.Changed.Connect(this, [this](const int&) { Refresh(); });  // a payment may arrive late
    dialog->Find<Motion>()->Reset();
}

void DailySpinWheelWindow::HandleParameters() {
    Data().TryMakeSpinAvailable();
    report.emplace(events::PaidOffer{.screenId = analyticName, .type = analyticName, .place = source});
    report->Add(DailySpin::GoldenSpinProduct().ForReports());
    const bool canSpinDefault = DailySpin::NextSpinKind() != DailySpin::SpinKind::Waiting && Data().boughtSpins < 1;
    ShowWheel(!canSpinDefault && DailySpin::CanWin(true));
    AnalyticsSender::SendEvent(events::DailySpinnerShown(parameters, isGolden ? "golden" : "default"));
}

// --- The wheels and their buttons ------------------------------------------------------------------------------------

void DailySpinWheelWindow::ShowWheel(bool golden) {
    isGolden = golden;
    Root().ShowState(golden ? "golden" : "usual");
    Wheel(!golden).Root().SetActive(false);
    Node& wheel = Wheel(golden).Root();
    wheel.SetActive(true);
    Animate(wheel, {Property::Scale, 0.86f, 1, 0.3f});
    Animate(wheel, {Property::Opacity, 0, 1, 0.2f});
    Wheel(golden).ShowSectors(SpinRewardsCollector::GetWheelData(golden));
    manImage->Find<Motion>()->Play();
    line = PlayLine();
    Refresh();
    if (!golden) return;
    AnalyticsSender::SendEvent(events::OfferShown(analyticName, source));
    report->SendShown();
    Run(ConnectStore());
}

// Tries to connect again if the store wasn't available when the game started.
Task<> DailySpinWheelWindow::ConnectStore() {
    co_await ShopService::Get().ConnectStore();
    Refresh();
}

void DailySpinWheelWindow::Refresh() {
    if (isGolden)
        ShowGoldenButton();
    else
        ShowDefaultButton();
    moveToLuxuryButton->SetActive(!isGolden && DailySpin::CanWin(true));
    moveToDefaultButton->SetActive(isGolden);
    countdown.Disconnect();
    if (DailySpin::NextSpinKind() != DailySpin::SpinKind::Waiting) return;
    constexpr double rounding = 1;  // timed actions run on whole seconds, so they may be slightly early
    countdown = TimedActionsService::Get().AddDelayActions(this, Data().SecondsUntilNextSpin() + rounding,
                                                           [this] { OnCountdownEnd(); });
}

void DailySpinWheelWindow::ShowDefaultButton() {
    const int given = Data().additionalSpin;
    switch (DailySpin::NextSpinKind()) {
        case DailySpin::SpinKind::Given:
            ShowButton("spinHolder", Localization::Translate(given == 1 ? "TXT_SPIN_GIVEN" : "TXT_SPIN_GIVEN_MANY",
                                                             {std::to_string(given)}));
            break;
        case DailySpin::SpinKind::Waiting:
            ShowButton("timerHolder", Localization::Translate("TXT_SPIN_NEXT"));
            timerText->StartCountdown(static_cast<int>(Data().SecondsUntilNextSpin()) + 1);
            break;
        default:
            const int diamonds = FindBestReward(false).diamonds;
            ShowButton("adHolder",
                       diamonds > 0 ? Localization::Translate("TXT_SPIN_FOR_AD", {AmountText(diamonds)}) : "");
    }
}

void DailySpinWheelWindow::ShowGoldenButton() {
    const auto [diamonds, times, turns] = FindBestReward(true);
    const std::string chance = Localization::Translate(
        "TXT_SPIN_CHANCE", {AmountText(diamonds), std::to_string(times), std::to_string(turns)});
    const bool isBought = Data().boughtSpins > 0;
    const std::string price = ShopService::Get().GetPriceText(DailySpin::GoldenSpinProduct().storeId);
    Node& button = ShowButton("goldenHolder", diamonds > 0 ? chance : "");
    button.FindNode<Text>("price")->SetText(isBought ? Localization::Translate("TXT_SPIN_YOURS") : price);
    if (!isBought && price.empty()) button.FindNode<Button>("spin")->SetEnabled(false);
}

Node& DailySpinWheelWindow::ShowButton(const char* holder, const std::string& note) {
    for (const char* const name : holders) spinButton->FindNode(name)->SetActive(std::string_view(name) == holder);
    Node& shown = *spinButton->FindNode(holder);
    shown.FindNode<Text>("note")->SetText(note);
    shown.FindNode<Button>("spin")->SetEnabled(DailySpin::CanWin(isGolden));
    return shown;
}

// --- A spin ----------------------------------------------------------------------------------------------------------

void DailySpinWheelWindow::OnSpinPressed() {
    if (isBusy) return;
    if (isGolden && Data().boughtSpins < 1) return BuySpin();
    if (isGolden || DailySpin::NextSpinKind() != DailySpin::SpinKind::Waiting) return StartSpin(isGolden);
    if (DailySpin::CanWin(true)) ShowWheel(true);
}

void DailySpinWheelWindow::BuySpin() {
    SetBusy(true);
    const GameProduct product = DailySpin::GoldenSpinProduct();
    const auto purchased = [window = Ref(this)](bool isPaid, const GameProduct&) {
        if (isPaid) AnalyticsSender::SetUserProperty(properties::GoldenSpinPurchases());
        if (!window) return;
        window->SetBusy(false);
        if (isPaid) window->StartSpin(true);
    };
    ShopService::Get().Purchase({.product = product,
                                 .analyticsData = {"purchase", source, analyticName},
                                 .trialAnalyticsData = report->AnalyticsForPurchase(product.ForReports()),
                                 .showRewardScreenOnSuccess = false},
                                purchased);
}

void DailySpinWheelWindow::StartSpin(bool golden) {
    const auto spin = golden ? DailySpin::SpinGoldenWheel : DailySpin::SpinDefaultWheel;
    spin({.place = analyticName,
          .started =
              [window = Ref(this)] {
                  if (window) window->SetBusy(true);
              },
          .motion = [window = Ref(this), golden](int sector) { return ShowSpin(window, golden, sector); },
          .done =
              [window = Ref(this)] {
                  if (window) window->OnSpinEnded();
              }});
}

Task<> DailySpinWheelWindow::ShowSpin(Ref<DailySpinWheelWindow> window, bool golden, int sector) {
    if (!window) co_return;
    window->line.Cancel();
    window->HideLine();
    co_await DailySpinWheel::Spin(Ref(window->Wheel(golden)), sector);
    constexpr double pause = 2;  // lets the player see the result
    if (window) co_await Seconds(pause);
}

void DailySpinWheelWindow::OnSpinEnded() {
    SetBusy(false);
    if (!isGolden && DailySpin::CanWin(true))
        ShowWheel(true);
    else
        Refresh();
    if (std::exchange(hasCountdownEnded, false)) OnCountdownEnd();
}

// Called when the next spin of the default wheel is available. If that wheel is already open, the window closes.
void DailySpinWheelWindow::OnCountdownEnd() {
    hasCountdownEnded = isBusy;
    if (isBusy || !Data().TryMakeSpinAvailable()) return;
    if (isGolden)
        ShowWheel(false);
    else if (DailySpin::NextSpinKind() == DailySpin::SpinKind::Given || WindowsManager::GetTopWindow() != this)
        Refresh();  // an offer may be on top
    else
        Close();
}

// While busy, the wallet keeps the old balance, because the player hasn't seen the reward yet.
void DailySpinWheelWindow::SetBusy(bool busy) {
    isBusy = busy;
    spinButton->SetInteractive(!busy);
    Animate(*spinButton, {Property::Opacity, {}, busy ? 0.4f : 1});
    wallet->ForEachInChildren<BalanceText>([busy](BalanceText& balance) { balance.SetEnabled(!busy); });
}

// --- The host --------------------------------------------------------------------------------------------------------

Task<> DailySpinWheelWindow::PlayLine() {
    constexpr double delay = 0.5;
    constexpr double displayTime = 7;
    HideLine();
    co_await Seconds(delay);
    textLabel->SetText(Localization::Translate(isGolden ? "TXT_SPINNER_LUXURY_LINE" : "TXT_SPINNER_DEFAULT_LINE"));
    nameLabel->SetText(Localization::Translate(isGolden ? "TXT_SPINNER_LUXURY_HOST" : "TXT_SPINNER_DEFAULT_HOST"));
    dialog->Find<Motion>()->Play();
    co_await Seconds(displayTime);
    HideLine();
}

void DailySpinWheelWindow::HideLine() {
    if (dialog->GetPose().scale.x > 0) dialog->Find<Motion>()->PlayReverse();
}

// --- Popping up ------------------------------------------------------------------------------------------------------

bool MenuSpinChecker::Check() {
    const UserData& player = UserData::Get();
    return !player.commonData.spinShown && Data().TryMakeSpinAvailable() && player.onboardingData.passed &&
           !SevenDays::IsRunning() && !player.sevenDayData.receivedState && DailySpin::CanWin(false) &&
           AdsService::Get().IsRewardedAdReady();
}

void MenuSpinChecker::Show(std::function<void()> callbackOnClose) {
    UserData::Get().commonData.spinShown.Set(true);
    WindowsManager::OpenWindow<DailySpinWheelWindow>("menu", AnalyticsContext::Get().currentPlace,
                                                     std::move(callbackOnClose));
}

}  // namespace Quenvel
