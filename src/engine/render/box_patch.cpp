#include "engine/render/box_patch.h"

#include <cmath>
#include <numbers>

namespace Quenvel {

namespace {

// The shadow is a pile of rings, the innermost a quarter of its size inside the box.
constexpr float shadowInside = 0.25f;

void RoundedRect(cairo_t* cairo, double x, double y, double w, double h, double radius) {
    constexpr double quarter = std::numbers::pi / 2;
    const double r = std::clamp(radius, 0.0, std::max(0.0, std::min(w, h) / 2));
    cairo_new_sub_path(cairo);
    cairo_arc(cairo, x + w - r, y + r, r, -quarter, 0);
    cairo_arc(cairo, x + w - r, y + h - r, r, 0, quarter);
    cairo_arc(cairo, x + r, y + h - r, r, quarter, 2 * quarter);
    cairo_arc(cairo, x + r, y + r, r, 2 * quarter, 3 * quarter);
    cairo_close_path(cairo);
}

void SetColor(cairo_t* cairo, Color color) {
    cairo_set_source_rgba(cairo, color.r / 255.0, color.g / 255.0, color.b / 255.0, color.a / 255.0);
}

void DrawShadow(cairo_t* cairo, const BoxLook& look, double w, double h) {
    const double size = look.shadowSize;
    const double hidden = look.borderWidth / 2 + 2;  // from here inwards a solid face hides it
    const bool isSolid = look.fill.a == 255 && (look.fillBelow.a == 0 || look.fillBelow.a == 255);
    cairo_set_fill_rule(cairo, CAIRO_FILL_RULE_EVEN_ODD);
    const int rings = std::clamp(static_cast<int>(size), 14, 40);
    for (int i = rings; i > 0; --i) {
        const double grown = size * i / rings - size * static_cast<double>(shadowInside);
        RoundedRect(cairo, -grown, -grown + look.shadowDown, w + 2 * grown, h + 2 * grown,
                    look.radius + std::max(0.0, grown));
        if (isSolid)
            RoundedRect(cairo, hidden, hidden, w - 2 * hidden, h - look.edgeHeight - 2 * hidden, look.radius - hidden);
        const double part = 1 - (i - 0.5) / rings;
        cairo_set_source_rgba(cairo, 0.03, 0.06, 0.10, look.shadowOpacity * 2 * part / rings);
        cairo_fill(cairo);
    }
    cairo_set_fill_rule(cairo, CAIRO_FILL_RULE_WINDING);
}

void DrawBox(cairo_t* cairo, const BoxLook& look, double w, double h) {
    if (look.shadowOpacity > 0) DrawShadow(cairo, look, w, h);
    const double face = h - look.edgeHeight;
    if (look.edge.a > 0 && look.edgeHeight > 0) {
        RoundedRect(cairo, 0, 0, w, h, look.radius);
        SetColor(cairo, look.edge);
        // Below a face that lets light through there is no edge, only under it.
        if (look.fill.a < 255) {
            RoundedRect(cairo, 0, 0, w, face, look.radius);
            cairo_set_fill_rule(cairo, CAIRO_FILL_RULE_EVEN_ODD);
        }
        cairo_fill(cairo);
        cairo_set_fill_rule(cairo, CAIRO_FILL_RULE_WINDING);
    }
    const double border = look.border.a > 0 ? look.borderWidth : 0;
    if (look.fill.a > 0 || look.fillBelow.a > 0) {
        RoundedRect(cairo, border / 2, border / 2, w - border, face - border, look.radius - border / 2);
        if (look.fillBelow.a > 0) {
            cairo_pattern_t* gradient = cairo_pattern_create_linear(0, 0, 0, face);
            const auto stop = [gradient](double at, Color color) {
                cairo_pattern_add_color_stop_rgba(gradient, at, color.r / 255.0, color.g / 255.0, color.b / 255.0,
                                                  color.a / 255.0);
            };
            stop(0, look.fill);
            stop(1, look.fillBelow);
            cairo_set_source(cairo, gradient);
            cairo_pattern_destroy(gradient);
        } else {
            SetColor(cairo, look.fill);
        }
        cairo_fill(cairo);
    }
    if (border > 0) {
        RoundedRect(cairo, border / 2, border / 2, w - border, face - border, look.radius - border / 2);
        SetColor(cairo, look.border);
        cairo_set_line_width(cairo, border);
        cairo_stroke(cairo);
    }
}

int Up(float value) { return static_cast<int>(std::ceil(value)); }

}  // namespace

Rect WithShadow(const Rect& rect, const BoxLook& look) {
    if (look.shadowOpacity <= 0) return rect;
    Rect shadow = rect.Grown(look.shadowSize * (1 - shadowInside));
    shadow.y += look.shadowDown;
    return rect.Union(shadow);
}

const BoxPatch& BoxPatches::Get(const BoxLook& look, float scale, int width, int height, bool exact) {
    const bool hasShadow = look.shadowOpacity > 0;
    const float round = look.radius + std::max(look.borderWidth, hasShadow ? look.shadowSize * shadowInside : 0);
    const int corner = Up(round * scale) + 1;
    const int cornerTop = corner + (hasShadow ? Up(std::max(0.f, look.shadowDown) * scale) : 0);
    const int cornerBottom = corner + Up((look.edgeHeight + (hasShadow ? std::max(0.f, -look.shadowDown) : 0)) * scale);
    const bool repeatsX = !exact && width >= 2 * corner + 2;
    const bool repeatsY = !exact && height >= cornerTop + cornerBottom + 2 && look.fillBelow.a == 0;
    const int keyWidth = repeatsX ? 0 : width;
    const int keyHeight = repeatsY ? 0 : height;
    const auto known = std::ranges::find_if(entries, [&](const Entry& entry) {
        return entry.width == keyWidth && entry.height == keyHeight && entry.scale == scale && entry.look == look;
    });
    if (known != entries.end() && !known->patch.texture->IsGone()) {
        if (known == entries.begin()) return known->patch;
        std::iter_swap(known, known - 1);  // those in use come forward
        return (known - 1)->patch;
    }
    if (known != entries.end()) entries.erase(known);
    if (entries.size() >= 300) entries.resize(200);

    BoxPatch patch;
    patch.repeatsX = repeatsX;
    patch.repeatsY = repeatsY;
    if (hasShadow) {
        const Rect shadow = WithShadow({}, look);
        patch.marginLeft = patch.marginRight = Up(-shadow.x * scale) + 1;
        patch.marginTop = Up(-shadow.y * scale) + 1;
        patch.marginBottom = Up((shadow.y + shadow.h) * scale) + 1;
    }
    patch.left = patch.marginLeft + corner;
    patch.right = patch.marginRight + corner;
    patch.top = patch.marginTop + cornerTop;
    patch.bottom = patch.marginBottom + cornerBottom;
    const int drawnWidth = repeatsX ? 2 * corner + BoxPatch::repeated : width;
    const int drawnHeight = repeatsY ? cornerTop + cornerBottom + BoxPatch::repeated : height;
    const Pixels pixels =
        DrawPixels(drawnWidth + patch.marginLeft + patch.marginRight,
                   drawnHeight + patch.marginTop + patch.marginBottom, [&](cairo_t* cairo) {
                       cairo_translate(cairo, patch.marginLeft, patch.marginTop);
                       cairo_scale(cairo, static_cast<double>(scale), static_cast<double>(scale));
                       DrawBox(cairo, look, static_cast<double>(static_cast<float>(drawnWidth) / scale),
                               static_cast<double>(static_cast<float>(drawnHeight) / scale));
                   });
    const std::uint32_t middle = pixels.data.get()[(pixels.height / 2) * pixels.width + pixels.width / 2];
    const std::uint32_t alpha = std::max(1u, middle >> 24);
    const auto part = [&](int shift) {
        return static_cast<std::uint8_t>(((middle >> shift & 255) * 255 + alpha / 2) / alpha);
    };
    patch.middle = {part(16), part(8), part(0), static_cast<std::uint8_t>(middle >> 24)};
    patch.texture = Renderer::Get().Upload(std::move(pixels));
    return entries.emplace_back(Entry{look, scale, keyWidth, keyHeight, std::move(patch)}).patch;
}

}  // namespace Quenvel
