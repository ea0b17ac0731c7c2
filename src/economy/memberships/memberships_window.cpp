#include "economy/memberships/memberships_window.h"

#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "core/game_config.h"
#include "economy/memberships/subscription_service.h"
#include "ui/localization/localization.h"
#include "ui/reminders/reminder_records.h"
#include "ui/reminders/reminders.h"
#include "ui/windows/messages/message_windows.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

namespace {
// The month is a word, because the order of the numbers differs between countries.
std::string DateText(DateTime date) {
    const std::string month = Localization::Translate("TXT_MONTH_" + date.Format("M"));
    return Localization::Translate("TXT_DATE_FORM", {date.Format("d"), month, date.Format("yyyy")});
}
}  // namespace

void MembershipRow::Show(const MembershipContract& contract) {
    name->SetText(NameOf(contract.package));
    price->SetText(SubscriptionExtension::GetThenPrice(contract.package));
    until->SetText(Localization::Translate(contract.isEnded ? "TXT_HOLDS_UNTIL" : "TXT_NEXT_PAYMENT",
                                           {DateText(contract.paidUntil)}));
    endButton->SetActive(!contract.isEnded);
}

void MembershipsWindow::OnCreated() {
    Run(Load());
    // A membership may have been renewed, or have ended.
    EventsManager::Get().Subscribe<NewDayEvent>(this, [this](const NewDayEvent&) { Run(Load()); });
    // A payment may also arrive late.
    SubscriptionService::Get().AccessChanged.Connect(this, [this](AccessKind, bool) { Run(Load()); });
}

Task<> MembershipsWindow::Load() {
    MembershipCustomer customer;
    try {
        // Logs in again, because the login at the start of the game may have failed.
        customer = co_await Memberships::Get().LogIn(SubscriptionService::CustomerId());
    } catch (const std::exception& error) {
        spdlog::warn("The memberships can't be shown: {}", error.what());
        WindowsManager::OpenWindow<ErrorMessageWindow>(GetWindowPath())
            .SetContent("TXT_RESTORE_FAILED", "TXT_RESTORE_FAILED_INFO", [window = Ref(this)] {
                if (window) window->Close();
            });
        co_return;
    }
    nothing->SetActive(customer.active.empty());
    rows.Show(customer.active, [this](MembershipRow& row, const MembershipContract& contract) {
        row.Show(contract);
        row.Ending.DisconnectAll();
        row.Ending.Connect(this, [this, contract] { AskAndEnd(contract); });
    });
}

void MembershipsWindow::AskAndEnd(const MembershipContract& contract) {
    WindowsManager::OpenWindow<MessageWindow>(
        {.title = Localization::Translate("TXT_END_MEMBERSHIP"),
         .text = Localization::Translate("TXT_END_MEMBERSHIP_INFO", {DateText(contract.paidUntil)}),
         .onConfirm =
             [window = Ref(this), contract] {
                 Memberships::Get().End(contract.transaction);
                 if (contract.package.introduction) Reminders::Cancel(Config<NotificationConfig>().trialEnd.id);
                 if (window) window->Run(window->Load());
             },
         .confirmText = Localization::Translate("TXT_END_IT"),
         .closeText = Localization::Translate("TXT_KEEP_IT")},
        GetWindowPath());
}

}  // namespace Quenvel
