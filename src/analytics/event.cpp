#include "analytics/event.h"

#include "engine/text/strings.h"

namespace Quenvel {

AnalyticsEvent::Part::Part(EventParameter parameter) { parameters.push_back(std::move(parameter)); }
AnalyticsEvent::Part::Part(std::string key, EventValue value, Reach reach)
    : Part(EventParameter(std::move(key), std::move(value), reach)) {}

AnalyticsEvent::AnalyticsEvent(std::string name, Reach reach, std::initializer_list<Part> parts)
    : name(std::move(name)), reach(reach) {
    for (const Part& part : parts) parameters.insert(parameters.end(), part.parameters.begin(), part.parameters.end());
}

AnalyticsEvent::Part IfSet(std::string_view key, std::string_view text, Reach reach) {
    if (text.empty()) return std::vector<EventParameter>();
    return {std::string(key), text, reach};
}

AnalyticsEvent::Part AlwaysForCloud(std::string_view key, std::string_view text) {
    return {std::string(key), text, text.empty() ? Reach::Cloud : Reach::Everyone};
}

namespace {

std::vector<EventParameter> Screens(std::string_view path, std::size_t first, bool keepEmpty, Reach reach) {
    if (path.empty()) return {{"screen", "", reach}};
    std::vector<std::string> parts = Split(path, '/');
    if (!keepEmpty) std::erase(parts, "");
    std::vector<EventParameter> screens;
    for (std::size_t i = first; i < parts.size(); ++i)
        screens.emplace_back(i == first ? "screen" : fmt::format("screen{}", i), parts[i], reach);
    return screens;
}

}  // namespace

AnalyticsEvent::Part ScreenPath(std::string_view path, Reach reach) { return Screens(path, 0, false, reach); }
AnalyticsEvent::Part ScreenPathIfSet(std::string_view path, Reach reach) {
    if (path.empty()) return std::vector<EventParameter>();
    return ScreenPath(path, reach);
}
AnalyticsEvent::Part ScreenPathFromSecond(std::string_view path, Reach reach) { return Screens(path, 1, true, reach); }

}  // namespace Quenvel
