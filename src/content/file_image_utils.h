#pragma once

#include <optional>
#include <string>

#include "engine/loop/task.h"
#include "engine/render/picture.h"

// Downloads pictures and texts and keeps them on the device, under a root folder such as "Chats/ann" and a name. If a
// picture changes on the server, it needs a new name. No function here throws.
namespace Quenvel::FileImageUtils {

// Downloads the picture unless it is already on the device. Returns false if the download fails or isn't a picture; the
// next call then tries again.
Task<bool> LoadImageToPrefs(std::string url, std::string root, std::string name);
// Downloads the text even if it is already on the device. On failure, the old text is kept.
Task<bool> DownloadTextToFileAsync(std::string url, std::string root, std::string name);

// Returns nullopt if the text was never downloaded.
Task<std::optional<std::string>> ReadText(std::string root, std::string name);

// Deletes all files below the root folder.
void Remove(const std::string& root);

}  // namespace Quenvel::FileImageUtils
