#include "engine/render/text_block.h"

#include <spdlog/spdlog.h>

#include <cmath>
#include <cstring>
#include <future>
#include <unordered_map>

#include "engine/render/pango_text.h"
#include "engine/text/strings.h"

#ifdef QUENVEL_SANITIZE
// These libraries keep some memory until the program ends.
extern "C" const char* __lsan_default_suppressions();
extern "C" const char* __lsan_default_suppressions() { return "leak:libfontconfig\nleak:libSDL2\n"; }
#endif

namespace Quenvel {

namespace {

constexpr std::string_view nonBreakingSpace = "\u00A0";

PangoContext* MakeContext() {
    PangoContext* const context = pango_font_map_create_context(pango_cairo_font_map_new());
    cairo_font_options_t* options = cairo_font_options_create();
    cairo_font_options_set_hint_style(options, CAIRO_HINT_STYLE_NONE);
    cairo_font_options_set_hint_metrics(options, CAIRO_HINT_METRICS_OFF);
    cairo_font_options_set_antialias(options, CAIRO_ANTIALIAS_GRAY);
    pango_cairo_context_set_font_options(context, options);
    cairo_font_options_destroy(options);
    pango_context_set_round_glyph_positions(context, FALSE);
    pango_context_set_base_dir(context, PANGO_DIRECTION_LTR);
    return context;
}

// Created by `FontPreloader`. Only one thread at a time may use the context.
std::shared_future<PangoContext*>& PreparedContext() {
    static std::shared_future<PangoContext*> context;
    return context;
}

PangoContext* TextContext() {
    static PangoContext* const context = PreparedContext().valid() ? PreparedContext().get() : MakeContext();
    return context;
}

int ToPango(float units) { return static_cast<int>(std::ceil(units * PANGO_SCALE)); }
float FromPango(int units) { return static_cast<float>(units) / PANGO_SCALE; }
Rect FromPango(const PangoRectangle& area) {
    return {FromPango(area.x), FromPango(area.y), FromPango(area.width), FromPango(area.height)};
}

// Pango doesn't support links. This replaces each link by a span with a type of underline that has no other use, so
// that `FindLinks` can find its position.
std::string UnderlineLinks(std::string_view markup, std::vector<PangoText::Link>& links) {
    std::string result;
    for (std::size_t begin; (begin = markup.find("<a ")) != std::string_view::npos;) {
        const std::size_t end = std::min(markup.find('>', begin), markup.size() - 1);
        result += markup.substr(0, begin);
        result += "<span underline=\"single-line\">";
        links.push_back({std::string(markup.substr(begin + 3, end - begin - 3))});
        markup.remove_prefix(end + 1);
    }
    result += markup;
    return ReplaceAll(std::move(result), "</a>", "</span>");
}

void FindLinks(PangoAttrList* attributes, std::vector<PangoText::Link>& links) {
    auto link = links.begin();
    GSList* const all = pango_attr_list_get_attributes(attributes);
    for (const GSList* one = all; one; one = one->next) {
        const PangoAttribute* const attribute = static_cast<const PangoAttribute*>(one->data);
        if (attribute->klass->type != PANGO_ATTR_UNDERLINE || link == links.end() ||
            reinterpret_cast<const PangoAttrInt*>(attribute)->value != PANGO_UNDERLINE_SINGLE_LINE)
            continue;
        link->begin = static_cast<int>(attribute->start_index);
        link->end = static_cast<int>(attribute->end_index);
        ++link;
    }
    g_slist_free_full(all,
                      [](gpointer attribute) { pango_attribute_destroy(static_cast<PangoAttribute*>(attribute)); });
}

void SetText(PangoLayout* layout, std::string_view markup, const TextStyle& style,
             std::vector<PangoText::Link>& links) {
    std::string withLinks;
    if (markup.find("<a ") != std::string_view::npos) markup = withLinks = UnderlineLinks(markup, links);
    char* plain = nullptr;
    PangoAttrList* attributes = nullptr;
    GError* error = nullptr;
    if (pango_parse_markup(markup.data(), static_cast<int>(markup.size()), 0, &attributes, &plain, nullptr, &error)) {
        pango_layout_set_text(layout, plain, -1);
        g_free(plain);
        if (!links.empty()) FindLinks(attributes, links);
    } else {
        spdlog::warn("Markup in \"{}\": {}", markup, error->message);
        g_error_free(error);
        char* valid = g_utf8_make_valid(markup.data(), static_cast<gssize>(markup.size()));
        pango_layout_set_text(layout, valid, -1);
        g_free(valid);
        attributes = pango_attr_list_new();
    }
    // Inserted before the attributes of the markup, so that those can override them for a part of the text.
    const auto addForAll = [attributes](PangoAttribute* attribute) {
        attribute->start_index = PANGO_ATTR_INDEX_FROM_TEXT_BEGINNING;
        attribute->end_index = PANGO_ATTR_INDEX_TO_TEXT_END;
        pango_attr_list_insert_before(attributes, attribute);
    };
    if (style.line > 0) addForAll(pango_attr_line_height_new_absolute(ToPango(style.line)));
    if (style.spacing != 0) addForAll(pango_attr_letter_spacing_new(ToPango(style.spacing)));
    if (!style.features.empty()) addForAll(pango_attr_font_features_new(style.features.c_str()));
    pango_layout_set_attributes(layout, attributes);
    pango_attr_list_unref(attributes);
}

}  // namespace

PangoText::PangoText(PangoContext* context, std::string_view markup, const TextStyle& style, float widthLimit)
    : layout(pango_layout_new(context), g_object_unref),
      align(style.align),
      shiftDown(style.lowered * style.size),
      width(widthLimit) {
    PangoLayout* const made = layout.get();
    PangoFontDescription* font = pango_font_description_new();
    pango_font_description_set_family(font, style.font.c_str());
    pango_font_description_set_absolute_size(font, static_cast<double>(style.size) * PANGO_SCALE);
    pango_font_description_set_weight(font, static_cast<PangoWeight>(style.weight));
    if (style.italic) pango_font_description_set_style(font, PANGO_STYLE_ITALIC);
    pango_layout_set_font_description(made, font);
    pango_font_description_free(font);

    if (width > 0) pango_layout_set_width(made, ToPango(width));
    pango_layout_set_wrap(made, PANGO_WRAP_WORD_CHAR);
    if (style.maxLines > 0) {
        pango_layout_set_height(made, -style.maxLines);
        pango_layout_set_ellipsize(made, PANGO_ELLIPSIZE_END);
    }
    // Lines run from left to right, even if they begin with a Hebrew name. In a text field, the first letter decides.
    pango_layout_set_auto_dir(made, style.isEditable);
    pango_layout_set_alignment(made, align == TextAlign::Center  ? PANGO_ALIGN_CENTER
                                     : align == TextAlign::Right ? PANGO_ALIGN_RIGHT
                                                                 : PANGO_ALIGN_LEFT);
    SetText(made, markup, style, links);
    if (align == TextAlign::Center && width > 0) BalanceLines();
    if (align != TextAlign::Center && !style.isEditable) LengthenLastLine();

    PangoRectangle logical;
    PangoRectangle letters;
    pango_layout_get_extents(made, &letters, &logical);
    ink = FromPango(letters);
    size = {std::ceil(FromPango(logical.width)), std::ceil(FromPango(logical.height))};
    if (width <= 0) width = FromPango(logical.width);

    int count = 0;
    const PangoLogAttr* places = pango_layout_get_log_attrs_readonly(made, &count);
    const char* const text = pango_layout_get_text(made);
    const char* at = text;
    for (int i = 0; i < count; ++i) {
        if (places[i].is_cursor_position || i == count - 1) letterStarts.push_back(static_cast<int>(at - text));
        if (i < count - 1) at = g_utf8_next_char(at);
    }
}

std::vector<PangoText::Word> PangoText::Words(float& blank) const {
    std::vector<float> widths(strlen(pango_layout_get_text(layout.get())) + 1);  // by the byte at which a letter begins
    PangoLayoutIter* const iter = pango_layout_get_iter(layout.get());
    do {
        PangoRectangle area;
        pango_layout_iter_get_char_extents(iter, &area);
        widths[static_cast<std::size_t>(pango_layout_iter_get_index(iter))] = FromPango(area.width);
    } while (pango_layout_iter_next_char(iter));
    pango_layout_iter_free(iter);

    int count = 0;
    const PangoLogAttr* const places = pango_layout_get_log_attrs_readonly(layout.get(), &count);
    const char* const text = pango_layout_get_text(layout.get());
    std::vector<Word> words;
    const char* at = text;
    for (int i = 0; i < count - 1; ++i, at = g_utf8_next_char(at)) {
        if (i > 0 && places[i].is_mandatory_break) words.back().endsLine = true;
        if (i == 0 || places[i].is_line_break) words.push_back({.start = static_cast<int>(at - text)});
        Word& word = words.back();
        const float letter = widths[static_cast<std::size_t>(at - text)];
        if (places[i].is_white && !std::string_view(at).starts_with(nonBreakingSpace)) {
            word.isFollowedByBlank = true;
            blank = std::max(blank, letter);  // at the end of a line, a space has no width
        } else {
            word.width += letter;
        }
    }
    return words;
}

// Makes centred text as narrow as possible without adding a line, so that the last line isn't a single word. This
// doesn't matter for texts with many lines.
void PangoText::BalanceLines() {
    constexpr int manyLines = 5;
    constexpr float precision = 4;
    const int lines = Lines();
    if (lines < 2 || lines >= manyLines || pango_layout_is_ellipsized(layout.get())) return;
    float blank = 0;
    const std::vector<Word> words = Words(blank);
    const auto fits = [&](float lineWidth) {
        int needed = 1;
        float used = 0;
        for (const Word& word : words) {
            if (used > 0 && used + word.width > lineWidth) {
                ++needed;
                used = 0;
            }
            used += word.width + (word.isFollowedByBlank ? blank : 0);
            if (!word.endsLine) continue;
            ++needed;
            used = 0;
        }
        return needed <= lines;
    };
    float tooNarrow = std::ranges::max(words, {}, &Word::width).width;
    float narrowest = width;
    while (narrowest - tooNarrow > precision) {
        const float middle = (narrowest + tooNarrow) / 2;
        (fits(middle) ? narrowest : tooNarrow) = middle;
    }
    pango_layout_set_width(layout.get(), ToPango(narrowest + 1));
    if (Lines() == lines)
        width = std::min(width, narrowest + 1);
    else
        pango_layout_set_width(layout.get(), ToPango(width));
}

// If the last line is a single word, moves the word before it down to that line, provided that both fit.
void PangoText::LengthenLastLine() {
    const int lines = Lines();
    if (lines < 2 || pango_layout_is_ellipsized(layout.get())) return;
    float blank = 0;
    const std::vector<Word> words = Words(blank);
    if (words.size() < 3) return;
    const Word& last = words.back();
    const std::string text = pango_layout_get_text(layout.get());
    if (text.find(nonBreakingSpace, static_cast<std::size_t>(last.start)) != std::string::npos) return;
    const Word& moved = words[words.size() - 2];
    const auto startOf = [this](int line) { return pango_layout_get_line_readonly(layout.get(), line)->start_index; };
    if (startOf(lines - 1) != last.start || moved.endsLine) return;
    if (startOf(lines - 2) >= moved.start) return;  // its line would be empty
    if (moved.width + blank + last.width > width) return;

    PangoAttrList* const attributes = pango_attr_list_copy(pango_layout_get_attributes(layout.get()));
    PangoAttribute* const together = pango_attr_allow_breaks_new(FALSE);
    together->start_index = static_cast<guint>(moved.start);
    together->end_index = static_cast<guint>(text.size());
    pango_attr_list_insert(attributes, together);
    pango_layout_set_attributes(layout.get(), attributes);
    pango_attr_list_unref(attributes);
    pango_layout_set_text(layout.get(), text.c_str(), -1);  // makes Pango look for the possible breaks again
}

std::size_t PangoText::ByteOf(int letter) const {
    return static_cast<std::size_t>(letterStarts[static_cast<std::size_t>(std::clamp(letter, 0, Letters()))]);
}

Rect PangoText::CaretBefore(int letter) const {
    PangoRectangle caret;
    pango_layout_get_cursor_pos(layout.get(), static_cast<int>(ByteOf(letter)), &caret, nullptr);
    return FromPango(caret);
}

int PangoText::LetterAt(Vec point) const {
    int byte = 0;
    int trailing = 0;
    pango_layout_xy_to_index(layout.get(), ToPango(point.x), ToPango(point.y), &byte, &trailing);
    const auto next = std::ranges::upper_bound(letterStarts, byte);
    const int letter = static_cast<int>(next - letterStarts.begin()) - 1;
    return std::min(letter + (trailing > 0 ? 1 : 0), Letters());
}

std::string PangoText::LinkAt(Vec point) const {
    int byte = 0;
    int trailing = 0;
    if (links.empty() || !pango_layout_xy_to_index(layout.get(), ToPango(point.x), ToPango(point.y), &byte, &trailing))
        return {};
    const auto link =
        std::ranges::find_if(links, [byte](const Link& one) { return byte >= one.begin && byte < one.end; });
    return link == links.end() ? std::string() : link->target;
}

Vec PangoText::CornerIn(const Rect& rect) const {
    const float free = rect.w - width;
    const float x = align == TextAlign::Center ? free / 2 : align == TextAlign::Right ? free : 0;
    return {rect.x + x, rect.y + (rect.h - size.y) / 2 + shiftDown};
}

Rect PangoText::InkIn(const Rect& rect, float scale) const {
    const Vec corner = CornerIn(rect);
    return Rect{ink.x + corner.x, ink.y + corner.y, ink.w, ink.h}.Grown(2 / std::max(scale, 0.01f));
}

std::vector<Rect> PangoText::AreasOfFirst(int letters) const {
    constexpr float far = 1000;  // includes letters that extend beyond their line
    const int end = static_cast<int>(ByteOf(letters));
    std::vector<Rect> areas;
    PangoLayoutIter* iter = pango_layout_get_iter(layout.get());
    bool isFirst = true;
    do {
        const PangoLayoutLine* line = pango_layout_iter_get_line_readonly(iter);
        if (line->start_index >= end) break;
        int top = 0;
        int bottom = 0;
        pango_layout_iter_get_line_yrange(iter, &top, &bottom);
        const float y = isFirst ? -far : FromPango(top);
        isFirst = false;
        if (end >= line->start_index + line->length) {
            areas.push_back({-far, y, width + 2 * far, FromPango(bottom) - y});
            continue;
        }
        int* ranges = nullptr;
        int count = 0;
        pango_layout_line_get_x_ranges(const_cast<PangoLayoutLine*>(line), line->start_index, end, &ranges, &count);
        for (int i = 0; i < count; ++i)
            areas.push_back(
                {FromPango(ranges[2 * i]), y, FromPango(ranges[2 * i + 1] - ranges[2 * i]), FromPango(bottom) - y});
        g_free(ranges);
    } while (pango_layout_iter_next_line(iter));
    pango_layout_iter_free(iter);
    if (letters >= Letters() && !areas.empty()) areas.back().h += far;
    return areas;
}

const PangoText::Drawing& PangoText::Draw(float scale, Color color) const {
    for (const Drawing& drawing : drawings)
        if (drawing.scale == scale && drawing.color == color && !drawing.texture->IsGone()) return drawing;
    // Keep only a few drawings, because an animated color or size creates new ones all the time.
    if (drawings.size() >= 4) drawings.erase(drawings.begin());

    const int left = static_cast<int>(std::floor(ink.x * scale)) - 1;
    const int top = static_cast<int>(std::floor(ink.y * scale)) - 1;
    const int right = static_cast<int>(std::ceil((ink.x + ink.w) * scale)) + 1;
    const int bottom = static_cast<int>(std::ceil((ink.y + ink.h) * scale)) + 1;
    const DrawingFunction draw = [shown = layout, left, top, scale, color](cairo_t* cairo) {
        cairo_translate(cairo, -left, -top);
        cairo_scale(cairo, static_cast<double>(scale), static_cast<double>(scale));
        cairo_set_source_rgb(cairo, color.r / 255.0, color.g / 255.0, color.b / 255.0);
        pango_cairo_show_layout(cairo, shown.get());
    };
    return drawings.emplace_back(
        Drawing{Renderer::Get().DrawText(right - left, bottom - top, draw), scale, color, left, top});
}

FontPreloader::FontPreloader(std::vector<TextStyle> styles) {
    if (PreparedContext().valid()) return;
    PreparedContext() = std::async(std::launch::async, [styles = std::move(styles)] {
        PangoContext* const context = MakeContext();
        for (const TextStyle& style : styles) {
            const PangoText text(context, "Ag 1", style, 0);
            DrawPixels(32, 32, [&](cairo_t* cairo) { text.Show(cairo); });
        }
        return context;
    });
}

FontPreloader::~FontPreloader() { PreparedContext().wait(); }

TextBlockPtr LayOutText(std::string_view markup, const TextStyle& style, float width) {
    static std::unordered_map<std::string, TextBlockPtr> made;
    std::string key = fmt::format("{}|{}|{}|{}|{}|{}|{}|{}|{}|{}|{}|{}|{}", width, style.font, style.weight, style.size,
                                  style.line, style.spacing, style.lowered, style.italic, static_cast<int>(style.align),
                                  style.maxLines, style.isEditable, style.features, markup);
    const auto known = made.find(key);
    if (known != made.end()) return known->second;
    if (made.size() >= 400) std::erase_if(made, [](const auto& entry) { return entry.second.use_count() == 1; });
    TextBlockPtr block = std::make_shared<PangoText>(TextContext(), markup, style, width);
    made.emplace(std::move(key), block);
    return block;
}

std::string EscapeMarkup(std::string_view plain) {
    char* escaped = g_markup_escape_text(plain.data(), static_cast<gssize>(plain.size()));
    std::string result = escaped;
    g_free(escaped);
    return result;
}

}  // namespace Quenvel
