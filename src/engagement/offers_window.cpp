#include "engagement/offers_window.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/engagement.h"
#include "analytics/events/links.h"
#include "analytics/events/offers.h"
#include "core/config/remote_config_provider.h"
#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "core/utils/string_extension.h"
#include "economy/memberships/subscription_service.h"
#include "engagement/email_subscription.h"
#include "engagement/email_subscription_window.h"
#include "engagement/week/seven_days.h"
#include "engagement/week/seven_days_window.h"
#include "engagement/wheel/daily_spin.h"
#include "engagement/wheel/daily_spin_wheel_window.h"
#include "engine/text/ordered_map.h"
#include "engine/text/strings.h"
#include "ui/links.h"
#include "ui/localization/localization.h"
#include "ui/localization/text_localize_component.h"
#include "ui/windows/windows_manager.h"
#include "userdata/events.h"

namespace Quenvel {

namespace {

// The name is also that of the element in the layout.
struct OfferRow {
    const char* name;
    bool (*isOffered)();
    void (*open)(const std::string& place);
};

SubscriptionService& Subscriptions() { return SubscriptionService::Get(); }
std::string SocialPage() { return RemoteConfigProvider::GetOrDefault<std::string>(keys::SocialPageUrl); }

const OfferRow rows[] = {
    {"dailySpin", [] { return DailySpin::CanWin(false); },
     [](const std::string& place) { WindowsManager::OpenWindow<DailySpinWheelWindow>("offers", place); }},
    {"dailyRewards", SevenDays::IsRunning,
     [](const std::string& place) { WindowsManager::OpenWindow<SevenDaysWindow>("offers", place); }},
    {"becomeMember",
     [] { return SubscriptionService::AreMembershipsOnSale() || !Subscriptions().GetOfferedKey().empty(); },
     [](const std::string& place) {
         Subscriptions().OpenSubscriptionWindow(SubscriptionPlacement::OfferScreen, place, {});
     }},
    {"followUs", [] { return !SocialPage().empty(); },
     [](const std::string& place) {
         AnalyticsSender::SendEvent(events::LinkPressed(SocialPage(), "social_page", place, "offers", "follow"));
         AnalyticsSender::SendEvent(events::LinkOpened("follow_us", "social_page", place));
         Links::Open(SocialPage());
     }},
    {"emailOffer", EmailSubscription::CanBeShown,
     [](const std::string& place) { WindowsManager::OpenWindow<EmailSubscriptionWindow>(place); }},
};

// Moves the rows that the remote configuration lists behind the others, in the configured order.
void Sort(const Node& window) {
    std::map<int, std::string> names;  // of several rows with the same position, only the last one is moved
    for (const auto& [name, position] :
         RemoteConfigProvider::GetOrDefault<OrderedMap<std::string, int>>(keys::OfferListSortingData))
        if (position >= 0) names[position] = StringExtension::RemoveWhiteSpace(name);
    for (const auto& [position, name] : names)
        for (const OfferRow& row : rows)
            if (Capitalised(row.name) == name) {
                Node& node = *window.FindNode(row.name);
                node.MoveTo(*node.ParentNode());
            }
}

}  // namespace

void OffersWindow::OnCreated() {
    Sort(Root());
    for (const OfferRow& row : rows)
        Root().FindNode(row.name)->FindNode<Button>("button")->Tapped.Connect(
            this, [this, &row] { row.open(GetWindowPath()); });
    EventsManager::Get().Subscribe<PlayerDataMergedEvent>(this, &OffersWindow::Refresh);
    EventsManager::Get().Subscribe<NewDayEvent>(this, &OffersWindow::Refresh);
    Subscriptions().AccessChanged.Connect(this, [this](AccessKind, bool) { Refresh(); });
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
    Button& daily = *Root().FindNode("dailyRewards")->FindNode<Button>("button");
    daily.SetText(Localization::Translate(SevenDays::CanCollect() ? "TXT_OFFERS_WEEK_OPEN" : "TXT_OFFERS_WEEK_TAKEN"));
    const bool isMember = Subscriptions().HasAccess(AccessKind::PremiumAccess);
    Button& join = *Root().FindNode("becomeMember")->FindNode<Button>("button");
    join.SetEnabled(!isMember);
    join.SetText(Localization::Translate(isMember ? "TXT_OFFERS_IS_MEMBER" : "TXT_OFFERS_CLUB_OPEN"));
    const bool hasReward = EmailSubscription::Data().GiveReward;
    Node& info = *Root().FindNode("emailOffer")->FindNode("info");
    info.Find<TextLocalizeComponent>()->SetTextId(hasReward ? "TXT_OFFERS_LETTERS_INFO" : "TXT_OFFERS_LETTERS_ONLY");
}

}  // namespace Quenvel
