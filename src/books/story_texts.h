#pragma once

#include <string_view>

// Names and marks that scripts, content and several parts of the story runtime agree on.
namespace Quenvel::StoryTexts {

inline constexpr std::string_view startBlock = "start";
inline constexpr std::string_view mainHero = "MAINHERO";

inline constexpr std::string_view phoneMarker = "[phone]";
inline constexpr std::string_view altDialogMarker = "[alt]";
inline constexpr std::string_view thoughtMarker = "[thought]";

inline constexpr std::string_view defaultEmotion = "default";
inline constexpr std::string_view luxuryRem = "remember_luxury_life";
inline constexpr std::string_view defaultLanguage = "en";

}  // namespace Quenvel::StoryTexts
