#include "platform/cloud_analytics.h"

#include "engine/loop/frame_loop.h"
#include "engine/net/json_lines.h"

namespace Quenvel {

void CloudAnalytics::LogEvent(std::string_view name, const Parameters& parameters) {
    boost::json::array list;
    for (const auto& [key, value] : parameters) list.push_back({key, value});
    AppendJsonLine(outbox, {{"time", FrameLoop::Get().Now().ToText()},
                            {"event", name},
                            {"user", userId},
                            {"parameters", std::move(list)}});
}

}  // namespace Quenvel
