#include "content/bundles/manifest.h"

#include <fmt/ranges.h>
#include <spdlog/spdlog.h>

#include <algorithm>

#include "engine/text/strings.h"

namespace Quenvel {

namespace {
constexpr std::string_view marker = "ManifestFileVersion";
constexpr std::size_t hashLine = 5;
constexpr std::size_t hashDigits = 32;
constexpr std::size_t maxSize = 1 << 16;
}  // namespace

bool IsBundleName(std::string_view name) {
    return !name.empty() && name.find_first_not_of("abcdefghijklmnopqrstuvwxyz0123456789_-") == std::string_view::npos;
}

std::string ContentHash(std::string_view bytes) { return Sha256(bytes).substr(0, hashDigits); }

std::string WriteManifest(std::string_view bundleName, std::string_view bundle, const std::vector<std::string>& assets,
                          std::size_t files) {
    return fmt::format("{}: 0\nName: {}\nSize: {}\nAssets: {}\nFiles: {}\nHash: {}\n", marker, bundleName,
                       bundle.size(), fmt::join(assets, ", "), files, ContentHash(bundle));
}

std::string ReadManifestHash(std::string_view manifest) {
    if (manifest.size() > maxSize || manifest.find(marker) == std::string_view::npos) return {};
    const std::vector<std::string> lines = Split(manifest, '\n');
    if (lines.size() <= hashLine) return {};
    const std::vector<std::string> parts = Split(lines[hashLine], ':');
    if (parts.size() < 2) return {};
    const std::string hash = ToLower(Trim(parts[1]));
    const bool isHash = hash.size() == hashDigits && hash.find_first_not_of("0123456789abcdef") == std::string::npos;
    if (isHash && hash.find_first_not_of('0') != std::string::npos) return hash;
    spdlog::error("Invalid hash:{}", hash);
    return {};
}

}  // namespace Quenvel
