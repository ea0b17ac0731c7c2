#include "engagement/offers_window.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/engagement.h"
#include "analytics/events/offers.h"
#include "engagement/week/seven_days.h"
#include "engagement/week/seven_days_window.h"
#include "engagement/wheel/daily_spin.h"
#include "engagement/wheel/daily_spin_wheel_window.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

namespace {

// A row is called like its element.
struct OfferRow {
    const char* name;
    bool (*isOffered)();
    void (*open)(const std::string& place);
};
const OfferRow rows[] = {
    {"dailySpin", [] { return DailySpin::CanWin(false); },
     [](const std::string& place) { WindowsManager::OpenWindow<DailySpinWheelWindow>("offers", place); }},
    {"dailyRewards", SevenDays::IsRunning,
     [](const std::string& place) { WindowsManager::OpenWindow<SevenDaysWindow>("offers", place); }},
};

}  // namespace

void OffersWindow::OnCreated() {
    for (const OfferRow& row : rows)
        Root().FindNode(row.name)->FindNode<Button>("button")->Tapped.Connect(
            this, [this, &row] { row.open(GetWindowPath()); });
    WindowsManager::Get().TopWindowChanged.Connect(this, [this](DefaultWindow* top) {
        if (top == this) Refresh();
    });
}

void OffersWindow::SetHidden(bool isHidden) {
    if (isHidden) return;
    AnalyticsSender::SendEvent(events::ScreenShown({.name = "offers"}));
    AnalyticsSender::SendEvent(events::OffersWindowShown());
    Refresh();
}

void OffersWindow::Refresh() {
    for (const OfferRow& row : rows) Root().FindNode(row.name)->SetActive(row.isOffered());
}

}  // namespace Quenvel
