#include "engagement/wheel/daily_spin_wheel_window.h"

#include "analytics/analytics_context.h"
#include "analytics/analytics_sender.h"
#include "analytics/events/engagement.h"
#include "analytics/events/offers.h"
#include "core/events/game_events.h"
#include "core/game_core.h"
#include "core/time/game_time_service.h"
#include "core/time/timed_actions_service.h"
#include "economy/ads/ads_service.h"
#include "economy/rewards/balance_text.h"
#include "economy/rewards/reward_kinds.h"
#include "economy/rewards/shop_service.h"
#include "engagement/week/seven_days.h"
#include "engagement/wheel/daily_spin.h"
#include "engine/text/strings.h"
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
constexpr const char* ways[] = {"spinHolder", "adHolder", "timerHolder", "goldenHolder"};

// The most diamonds that can come up, and how often they do in a hundred turns, or in as many as it takes to tell.
struct BestPrize {
    int diamonds = 0;
    int times = 0;
    int turns = 100;
};
BestPrize FindBestPrize(bool golden) {
    const std::vector<SpinRewardData> sectors = SpinRewardsCollector::GetWheelData(golden);
    BestPrize best;
    for (const SpinRewardData& sector : sectors) {
        const std::optional<Reward> prize = SpinRewardsCollector::CreateReward(sector);
        if (!prize || prize->type != RewardType::Diamond || sector.chance < 1 || prize->amount <= best.diamonds)
            continue;
        const double share = 1.0 * sector.chance / SpinRewardsCollector::SumOfChances(sectors);
        best = {.diamonds = prize->amount};
        while (share * best.turns < 2 && best.turns < 1'000'000) best.turns *= 10;
        best.times = static_cast<int>(share * best.turns);
    }
    return best;
}

}  // namespace

void DailySpinWheelWindow::OnCreated() {
    for (const char* const way : ways)
        spinButton->FindNode(way)->FindNode<Button>("spin")->Tapped.Connect(this, &DailySpinWheelWindow::OnSpinPressed);
    moveToLuxuryButton->Tapped.Connect(this, [this] { ShowWheel(true); });
    moveToDefaultButton->Tapped.Connect(this, [this] { ShowWheel(false); });
    GameCore::Events().Subscribe<RewardedAdAvailableEvent>(this, &DailySpinWheelWindow::UpdateSpinButton);
    GameCore::Events().Subscribe<PlayerDataCameInEvent>(this, &DailySpinWheelWindow::UpdateSpinButton);
    Data().boughtSpins.Changed.Connect(this, [this](const int&) { UpdateSpinButton(); });  // paid for late, too
    dialog->Find<Motion>()->Reset();
}

void DailySpinWheelWindow::HandleParameters() {
    Data().TryMakeSpinAvailable();
    report.emplace(events::PaidOffer{.screenId = analyticName, .type = analyticName, .place = GetWindowPath()});
    report->Add(DailySpin::GoldenTurn().ForReports());
    const bool isAnythingUsual = DailySpin::NextWay() != DailySpin::Way::Waiting && Data().boughtSpins < 1;
    ShowWheel(!isAnythingUsual && DailySpin::CanWin(true));
    AnalyticsSender::SendEvent(events::DailySpinnerShown(parameters, isGolden ? "golden" : "default"));
}

// --- What there is to turn -------------------------------------------------------------------------------------------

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
    UpdateSpinButton();
    if (!golden) return;
    AnalyticsSender::SendEvent(events::OfferShown(analyticName, GetWindowPath()));
    report->SendShown();
    Run(ConnectStore());
}

// A store that was not there when the game started is asked again.
Task<> DailySpinWheelWindow::ConnectStore() {
    co_await GameServices::Get<ShopService>().ConnectStore();
    UpdateSpinButton();
}

void DailySpinWheelWindow::UpdateSpinButton() {
    if (isGolden)
        ShowGoldenWay();
    else
        ShowUsualWay();
    moveToLuxuryButton->SetActive(!isGolden && DailySpin::CanWin(true));
    moveToDefaultButton->SetActive(isGolden);
    countdown.Disconnect();
    const double wait = Data().SecondsUntilNextSpin();
    if (wait > 0)
        countdown = GameServices::Get<TimedActionsService>().AddDelayActions(this, wait, [this] { OnCountdownEnd(); });
}

void DailySpinWheelWindow::ShowUsualWay() {
    const int given = Data().additionalSpin;
    switch (DailySpin::NextWay()) {
        case DailySpin::Way::Given:
            ShowWay("spinHolder", Localization::Translate(given == 1 ? "TXT_SPIN_GIVEN" : "TXT_SPIN_GIVEN_MANY",
                                                          {std::to_string(given)}));
            break;
        case DailySpin::Way::Waiting:
            ShowWay("timerHolder", Localization::Translate("TXT_SPIN_NEXT"));
            timerText->StartCountdown(static_cast<int>(Data().SecondsUntilNextSpin()) + 1);
            break;
        default:
            const int diamonds = FindBestPrize(false).diamonds;
            ShowWay("adHolder",
                    diamonds > 0 ? Localization::Translate("TXT_SPIN_FOR_AD", {std::to_string(diamonds)}) : "");
    }
}

void DailySpinWheelWindow::ShowGoldenWay() {
    const auto [diamonds, times, turns] = FindBestPrize(true);
    const std::string chance = Localization::Translate(
        "TXT_SPIN_CHANCE", {std::to_string(diamonds), std::to_string(times), std::to_string(turns)});
    const bool isBought = Data().boughtSpins > 0;
    const std::string price = ToLower(GameServices::Get<ShopService>().GetPriceText(DailySpin::GoldenTurn().storeId));
    Node& way = ShowWay("goldenHolder", diamonds > 0 ? chance : "");
    way.FindNode<Text>("price")->SetText(isBought ? Localization::Translate("TXT_SPIN_YOURS") : price);
    if (!isBought && price.empty()) way.FindNode<Button>("spin")->SetEnabled(false);
}

Node& DailySpinWheelWindow::ShowWay(const char* holder, const std::string& note) {
    for (const char* const way : ways) spinButton->FindNode(way)->SetActive(std::string_view(way) == holder);
    Node& shown = *spinButton->FindNode(holder);
    shown.FindNode<Text>("note")->SetText(note);
    shown.FindNode<Button>("spin")->SetEnabled(DailySpin::CanWin(isGolden));
    return shown;
}

// --- A turn ----------------------------------------------------------------------------------------------------------

void DailySpinWheelWindow::OnSpinPressed() {
    if (isBusy) return;
    if (isGolden && Data().boughtSpins < 1) return BuyTurn();
    if (isGolden || DailySpin::NextWay() != DailySpin::Way::Waiting) return StartSpin(isGolden);
    if (DailySpin::CanWin(true)) ShowWheel(true);
}

void DailySpinWheelWindow::BuyTurn() {
    SetBusy(true);
    const GameProduct turn = DailySpin::GoldenTurn();
    const auto purchased = [window = Ref(this)](bool isPaid, const GameProduct&) {
        if (isPaid) AnalyticsSender::SetUserProperty(properties::GoldenSpinPurchases());
        if (!window) return;
        window->SetBusy(false);
        if (isPaid) window->StartSpin(true);
    };
    GameServices::Get<ShopService>().Purchase({.product = turn,
                                               .analyticsData = {"purchase", GetWindowPath(), analyticName},
                                               .trialAnalyticsData = report->PurchaseOf(turn.ForReports()),
                                               .showRewardScreenOnSuccess = false},
                                              purchased);
}

void DailySpinWheelWindow::StartSpin(bool golden) {
    const auto turn = golden ? DailySpin::TurnGolden : DailySpin::TurnUsual;
    turn({.place = GetWindowPath(),
          .begins =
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
    constexpr double looking = 2;  // at what has come up
    if (window) co_await Seconds(looking);
}

void DailySpinWheelWindow::OnSpinEnded() {
    SetBusy(false);
    if (!isGolden && DailySpin::CanWin(true))
        ShowWheel(true);
    else
        UpdateSpinButton();
    if (std::exchange(hasCountdownEnded, false)) OnCountdownEnd();
}

// With the usual wheel open there is nothing more to wait for here.
void DailySpinWheelWindow::OnCountdownEnd() {
    hasCountdownEnded = isBusy;
    if (isBusy || !Data().TryMakeSpinAvailable()) return;
    if (isGolden)
        ShowWheel(false);
    else if (DailySpin::NextWay() == DailySpin::Way::Given || WindowsManager::GetTopWindow() != this)
        UpdateSpinButton();  // what lies over the wheel may be the advertisement for a turn
    else
        Close();
}

// Until the prize is seen, the wallet shows what was there before it.
void DailySpinWheelWindow::SetBusy(bool waits) {
    isBusy = waits;
    spinButton->SetInteractive(!waits);
    Animate(*spinButton, {Property::Opacity, {}, waits ? 0.4f : 1});
    wallet->EachInChildren<BalanceText>([waits](BalanceText& balance) { balance.SetEnabled(!waits); });
}

// --- The host --------------------------------------------------------------------------------------------------------

Task<> DailySpinWheelWindow::PlayLine() {
    constexpr double before = 0.5;
    constexpr double reading = 7;
    HideLine();
    co_await Seconds(before);
    textLabel->SetText(Localization::Translate(isGolden ? "TXT_SPINNER_LUXURY_LINE" : "TXT_SPINNER_DEFAULT_LINE"));
    nameLabel->SetText(Localization::Translate(isGolden ? "TXT_SPINNER_LUXURY_HOST" : "TXT_SPINNER_DEFAULT_HOST"));
    dialog->Find<Motion>()->Play();
    co_await Seconds(reading);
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
           GameServices::Get<AdsService>().IsRewardedAdReady();
}

void MenuSpinChecker::Show(std::function<void()> callbackOnClose) {
    UserData::Get().commonData.spinShown.Set(true);
    WindowsManager::OpenWindow<DailySpinWheelWindow>("menu", Game::The<AnalyticsContext>().currentPlace,
                                                     std::move(callbackOnClose));
}

}  // namespace Quenvel
