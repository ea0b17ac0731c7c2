#pragma once

#include <filesystem>
#include <optional>
#include <string>

#include "engine/render/loaded_picture.h"

namespace Quenvel {

// Caches decoded pictures on the disk, so that the next start shows them immediately. Files may disappear at any time.

// Returns the path for the pixels with this key, or nullopt if there is no cache folder. Different pixels need
// different keys.
std::optional<std::filesystem::path> PathOfPixels(const std::string& key);
// Returns the content of a cache file.
std::string ToCacheFile(const DecodedPicture& picture);
// Called on a worker thread. Returns nullopt if the file is missing or damaged.
std::optional<DecodedPicture> LoadPixels(const std::filesystem::path& path);
// Writes the file in the background.
void StorePixels(const std::filesystem::path& path, const DecodedPicture& picture);

}  // namespace Quenvel
