#include "economy/memberships/vip_daily_windows.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/offers.h"
#include "analytics/screen_path.h"
#include "economy/memberships/vip_tiers.h"
#include "ui/localization/localization.h"
#include "ui/popups/pop_up_controller.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

namespace {

void ReportShown(const DefaultWindow& window, const std::string& path) {
    AnalyticsSender::SendEvent(events::OfferShownDetails("", "", "", path, "sub_reward", window.analyticName));
    AnalyticsSender::SendEvent(
        events::OfferShown2({.screenId = window.analyticName, .path = path, .type = "sub_reward"}));
}

template <class Checker>
Task<> ShowIfDue() {
    const Promise<bool> closed;
    if (!PopUpController::TryShowPopUpByCheckerType<Checker>([closed] { closed.Set(true); })) co_return;
    co_await closed;
}

}  // namespace

void ExpensiveVipDailyRewardWindow::HandleParameters() {
    const std::string count = std::to_string(parameters);
    descriptionLabel->SetText(
        Localization::Translate(parameters == 1 ? "TXT_FREE_ANSWER_TODAY" : "TXT_FREE_ANSWERS_TODAY", {count}));
    price->SetText(count + "/" + count);
    ReportShown(*this, source);
}

void AdditionalVipBenefitsWindow::OnStarted() {
    const int days = FreeChoices::LuxuryDaysLeft();
    subtitleText->SetText(
        Localization::Translate(days == 1 ? "TXT_LUXURY_LAST_DAY" : "TXT_LUXURY_DAYS", {std::to_string(days)}));
    if (const std::optional<Vip2TiersData> tiers = Vip2TiersData::Get())
        premiumChoicesText->SetText(Localization::Translate(
            "TXT_LUXURY_CHOICES",
            {fmt::format("<span alpha=\"50%\">{}</span>", tiers->Cheap.Vip2TiersBenefits.ChoicesPerDay),
             std::to_string(tiers->Lux.Vip2TiersBenefits.ChoicesPerDay)}));
    ReportShown(*this, GetWindowPath());
}

bool DailyChoicesChecker::Check() {
    FreeChoices::RemoveIfExpired(stock);
    return FreeChoices::IsRefillDue(stock);
}

void DailyChoicesChecker::Show(std::function<void()> callbackOnClose) {
    if (!Check()) return callbackOnClose();
    if (FreeChoices::IsLuxuryOver()) FreeChoices::EndLuxury();  // today's number is lower again
    const int count = FreeChoices::Shown(stock).of;
    auto* const open = WindowsManager::GetOpenWindow<ExpensiveVipDailyRewardWindow>();
    if (open && open->onClosed) {  // a closing window has already called it
        // The window of an earlier day is still open. It now shows today's number.
        open->parameters = count;
        open->HandleParameters();
        open->onClosed = [previous = std::move(open->onClosed), callbackOnClose = std::move(callbackOnClose)] {
            previous();
            callbackOnClose();
        };
    } else {
        WindowsManager::OpenWindow<ExpensiveVipDailyRewardWindow>(count, GetScreenPath(), std::move(callbackOnClose));
    }
    FreeChoices::Refill(stock);  // analytics name the open window as its place
}

Task<> GiveDailyChoices() {
    co_await ShowIfDue<Vip2TiersLuxBenefitsForCheapChecker>();
    co_await ShowIfDue<Vip2TiersDailyRewardChecker>();
    co_await ShowIfDue<ExpensiveVipDailyRewardChecker>();
}

}  // namespace Quenvel
