#include "economy/memberships/subscription_management_button.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/links.h"
#include "core/config/remote_config_provider.h"
#include "economy/memberships/subscription_service.h"
#include "engine/view/attributes.h"
#include "ui/legal/legal_attributes.h"
#include "ui/links.h"

namespace Quenvel {

SubscriptionManagementButton::SubscriptionManagementButton(const boost::json::value& attributeValue)
    : place(Attribute::Text(attributeValue)) {}

void SubscriptionManagementButton::OnCreated() {
    static_cast<Node&>(Object()).Tapped.Connect(this, &SubscriptionManagementButton::Open);
    SubscriptionService::Get().AccessChanged.Connect(this, [this](AccessKind, bool) { Refresh(); });
    Refresh();
}

// In the settings, the parent also contains the line above the button.
void SubscriptionManagementButton::Refresh() {
    Node& button = static_cast<Node&>(Object());
    (place == "settings" ? *button.ParentNode() : button).SetActive(!Address().empty());
}

std::string SubscriptionManagementButton::Address() const {
    const SubscriptionService& memberships = SubscriptionService::Get();
    const bool isMember = memberships.HasAccess(AccessKind::PremiumAccess) ||
                          memberships.HasAccess(AccessKind::VipPass) || memberships.HasAccess(AccessKind::UltimatePass);
    if (!isMember || !AndroidLegalUIDataHub::SubscriptionManagement()) return "";
    auto addresses =
        RemoteConfigProvider::GetOrDefault<std::map<std::string, std::string>>(keys::SubscriptionButtonData);
    return addresses[place];
}

void SubscriptionManagementButton::Open() const {
    const std::string address = Address();
    AnalyticsSender::SendEvent(events::LinkOpened("subscription", "manage_subscription", place));
    Links::Open(address);
}

}  // namespace Quenvel
