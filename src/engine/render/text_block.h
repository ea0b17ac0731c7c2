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
    float line = 58;    // line height
    float spacing = 0;  // between letters
    float lowered = 0;  // moves the text down by this fraction of `size`, for fonts that sit too high
    bool italic = false;
    TextAlign align = TextAlign::Left;
    int maxLines = 0;         // further lines are replaced by an ellipsis; 0: no limit
    bool isEditable = false;  // in a text field: finished words don't move while the player types
    std::string features = "lnum";
    bool operator==(const TextStyle&) const = default;
};

// A text with markup that is laid out for one width. Its size is known before it is drawn. Hidden letters keep their
// space.
class TextBlock {
  public:
    virtual ~TextBlock() = default;

    virtual Vec Size() const = 0;
    virtual int Letters() const = 0;
    virtual int Lines() const = 0;
    // For text fields: the position of the caret before a letter, and the letter nearest to a point.
    virtual Rect CaretBefore(int letter) const = 0;
    virtual int LetterAt(Vec point) const = 0;
    // Returns the offset of a letter in the text without markup. A letter is a single step of the caret and may have
    // several bytes.
    virtual std::size_t ByteOf(int letter) const = 0;
    // Returns the target of the link at a point, the text after `a ` in `<a …>`. Empty if there is no link.
    virtual std::string LinkAt(Vec point) const = 0;
    // Returns the upper left corner of the block when it is shown in a rect.
    virtual Vec CornerIn(const Rect& rect) const = 0;
};
using TextBlockPtr = std::shared_ptr<const TextBlock>;

// Supports the markup of Pango and links: `our <a privacy>notice</a>`. Invalid markup is logged and shown as plain
// text. If the width is 0, lines are only broken at line breaks in the text. Recent results are cached.
TextBlockPtr LayOutText(std::string_view markup, const TextStyle& style, float width);
// Loads fonts on another thread, because their first use is slow. Must be created before the first text is laid out,
// which then waits for the fonts. The destructor waits, too: at the end of the process, libraries free what the thread
// still uses.
class FontPreloader {
  public:
    explicit FontPreloader(std::vector<TextStyle> styles);
    ~FontPreloader();
};
std::string EscapeMarkup(std::string_view plain);

}  // namespace Quenvel
