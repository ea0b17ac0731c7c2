#include "engagement/marketing_contacts.h"

#include "core/events/events_manager.h"
#include "core/game_config.h"
#include "engagement/email_subscription.h"
#include "engine/net/http.h"
#include "userdata/sections/retention_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

// The part of the servers' configuration file that only this service uses.
struct ContactsConfig {
    static constexpr std::string_view file = "endpoints.json";
    std::string marketingContacts;
    std::string marketingCredential;  // secret: set it only in $XDG_CONFIG_HOME/quenvel
    int marketingSourceField = 0;
};
BOOST_DESCRIBE_STRUCT(ContactsConfig, (), (marketingContacts, marketingCredential, marketingSourceField))

}  // namespace

Task<bool> MarketingContactService::Start() {
    EventsManager::Get().Subscribe<EmailSubscribedEvent>(
        this, [this](const EmailSubscribedEvent& event) { Run(SendUser(ContactOf(event.address))); });
    co_return true;
}

MarketingContact MarketingContactService::ContactOf(const std::string& address) {
    return {.channels = {{"email", address}}, .fields = {{Config<ContactsConfig>().marketingSourceField, "Quenvel"}}};
}

Task<> MarketingContactService::SendUser(MarketingContact contact) {
    const ContactsConfig& service = Config<ContactsConfig>();
    const std::string& url = service.marketingContacts;
    if (!url.starts_with("https://") && !url.starts_with("local://")) co_return;  // never send an address unencrypted
    HttpRequest request{.url = url,
                        .method = "POST",
                        .headers = {{"accept", "application/json; charset=UTF-8"},
                                    {"authorization", "Basic " + service.marketingCredential},
                                    {"Content-Type", "application/json"}},
                        .body = ToJson(contact)};
    const HttpResponse response = co_await Http::Get().Send(std::move(request));
    if (!response.IsSuccess())
        spdlog::error("Failed to call the marketing-contact API. Status code: {}", response.status);
    else if (constexpr std::size_t maxIdLength = 100; !response.body.empty() && response.body.size() <= maxIdLength)
        UserData::Get().retentionData.marketingContactId.Set(response.body);
}

}  // namespace Quenvel
