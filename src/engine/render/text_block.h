#pragma once

#include <cstddef>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/render/geometry.h"

namespace Quenvel {

enum class TextAlign { Left, Center, Right };

struct TextStyle {
    std::string font = "Cabin";
    int weight = 500;
    float size = 42;
    float line = 58;    // from one line to the next
    float spacing = 0;  // between letters
    float lift = 0;     // moves the text down by this part of its size, for fonts that stand high
    bool italic = false;
    TextAlign align = TextAlign::Left;
    int maxLines = 0;  // more end in an ellipsis; 0: all
    std::string features = "lnum";
    bool operator==(const TextStyle&) const = default;
};

// A text laid out for one width, with mark-up: its size is known before anything is drawn, and hiding letters moves
// none.
class TextBlock {
  public:
    virtual ~TextBlock() = default;

    virtual Vec Size() const = 0;
    virtual int Letters() const = 0;
    virtual int Lines() const = 0;
    // Where the caret before the letter stands, and the letter nearest to a point: for text fields.
    virtual Rect CaretBefore(int letter) const = 0;
    virtual int LetterAt(Vec point) const = 0;
    // A letter is what the caret steps over, often several bytes: where it begins in the text without mark-up.
    virtual std::size_t ByteOf(int letter) const = 0;
    // Where `<a …>` in the mark-up leads that holds the letter at a point; empty: no link there.
    virtual std::string LinkAt(Vec point) const = 0;
    // Where the block's upper left corner stands when it is shown in a rect.
    virtual Vec PlaceIn(const Rect& rect) const = 0;
};
using TextBlockPtr = std::shared_ptr<const TextBlock>;

// Besides Pango's mark-up there are links, `our <a privacy>notice</a>`. Mark-up that does not parse is logged and shown
// as plain text. The last ones made are kept. Without a width (0) only the text's own line breaks count.
TextBlockPtr LayOutText(std::string_view markup, const TextStyle& style, float width);
// The first use of a font takes long. Called early, this loads fonts on another thread; a text that comes before it is
// done waits for it.
void WarmUpText(std::vector<TextStyle> styles);
std::string EscapeMarkup(std::string_view plain);

}  // namespace Quenvel
