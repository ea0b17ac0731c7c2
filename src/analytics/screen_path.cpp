#include "analytics/screen_path.h"

#include "analytics/analytics_context.h"
#include "core/utils/string_extension.h"
#include "engine/text/strings.h"

namespace Quenvel {

namespace {

struct Place {
    std::string path;
    bool isWindowInBook = false;
};
Place FindPlace() {
    const AnalyticsContext& context = AnalyticsContext::Get();
    const std::optional<OpenBook> book = context.openBook ? context.openBook() : std::nullopt;
    const std::string window = context.topWindowPath ? context.topWindowPath() : "";
    if (book && !window.empty()) return {book->path + "/" + window, true};
    if (book) return {book->path};
    return {window.empty() ? context.currentPlace : window};
}

}  // namespace

std::string GetScreenPath() {
    const Place place = FindPlace();
    return place.isWindowInBook ? StringExtension::RemoveDuplicates(place.path, '/') : place.path;
}

std::string GetScreenPathShort() { return FindPlace().path; }

std::string GetScreenPathWithout(const std::vector<std::string>& parts) {
    std::string path = GetScreenPath();
    for (const std::string& part : parts) path = ReplaceAll(std::move(path), part + "/", "");
    return path;
}

}  // namespace Quenvel
