#include "testing/tester_log.h"

#include <fmt/format.h>
#include <spdlog/sinks/ringbuffer_sink.h>
#include <spdlog/spdlog.h>

namespace Quenvel {

namespace {

using Lines = spdlog::sinks::ringbuffer_sink_mt;

Lines& LogLines() {
    static const std::shared_ptr<Lines> buffer = [] {
        constexpr std::size_t count = 300;
        auto lines = std::make_shared<Lines>(count);
        spdlog::default_logger()->sinks().push_back(lines);
        return lines;
    }();
    return *buffer;
}

}  // namespace

void TesterLog::Start() { LogLines(); }
std::string TesterLog::LastLines() { return fmt::format("{}", fmt::join(LogLines().last_formatted(), "")); }

}  // namespace Quenvel
