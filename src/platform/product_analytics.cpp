#include "platform/product_analytics.h"

#include <spdlog/spdlog.h>

#include "engine/loop/frame_loop.h"
#include "engine/net/json_lines.h"
#include "platform/cloud_tree.h"

namespace Quenvel {

namespace {

CloudNode Properties() { return CloudTree::Get().Root().Child("productAnalytics"); }

}  // namespace

void ProductAnalytics::LogEvent(std::string_view name, const boost::json::object& parameters) {
    AppendJsonLine(
        outbox,
        {{"time", FrameLoop::Get().Now().ToText()}, {"event", name}, {"user", userId}, {"parameters", parameters}});
}

void ProductAnalytics::SetOnce(std::string_view property, const boost::json::value& value) {
    if (!UserProperties().contains(property)) Set(property, value);
}

void ProductAnalytics::Set(std::string_view property, const boost::json::value& value) {
    Properties().Child(property).Write(value);
}

void ProductAnalytics::Add(std::string_view property, const boost::json::value& number) {
    const boost::json::object known = UserProperties();
    const boost::json::value* const before = known.if_contains(property);
    if (!before || !before->is_number())
        Set(property, number);
    else if (before->is_double() || number.is_double())
        Set(property, before->to_number<double>() + number.to_number<double>());
    else
        Set(property, before->to_number<std::int64_t>() + number.to_number<std::int64_t>());
}

boost::json::object ProductAnalytics::UserProperties() {
    try {
        const std::optional<boost::json::value> known = Properties().Read().Take();
        if (known && known->is_object()) return known->get_object();
    } catch (const std::exception& error) {
        spdlog::warn("The user's properties cannot be read: {}", error.what());
    }
    return {};
}

}  // namespace Quenvel
