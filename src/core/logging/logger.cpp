#include "core/logging/logger.h"

namespace Quenvel::Logger {

bool LogsEnabled() { return spdlog::should_log(spdlog::level::info); }

void SetLogsEnabled(bool enabled) { spdlog::set_level(enabled ? spdlog::level::info : spdlog::level::err); }

}  // namespace Quenvel::Logger
