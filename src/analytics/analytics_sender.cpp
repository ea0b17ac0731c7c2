#include "analytics/analytics_sender.h"

#include "analytics/analytics_context.h"
#include "analytics/common_parameters.h"
#include "analytics/events/startup.h"
#include "core/game.h"
#include "core/logging/logger.h"
#include "engine/text/json.h"
#include "platform/attribution_client.h"
#include "platform/cloud_analytics.h"
#include "platform/product_analytics.h"
#include "userdata/local_settings.h"
#include "userdata/sections/premium_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

bool IsReady() {
    const AnalyticsContext& context = AnalyticsContext::Get();
    return context.isReady && context.isReady();
}

bool Includes(Reach reach, Reach part) { return (static_cast<int>(reach) & static_cast<int>(part)) != 0; }

std::string PlainText(const json::value& value) {
    if (value.is_string()) return std::string(value.get_string());
    if (value.is_bool()) return value.get_bool() ? "True" : "False";
    return ToJson(value);
}

void LogForTester(const char* service, const AnalyticsEvent& event, const auto& parameters) {
    if (!LocalSettings::ThisRun().isTester) return;
    std::string line = fmt::format("{}: \"{}\"", service, event.name);
    for (const auto& [key, value] : parameters)
        line += fmt::format("\n    {}: {}", std::string_view(key), PlainText(value));
    spdlog::warn(line);
}

void SendToCloudAnalytics(const AnalyticsEvent& event, const std::vector<EventParameter>& common) {
    CloudAnalytics::Parameters list;
    const auto add = [&list](const EventParameter& parameter) {
        if (Includes(parameter.reach, Reach::Cloud)) list.emplace_back(parameter.key, parameter.value);
    };
    for (const EventParameter& parameter : event.parameters) add(parameter);
    const bool hasOwnBook = std::ranges::any_of(list, [](const auto& own) { return own.first == bookIdKey; });
    for (const EventParameter& parameter : common)
        if (!hasOwnBook || parameter.key != bookIdKey) add(parameter);
    CloudAnalytics::Get().LogEvent(event.name, list);
    LogForTester("Cloud analytics", event, list);
}

void SendToProductAnalytics(const AnalyticsEvent& event, const std::vector<EventParameter>& common) {
    json::object map;
    for (const EventParameter& parameter : event.parameters)
        if (Includes(parameter.reach, Reach::Product) && !map.emplace(parameter.key, parameter.value).second)
            throw std::logic_error(fmt::format("two parameters are called {}", parameter.key));
    for (const EventParameter& parameter : common)
        if (parameter.key != bookIdKey || !map.contains(bookIdKey)) map[parameter.key] = parameter.value;
    ProductAnalytics::Get().LogEvent(event.name, map);
    AttributionClient::Get().LogEvent(event.name, map);
    LogForTester("Product analytics", event, map);
}

}  // namespace

void AnalyticsSender::SendEvent(AnalyticsEvent event) {
    if (Game::Find()) Get().Send(std::move(event));
}

void AnalyticsSender::Send(AnalyticsEvent event) {
    const bool isReady = IsReady();
    if (isReady && pending.empty()) {
        Dispatch(event);
        return;
    }
    pending.push_back(std::move(event));
    if (!isReady || dispatchDepth) return;
    DispatchOldest();
    if (!dispatcher.AreRunning()) dispatcher.Run(DispatchPending());
}

Task<> AnalyticsSender::DispatchPending() {
    for (co_await NextFrame(); !pending.empty() && IsReady(); co_await NextFrame()) DispatchOldest();
}

// Without the focus, the device may end the game before the next frame.
void AnalyticsSender::DispatchOldest() {
    do {
        const AnalyticsEvent oldest = std::move(pending.front());
        pending.pop_front();
        Dispatch(oldest);
    } while (!pending.empty() && !FrameLoop::Get().IsFocused());
}

void AnalyticsSender::Dispatch(const AnalyticsEvent& event) {
    ++dispatchDepth;
    try {
        for (const AnalyticsEvent& first : event.before) Send(first);
        const std::vector<EventParameter> common = CommonParameters();
        if (Includes(event.reach, Reach::Cloud)) SendToCloudAnalytics(event, common);
        if (Includes(event.reach, Reach::Product)) SendToProductAnalytics(event, common);
    } catch (const std::exception& failure) {
        Logger::LogError(*this, "The event \"{}\" can't be sent: {}", event.name, failure.what());
    }
    --dispatchDepth;
}

void AnalyticsSender::SetUserProperty(const UserProperty& property) {
    ProductAnalytics* const client = ProductAnalytics::Find();
    if (!client) {
        spdlog::error("The user property {} can't be sent: product analytics aren't running", property.name);
        return;
    }
    const json::value& value = property.value;
    switch (property.kind) {
        case UserProperty::SetOnce: client->SetOnce(property.name, value); break;
        case UserProperty::Set: client->Set(property.name, value); break;
        case UserProperty::Add:
            if (value.is_number()) client->Add(property.name, value);
            break;
    }
    if (LocalSettings::ThisRun().isTester) spdlog::warn("User property {}: {}", property.name, PlainText(value));
}

void AnalyticsSender::RegisterInstallationId(std::string_view id) {
    if (UserData* const player = UserData::Find()) player->installationIds.AddIfMissing(std::string(id));
    SetUserProperty(properties::ConfigValue("installation_id", id));
    SendEvent(events::ConfigValue("installation_id", id));
}

void AnalyticsSender::SetMarketingAttribution(bool isMarketing, bool isFromPushApi) {
    Get().attribution.Run(SaveAttribution(isMarketing, isFromPushApi));
}

Task<> AnalyticsSender::SaveAttribution(bool isMarketing, bool isFromPushApi) {
    co_await Until(IsReady);
    UserData* const player = UserData::Find();
    if (!player || player->premiumData.isMarketing) co_return;
    spdlog::info("The player came through marketing: {}", isMarketing);
    player->premiumData.isMarketing.Set(isMarketing);
    SetUserProperty({fmt::format("{}{}", isMarketing ? "came_through_marketing" : "came_unasked",
                                 isFromPushApi ? "_by_push_api" : ""),
                     UserProperty::Set, "yes"});
}

}  // namespace Quenvel
