#pragma once

#include <boost/describe.hpp>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "books/records/asset_files.h"
#include "engine/text/json.h"

namespace Quenvel {

// The lighting of a background, which tints the characters in front of it.
enum class AmbianceColorKey {
    without_effects,
    warm_light_inside,
    warm_light_outside,
    warm_dark_inside,
    warm_dark_outside,
    cold_light_inside,
    cold_light_outside,
    cold_dark_inside,
    cold_dark_outside,
    darkness,
    sunset_pink,
    fr_pink,
    club_pink,
    club_purple,
    club_red,
    club_blue,
    magic_purple,
    magic_blue
};
BOOST_DESCRIBE_ENUM(AmbianceColorKey, without_effects, warm_light_inside, warm_light_outside, warm_dark_inside,
                    warm_dark_outside, cold_light_inside, cold_light_outside, cold_dark_inside, cold_dark_outside,
                    darkness, sunset_pink, fr_pink, club_pink, club_purple, club_red, club_blue, magic_purple,
                    magic_blue)

// Parses the spelling in the content, such as "warm-light-inside". Returns nullopt for an unknown name.
std::optional<AmbianceColorKey> ParseAmbianceColorKey(std::string_view text);

// The backgrounds of a chapter. `presetName` has the lighting of each one at the same index.
struct ChapterBackgrounds {
    std::vector<PicturePtr> backgrounds;
    std::vector<std::string> presetName;
};
BOOST_DESCRIBE_STRUCT(ChapterBackgrounds, (), (backgrounds, presetName))

}  // namespace Quenvel
