#pragma once

#include "engine/net/http.h"
#include "engine/net/url.h"
#include "platform/ads_client.h"
#include "platform/attribution_client.h"
#include "platform/cloud_accounts.h"
#include "platform/cloud_analytics.h"
#include "platform/cloud_server.h"
#include "platform/cloud_sync.h"
#include "platform/cloud_tree.h"
#include "platform/crash_reports.h"
#include "platform/device_notifications.h"
#include "platform/folders.h"
#include "platform/memberships.h"
#include "platform/opened_links.h"
#include "platform/product_analytics.h"
#include "platform/random_id.h"
#include "platform/remote_values.h"
#include "platform/store_client.h"
#include "platform/store_review.h"
#include "platform/support_desk.h"
#include "platform/survey_wall.h"

namespace Quenvel {

// What the store shows before the player confirms a payment.
struct PaymentRequest {
    std::string product;
    std::string price;                            // due now: "$4.99"
    std::optional<MembershipPackage> membership;  // set for a membership, with the terms for this player
};

// Creates all external services, most of them as stand-ins that store their data in the cloud folder. With a server
// address, the players' data and accounts are on that server. Each service has its own `Get()`. Requires `FrameLoop`,
// `Jobs`, `Http` and `DeviceSettings`.
struct LocalPlatform : Current<LocalPlatform> {
    explicit LocalPlatform(const Folders& folders, const std::string& serverAddress = "")
        : cloud(folders.cloud), config(folders.config), notifications(folders.device / "notifications.json") {
        Http::Get().SetOutbox(cloud / "outbox");
        AttributionClient::AddServer(cloud / "push_api.json");
        if (!serverAddress.empty()) server.emplace(serverAddress, config / "session.json");
        if (server || CloudSync::WasInUse()) sync.emplace(server ? &*server : nullptr);
    }

    const std::filesystem::path cloud;
    const std::filesystem::path config;

    CrashReports crashReports{cloud / "outbox" / "crash_reports.jsonl"};
    CloudTree tree{cloud / "tree.db"};
    CloudAccounts accounts{config / "device.json"};
    std::optional<CloudServer> server;
    std::optional<CloudSync> sync;
    RemoteValues remoteValues{FileUrl(cloud / "remote_values.json")};
    CloudAnalytics cloudAnalytics{cloud / "outbox" / "cloud_analytics.jsonl"};
    ProductAnalytics productAnalytics{cloud / "outbox" / "product_analytics.jsonl"};
    AttributionClient attribution{cloud / "outbox" / "attribution.jsonl", FileUrl(cloud / "conversion_data.json")};
    StoreClient store{cloud / "store.json"};
    AdsClient ads;
    SurveyWall surveyWall;
    Memberships memberships{cloud / "memberships.json"};
    StoreReview storeReview{cloud / "outbox" / "store.jsonl"};
    SupportDesk supportDesk;
    DeviceNotifications notifications;
    OpenedLinks links;

    // Asks the player to confirm a payment, in place of the store's dialog. Returns nullopt if it is paid. If the
    // function is empty, everything is paid without asking.
    std::function<Task<std::optional<StoreFailure>>(PaymentRequest)> ask;
};

}  // namespace Quenvel
