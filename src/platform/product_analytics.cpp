#include "platform/product_analytics.h"

#include <spdlog/spdlog.h>

#include "engine/loop/frame_loop.h"
#include "engine/net/json_lines.h"
#include "platform/cloud_tree.h"

namespace Quenvel {

namespace {

CloudNode Properties() { return CloudTree::Get().Root().Child("productAnalytics"); }
CloudNode OutsideProperties() { return CloudTree::Get().Root().Child("productAnalyticsFromOutside"); }

boost::json::object Read(const CloudNode& node) {
    try {
        const std::optional<boost::json::value> known = node.Read();
        if (known && known->is_object()) return known->get_object();
    } catch (const std::exception& error) {
        spdlog::warn("The user's properties cannot be read: {}", error.what());
    }
    return {};
}

}  // namespace

void ProductAnalytics::LogEvent(std::string_view name, const boost::json::object& parameters) {
    AppendJsonLine(
        outbox,
        {{"time", FrameLoop::Get().Now().ToText()}, {"event", name}, {"user", userId}, {"parameters", parameters}});
}

void ProductAnalytics::SetOnce(std::string_view property, const boost::json::value& value) {
    if (!Read(Properties()).contains(property)) Set(property, value);
}

void ProductAnalytics::Set(std::string_view property, const boost::json::value& value) {
    Properties().Child(property).Write(value);
}

void ProductAnalytics::Add(std::string_view property, const boost::json::value& number) {
    const boost::json::object known = Read(Properties());
    const boost::json::value* const before = known.if_contains(property);
    if (!before || !before->is_number())
        Set(property, number);
    else if (before->is_double() || number.is_double())
        Set(property, before->to_number<double>() + number.to_number<double>());
    else
        Set(property, before->to_number<std::int64_t>() + number.to_number<std::int64_t>());
}

void ProductAnalytics::SetExternalUserProperty(std::string_view property, std::string_view value) {
    OutsideProperties().Child(property).Write(boost::json::value(value));
}

boost::json::object ProductAnalytics::UserProperties() {
    boost::json::object all = Read(OutsideProperties());
    for (const auto& [name, value] : Read(Properties())) all[name] = value;
    return all;
}

}  // namespace Quenvel
