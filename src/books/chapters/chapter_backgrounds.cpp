#include "books/chapters/chapter_backgrounds.h"

#include "engine/text/strings.h"

namespace Quenvel {

std::optional<AmbianceColorKey> ParseAmbianceColorKey(std::string_view text) {
    if (text == "without_effects") return AmbianceColorKey::without_effects;
    if (text.find('_') != std::string_view::npos) return std::nullopt;
    const std::string name = ReplaceAll(std::string(text), "-", "_");
    AmbianceColorKey key{};
    if (!boost::describe::enum_from_string(name.c_str(), key) || key == AmbianceColorKey::without_effects)
        return std::nullopt;
    return key;
}

}  // namespace Quenvel
