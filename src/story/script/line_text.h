#pragma once

#include <string>
#include <string_view>

namespace Quenvel {

class BookSaveData;

// A text of a script with the names that this reader has given. What names could do to the line's marks is taken out of
// them.
std::string FillNames(std::string_view line, const BookSaveData& save);

// How a speaker is called on the screen: the player by the name given to the hero.
std::string SpeakerName(const std::string& speakerId, const BookSaveData& save);

// A text of a script as mark-up for the screen: its colours, <#FF8080>such as this</#FF8080>, and all else as it
// stands.
std::string ToMarkup(std::string_view line);

}  // namespace Quenvel
