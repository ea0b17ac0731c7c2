#pragma once

#include <optional>
#include <string>

#include "engine/loop/task.h"
#include "engine/render/picture.h"

// Downloaded pictures and texts that stay on the device, by a root such as "Chats/ann" and a name. A changed file needs
// a new name. Nothing here throws.
namespace Quenvel::FileImageUtils {

// Downloads what is not there yet; false when it cannot be had or is no picture, and the next call tries again.
Task<bool> LoadImageToPrefs(std::string url, std::string root, std::string name);
// Downloads again; on failure the old text stays.
Task<bool> DownloadTextToFileAsync(std::string url, std::string root, std::string name);

// None when it was never downloaded.
Task<std::optional<std::string>> ReadText(std::string root, std::string name);

// Forgets all that is below it.
void Remove(const std::string& root);

}  // namespace Quenvel::FileImageUtils
