#pragma once

#include <pango/pangocairo.h>

#include <memory>
#include <vector>

#include "engine/render/renderer.h"
#include "engine/render/text_block.h"

namespace Quenvel {

// The only implementation of TextBlock, with additional functions for the screen.
class PangoText final : public TextBlock {
  public:
    PangoText(PangoContext* context, std::string_view markup, const TextStyle& style, float width);

    Vec Size() const override { return size; }
    int Letters() const override { return static_cast<int>(letterStarts.size()) - 1; }
    int Lines() const override { return pango_layout_get_line_count(layout.get()); }
    Rect CaretBefore(int letter) const override;
    int LetterAt(Vec point) const override;
    std::size_t ByteOf(int letter) const override;
    std::string LinkAt(Vec point) const override;
    Vec CornerIn(const Rect& rect) const override;

    void Show(cairo_t* cairo) const { pango_cairo_show_layout(cairo, layout.get()); }
    // The text in one color, at `scale` pixels per unit.
    struct Drawing {
        TexturePtr texture;
        float scale = 1;
        Color color;
        int x = 0;  // position of the texture relative to the block, in pixels
        int y = 0;
    };
    const Drawing& Draw(float scale, Color color) const;
    // Returns the areas of the first letters, in units.
    std::vector<Rect> AreasOfFirst(int letters) const;
    // Returns the area that the letters cover when they are drawn at this scale.
    Rect InkIn(const Rect& rect, float scale) const;

    struct Link {
        std::string target;
        int begin = 0;  // in bytes
        int end = 0;
    };

  private:
    // A word, or several that are joined by non-breaking spaces.
    struct Word {
        int start = 0;  // in bytes
        float width = 0;
        bool isFollowedByBlank = false;
        bool endsLine = false;
    };
    std::vector<Word> Words(float& blank) const;  // sets `blank` to the width of a space
    void BalanceLines();
    void LengthenLastLine();

    std::shared_ptr<PangoLayout> layout;
    TextAlign align;
    float shiftDown;
    float width;
    Vec size;
    Rect ink;
    std::vector<int> letterStarts;  // in bytes, including the end of the text
    std::vector<Link> links;
    mutable std::vector<Drawing> drawings;
};

}  // namespace Quenvel
