#include "engine/render/box_patch.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

#include "engine/render/sdl_rects.h"

namespace Quenvel {

namespace {

// The part of the shadow's size that is inside the box.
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

// Returns the colors of the shadow from its inner to its outer edge, with premultiplied alpha.
std::array<std::uint32_t, 256> ShadowColors(float opacity) {
    std::array<std::uint32_t, 256> colors;
    for (std::size_t i = 0; i < colors.size(); ++i) {
        const float inwards = 1 - static_cast<float>(i) / (colors.size() - 1);
        const float alpha = 255 * (1 - std::exp(-opacity * inwards * inwards));
        const auto part = [alpha](float value) { return static_cast<std::uint32_t>(std::lround(alpha * value)); };
        colors[i] = part(1) << 24 | part(0.03f) << 16 | part(0.06f) << 8 | part(0.10f);
    }
    return colors;
}

// Draws into a transparent image, in which the box must be centred horizontally. The color of a pixel depends only on
// its distance from the edge of the box, so that most of a row has a single color.
void DrawShadow(cairo_t* cairo, const BoxLook& look, float w, float h) {
    cairo_surface_t* const surface = cairo_get_target(cairo);
    cairo_surface_flush(surface);
    const int columns = cairo_image_surface_get_width(surface);
    const int rows = cairo_image_surface_get_height(surface);
    auto* const pixels = reinterpret_cast<std::uint32_t*>(cairo_image_surface_get_data(surface));
    cairo_matrix_t matrix;
    cairo_get_matrix(cairo, &matrix);
    const float pixel = 1 / static_cast<float>(matrix.xx);  // in units
    const Vec middle{static_cast<float>(matrix.x0) + w / 2 / pixel,
                     static_cast<float>(matrix.y0) + (h / 2 + look.shadowDown) / pixel};

    const std::array<std::uint32_t, 256> colors = ShadowColors(look.shadowOpacity);
    const auto colorAt = [&](float distance) {
        const float part = distance / look.shadowSize + shadowInside;
        return colors[static_cast<std::size_t>(std::clamp(part, 0.f, 1.f) * (colors.size() - 1) + 0.5f)];
    };
    const float radius = std::min({look.radius, w / 2, h / 2});
    for (int y = 0; y < rows; ++y) {
        std::uint32_t* const row = pixels + y * columns;
        // The vertical distance from the beginning of the round corner.
        const float down = std::abs(static_cast<float>(y) + 0.5f - middle.y) * pixel - (h / 2 - radius);
        const float halfWidth = (w / 2 - radius + std::min(down, 0.f)) / pixel;
        const int begin = std::clamp(static_cast<int>(middle.x - halfWidth), 0, columns / 2);
        for (int x = 0; x < begin; ++x) {
            const float right = (middle.x - static_cast<float>(x) - 0.5f) * pixel - (w / 2 - radius);
            const float distance =
                right > 0 && down > 0 ? std::sqrt(right * right + down * down) : std::max(right, down);
            row[x] = row[columns - 1 - x] = colorAt(distance - radius);
        }
        std::fill(row + begin, row + columns - begin, colorAt(down - radius));
    }
    cairo_surface_mark_dirty(surface);
}

void DrawBox(cairo_t* cairo, const BoxLook& look, double w, double h) {
    if (look.shadowOpacity > 0) DrawShadow(cairo, look, static_cast<float>(w), static_cast<float>(h));
    const double face = h - look.edgeHeight;
    if (look.edge.a > 0 && look.edgeHeight > 0) {
        RoundedRect(cairo, 0, 0, w, h, look.radius);
        SetColor(cairo, look.edge);
        // The edge isn't drawn behind a translucent face, only below it.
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
    const int corner = RoundUp(round * scale) + 1;
    const int cornerTop = corner + (hasShadow ? RoundUp(std::max(0.f, look.shadowDown) * scale) : 0);
    const int cornerBottom =
        corner + RoundUp((look.edgeHeight + (hasShadow ? std::max(0.f, -look.shadowDown) : 0)) * scale);
    const bool repeatsX = !exact && width >= 2 * corner + 2;
    const bool repeatsY = !exact && height >= cornerTop + cornerBottom + 2 && look.fillBelow.a == 0;
    const int keyWidth = repeatsX ? 0 : width;
    const int keyHeight = repeatsY ? 0 : height;
    const auto known = std::ranges::find_if(entries, [&](const Entry& entry) {
        return entry.width == keyWidth && entry.height == keyHeight && entry.scale == scale && entry.look == look;
    });
    if (known != entries.end() && !known->patch.texture->IsGone()) {
        if (known == entries.begin()) return known->patch;
        std::iter_swap(known, known - 1);  // patches in use move to the front
        return (known - 1)->patch;
    }
    if (known != entries.end()) entries.erase(known);
    if (entries.size() >= 300) entries.resize(200);

    BoxPatch patch;
    patch.repeatsX = repeatsX;
    patch.repeatsY = repeatsY;
    if (hasShadow) {
        const Rect shadow = WithShadow({}, look);
        patch.marginLeft = patch.marginRight = RoundUp(-shadow.x * scale) + 1;
        patch.marginTop = RoundUp(-shadow.y * scale) + 1;
        patch.marginBottom = RoundUp((shadow.y + shadow.h) * scale) + 1;
    }
    patch.left = patch.marginLeft + corner;
    patch.right = patch.marginRight + corner;
    patch.top = patch.marginTop + cornerTop;
    patch.bottom = patch.marginBottom + cornerBottom;
    const int drawnWidth = repeatsX ? 2 * corner + BoxPatch::repeated : width;
    const int drawnHeight = repeatsY ? cornerTop + cornerBottom + BoxPatch::repeated : height;
    patch.texture = Renderer::Get().Draw(
        drawnWidth + patch.marginLeft + patch.marginRight, drawnHeight + patch.marginTop + patch.marginBottom,
        [look, scale, left = patch.marginLeft, top = patch.marginTop, drawnWidth, drawnHeight](cairo_t* cairo) {
            cairo_translate(cairo, left, top);
            cairo_scale(cairo, static_cast<double>(scale), static_cast<double>(scale));
            DrawBox(cairo, look, static_cast<double>(static_cast<float>(drawnWidth) / scale),
                    static_cast<double>(static_cast<float>(drawnHeight) / scale));
        });
    return entries.emplace_back(Entry{look, scale, keyWidth, keyHeight, std::move(patch)}).patch;
}

}  // namespace Quenvel
