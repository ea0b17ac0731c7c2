#pragma once

#include <filesystem>
#include <optional>
#include <string>

#include "engine/render/loaded_picture.h"

namespace Quenvel {

// Decoded pictures on disk, so that the next start shows them at once. All of it may be lost at any time.

// The same key always means the same pixels. None when nothing is kept.
std::optional<std::filesystem::path> PlaceOfPixels(const std::string& key);
// What a file of pixels holds.
std::string ToFile(const DecodedPicture& picture);
// On a worker thread. None when they are not there, or not whole.
std::optional<DecodedPicture> FindPixels(const std::filesystem::path& place);
// Written in the background, one after the other.
void KeepPixels(const std::filesystem::path& place, const DecodedPicture& picture);

}  // namespace Quenvel
