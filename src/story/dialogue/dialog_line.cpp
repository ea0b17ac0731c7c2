#include "story/dialogue/dialog_line.h"

#include "books/story_texts.h"
#include "engine/text/strings.h"

namespace Quenvel {

static bool Take(std::string& text, std::string_view marker) {
    const std::size_t length = text.size();
    text = ReplaceAll(std::move(text), marker, "");
    return text.size() != length;
}

bool DialogLine::TakeAltDialogMarker() { return Take(text, StoryTexts::altDialogMarker); }
bool DialogLine::TakePhoneMarker() { return Take(text, StoryTexts::phoneMarker) || HasPhoto(); }
bool DialogLine::TakeThoughtMarker() { return Take(text, StoryTexts::thoughtMarker); }
bool DialogLine::HasDimMarker() const { return text.find(StoryTexts::thoughtMarker) != std::string::npos; }

}  // namespace Quenvel
