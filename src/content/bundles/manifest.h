#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace Quenvel {

constexpr std::string_view manifestSuffix = ".manifest";

// Names of bundles are parts of addresses and paths, so they hold only a-z, 0-9, _ and -.
bool IsBundleName(std::string_view name);

// The part of a file's SHA-256 by which content is known, in 32 digits.
std::string ContentHash(std::string_view bytes);

// The text that stands beside a bundle on the server.
std::string WriteManifest(std::string_view bundleName, std::string_view bundle, const std::vector<std::string>& assets,
                          std::size_t files);
// The hash that a manifest gives for its bundle; empty when the text is none or gives none.
std::string ReadManifestHash(std::string_view manifest);

}  // namespace Quenvel
