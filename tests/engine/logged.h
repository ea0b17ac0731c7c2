#pragma once

#include <spdlog/sinks/ostream_sink.h>
#include <spdlog/spdlog.h>

#include <functional>
#include <sstream>
#include <string>

namespace Quenvel {

// Returns the lines that are logged while the function runs.
inline std::string Logged(const std::function<void()>& run) {
    std::ostringstream lines;
    const auto before = spdlog::default_logger();
    spdlog::set_default_logger(
        std::make_shared<spdlog::logger>("test", std::make_shared<spdlog::sinks::ostream_sink_mt>(lines)));
    run();
    spdlog::set_default_logger(before);
    return lines.str();
}

}  // namespace Quenvel
