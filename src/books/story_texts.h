#pragma once

#include <string_view>

// Names and markers that the story scripts, the content and the story runtime share.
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
