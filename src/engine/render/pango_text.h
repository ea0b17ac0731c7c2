#pragma once

#include <pango/pangocairo.h>

#include <memory>
#include <vector>

#include "engine/render/renderer.h"
#include "engine/render/text_block.h"

namespace Quenvel {

// The one kind of text block that there is, with what the screen needs of it.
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
    Vec PlaceIn(const Rect& rect) const override;

    void Show(cairo_t* cairo) const { pango_cairo_show_layout(cairo, layout.get()); }
    // Its letters in a colour, at so many pixels to a unit.
    struct Drawing {
        TexturePtr texture;
        float scale = 1;
        Color color;
        int x = 0;  // where the texture stands, in pixels from the block's upper left corner
        int y = 0;
    };
    const Drawing& Draw(float scale, Color color) const;
    // The areas that the first letters take, in units.
    std::vector<Rect> AreasOfFirst(int letters) const;
    // All that its letters touch when they are drawn at this scale.
    Rect InkIn(const Rect& rect, float scale) const;

    struct Link {
        std::string target;
        int begin = 0;  // in bytes
        int end = 0;
    };

  private:
    struct Word {
        float width = 0;
        bool isFollowedByBlank = false;
        bool endsLine = false;
    };
    std::vector<Word> Words(float& blank) const;  // and how wide a blank is
    void EvenLines();

    std::shared_ptr<PangoLayout> layout;
    TextAlign align;
    float lift;
    float width;
    Vec size;
    Rect ink;
    std::vector<int> letterStarts;  // in bytes, and the end
    std::vector<Link> links;
    mutable std::vector<Drawing> drawings;
};

}  // namespace Quenvel
