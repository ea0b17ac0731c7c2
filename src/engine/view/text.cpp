#include "engine/view/text.h"

#include <cmath>

#include "engine/view/attributes.h"
#include "engine/view/layouts.h"

namespace Quenvel {

namespace {

// Removes entries from the end of a list until it fits into one line. Always keeps the first entry.
std::string_view FittingEntries(std::string_view list, std::string_view separator, const TextStyle& style,
                                float width) {
    for (std::size_t end = list.rfind(separator); end != list.npos; end = list.rfind(separator)) {
        if (LayOutText(list, style, 0)->Size().x <= width) break;
        list = list.substr(0, end);
    }
    return list;
}

}  // namespace

void Text::SetText(std::string_view markup) {
    if (text == markup) return;
    text = markup;
    block.reset();
    ChangedLayout();
}

TextStyle& Text::ChangeStyle() {
    block.reset();
    ChangedLayout();
    return style;
}

int Text::Letters() { return LaidOut(Size().x).Letters(); }
int Text::Lines() { return LaidOut(Size().x).Lines(); }

Rect Text::CaretBefore(int letter) {
    const TextBlock& laidOut = LaidOut(Size().x);
    Rect caret = laidOut.CaretBefore(letter);
    caret.y += (Size().y - laidOut.Size().y) / 2;
    return caret;
}

int Text::LetterAt(Vec point) {
    const TextBlock& laidOut = LaidOut(Size().x);
    return laidOut.LetterAt({point.x, point.y - (Size().y - laidOut.Size().y) / 2});
}

std::string Text::LinkAt(Vec point) {
    const TextBlock& laidOut = LaidOut(Size().x);
    return laidOut.LinkAt(point - laidOut.CornerIn({0, 0, Size().x, Size().y}));
}

// Reuses the last layout if the width is between the width of the text and the one that it was laid out for, because
// the lines are the same.
const TextBlock& Text::LaidOut(float width) {
    if (!wraps)
        width = 0;
    else
        width = std::clamp(width, 1.f, 4000.f);
    if (!block || width > blockWidth || width < std::min(block->Size().x, blockWidth)) {
        const auto* const separator = Part() ? Part()->attributes.if_contains("list") : nullptr;
        block = LayOutText(separator ? FittingEntries(text, Attribute::Text(*separator), style, width) : text, style,
                           width);
        blockWidth = width;
    }
    return *block;
}

Vec Text::MeasureContent(Vec given, Vec space) {
    const Vec natural = LaidOut(given.x >= 0 ? given.x : space.x).Size();
    return {std::min(std::ceil(natural.x), space.x), std::ceil(natural.y)};
}

void Text::DrawContent(const DrawPass& pass, const Rect& rect) {
    if (text.empty() || letters == 0) return;
    LaidOut(rect.w);
    if (Part()) {
        const float width = std::max(1.f, style.size / 16);
        const auto behind = [&](const char* key, int layer, Vec shift) {
            if (const boost::json::value* const color = Part()->attributes.if_contains(key))
                pass.painter.Text(DrawingId(layer), {rect.x + shift.x, rect.y + shift.y, rect.w, rect.h}, block,
                                  Attribute::ColorOf(*color).Get(), letters);
        };
        behind("underlay", 3, {0, 2 * width});
        int layer = 4;
        for (const Vec side : {Vec{-1, -1}, {1, -1}, {-1, 1}, {1, 1}}) behind("outline", layer++, side * width);
    }
    const Paint color = GetLook().color.IsVisible() ? GetLook().color : pass.color;
    pass.painter.Text(DrawingId(2), rect, block, color.Get(), letters);
}

const AttributeTable& Text::Attributes() const {
    // `DrawContent` reads the value. This only checks that it is a color.
    constexpr auto color = [](Text&, const boost::json::value& v) { Attribute::ColorOf(v); };
    static const AttributeTable attributes = Extend<Text>(
        Node::Attributes(),
        {{"text", [](Text& t, const auto& v) { t.SetText(Attribute::Text(v)); }},
         {"font", [](Text& t, const auto& v) { t.ChangeStyle().font = Attribute::Text(v); }},
         {"weight", [](Text& t, const auto& v) { t.ChangeStyle().weight = static_cast<int>(Attribute::Number(v)); }},
         {"size", [](Text& t, const auto& v) { t.ChangeStyle().size = Attribute::Number(v); }},
         {"line", [](Text& t, const auto& v) { t.ChangeStyle().line = Attribute::Number(v); }},
         {"track", [](Text& t, const auto& v) { t.ChangeStyle().spacing = Attribute::Number(v); }},
         {"lowered", [](Text& t, const auto& v) { t.ChangeStyle().lowered = Attribute::Number(v); }},
         {"italic", [](Text& t, const auto& v) { t.ChangeStyle().italic = v.as_bool(); }},
         {"features", [](Text& t, const auto& v) { t.ChangeStyle().features = Attribute::Text(v); }},
         {"lines", [](Text& t, const auto& v) { t.ChangeStyle().maxLines = static_cast<int>(Attribute::Number(v)); }},
         {"wrap", [](Text& t, const auto& v) { t.wraps = v.as_bool(); }},
         {"text_align",
          [](Text& t, const auto& v) {
              t.ChangeStyle().align = Attribute::OneOf<TextAlign>(
                  v, {{"left", TextAlign::Left}, {"center", TextAlign::Center}, {"right", TextAlign::Right}});
          }},
         {"list", [](Text&, const auto& v) { Attribute::Text(v); }},  // the separator of its entries
         {"outline", color},
         {"underlay", color}});
    return attributes;
}

}  // namespace Quenvel
