#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace Quenvel {

constexpr std::string_view manifestSuffix = ".manifest";

// Bundle names are used in URLs and paths, so they may contain only a-z, 0-9, _ and -.
bool IsBundleName(std::string_view name);

// Returns the hash that identifies content: the first 32 digits of its SHA-256.
std::string ContentHash(std::string_view bytes);

// Returns the manifest that is stored next to a bundle on the server.
std::string WriteManifest(std::string_view bundleName, std::string_view bundle, const std::vector<std::string>& assets,
                          std::size_t files);
// Returns the bundle's hash from its manifest; empty if the text is no manifest or has no valid hash.
std::string ReadManifestHash(std::string_view manifest);

}  // namespace Quenvel
