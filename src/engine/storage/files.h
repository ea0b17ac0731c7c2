#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace Quenvel {

// None when there is no such file; throws when there is one that cannot be read.
std::optional<std::string> ReadFile(const std::filesystem::path& file);

// Whoever reads the file, now or after a kill, sees all of the old or all of the new content. Makes missing folders;
// only the user may read the file. Throws on failure. It waits for the disk: large files go through a job.
void WriteFile(const std::filesystem::path& file, std::string_view content);

// Puts a damaged file out of the way, beside its old place. Gives its new one.
std::filesystem::path MoveAside(const std::filesystem::path& file);

// One part of a path: not empty, "." or "..", and without slashes, backslashes and control characters.
bool IsPlainName(std::string_view name);

// The only way from a name that came from outside (content, network, player) to a path: the name's parts are plain
// names, so that the path never leaves the folder. None: refused, and logged.
std::optional<std::filesystem::path> PathInside(const std::filesystem::path& folder, std::string_view name);

}  // namespace Quenvel
