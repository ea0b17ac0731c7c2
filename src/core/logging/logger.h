#pragma once

#include <fmt/format.h>
#include <spdlog/spdlog.h>

#include "engine/text/type_name.h"

// Writes log lines that begin with the type of the sender: "[Quenvel.BooksService]: 12 books". Code without a sender
// uses spdlog directly.
namespace Quenvel::Logger {

// Logs are enabled for testers only, except for errors, which are always written.
bool LogsEnabled();
void SetLogsEnabled(bool enabled);

template <class Sender, class... Arguments>
void Write(spdlog::level::level_enum level, const Sender& sender, fmt::format_string<Arguments...> format,
           Arguments&&... arguments) {
    if (spdlog::should_log(level))
        spdlog::log(level, "[{}]: {}", TypeName(typeid(sender)),
                    fmt::format(format, std::forward<Arguments>(arguments)...));
}
template <class Sender, class... Arguments>
void Log(const Sender& sender, fmt::format_string<Arguments...> format, Arguments&&... arguments) {
    Write(spdlog::level::info, sender, format, std::forward<Arguments>(arguments)...);
}
template <class Sender, class... Arguments>
void LogWarning(const Sender& sender, fmt::format_string<Arguments...> format, Arguments&&... arguments) {
    Write(spdlog::level::warn, sender, format, std::forward<Arguments>(arguments)...);
}
template <class Sender, class... Arguments>
void LogError(const Sender& sender, fmt::format_string<Arguments...> format, Arguments&&... arguments) {
    Write(spdlog::level::err, sender, format, std::forward<Arguments>(arguments)...);
}

}  // namespace Quenvel::Logger
