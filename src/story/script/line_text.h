#pragma once

#include <string>
#include <string_view>

namespace Quenvel {

class BookSaveData;

// Fills the names that the player has chosen into a line of a script.
std::string FillNames(std::string_view line, const BookSaveData& save);

// Returns the name of a speaker for the screen. The main hero has the name that the player has chosen.
std::string SpeakerName(const std::string& speakerId, const BookSaveData& save);

// Converts a line of a script to markup for the screen: colors, <#FF8080>such as this</#FF8080>, become tags, and
// everything else is escaped.
std::string ToMarkup(std::string_view line);

}  // namespace Quenvel
