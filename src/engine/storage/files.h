#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace Quenvel {

// Returns nullopt if the file doesn't exist. Throws if it exists but can't be read.
std::optional<std::string> ReadFile(const std::filesystem::path& file);

// Replaces the file atomically: readers see either the old or the new content, even if the process is killed. Creates
// missing folders. Only the user can read the file. Throws on failure. Waits until the content is on the disk, so large
// files should be written in a job.
void WriteFile(const std::filesystem::path& file, std::string_view content);

// Renames a damaged file within its folder. Returns the new path.
std::filesystem::path MoveAside(const std::filesystem::path& file);

// Returns true for a safe name of a single file or folder: not empty, "." or "..", and without slashes, backslashes and
// control characters.
bool IsSafeFileName(std::string_view name);

// Returns the path of a name that may contain folders. Every name from content, network or player must go through this
// function. If a part isn't a plain name, it logs a warning and returns nullopt, so that no path leaves the folder.
std::optional<std::filesystem::path> PathInside(const std::filesystem::path& folder, std::string_view name);

}  // namespace Quenvel
