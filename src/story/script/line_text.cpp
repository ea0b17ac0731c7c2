#include "story/script/line_text.h"

#include <map>

#include "books/story_texts.h"
#include "core/utils/string_extension.h"
#include "engine/render/text_block.h"
#include "engine/text/strings.h"
#include "userdata/books/book_save_data.h"

namespace Quenvel {

namespace {

// Returns the color of a text like "#FF8080>…"; empty if the text doesn't begin with one.
std::string_view ColorAt(std::string_view text) {
    constexpr std::size_t length = 7;
    const std::string_view color = text.substr(0, length);
    const bool isColor = text.size() > length && text[length] == '>' && color[0] == '#' &&
                         color.find_first_not_of("0123456789abcdefABCDEF", 1) == std::string_view::npos;
    return isColor ? color : std::string_view();
}

}  // namespace

// Leaves out the space that phone keyboards add after a name.
std::string FillNames(std::string_view line, const BookSaveData& save) {
    std::map<std::string, std::string> names;
    for (const auto& [tag, name] : *save.changedNamesSavedDatas) names[tag] = Trim(name);
    return StringExtension::ChangeTextNames(line, Trim(*save.playerName), names);
}

std::string SpeakerName(const std::string& speakerId, const BookSaveData& save) {
    const bool isPlayer = speakerId.empty() || speakerId.find(StoryTexts::mainHero) != std::string::npos;
    return isPlayer ? *save.playerName : FillNames(speakerId, save);
}

std::string ToMarkup(std::string_view line) {
    std::string markup;
    int open = 0;
    while (!line.empty()) {
        const std::size_t tag = line.find('<');
        markup += EscapeMarkup(line.substr(0, tag));
        if (tag == std::string_view::npos) break;
        line.remove_prefix(tag + 1);
        const bool isEnd = line.starts_with('/');
        const std::string_view color = ColorAt(line.substr(isEnd ? 1 : 0));
        if (color.empty()) {
            markup += "&lt;";
            continue;
        }
        line.remove_prefix(color.size() + 1 + (isEnd ? 1 : 0));
        if (!isEnd) markup += fmt::format("<span color=\"{}\">", color);
        if (isEnd && open > 0) markup += "</span>";
        open = isEnd ? std::max(open - 1, 0) : open + 1;
    }
    for (; open > 0; --open) markup += "</span>";
    return markup;
}

}  // namespace Quenvel
