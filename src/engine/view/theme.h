#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/current.h"
#include "engine/events/signal.h"
#include "engine/loop/task.h"
#include "engine/render/geometry.h"

namespace Quenvel {

// A color of the interface: either a role of the style, with an optional opacity ("paper", "veil 0.4"), whose color
// depends on the light or dark theme, or a fixed color ("#fbf2e1").
class Paint {
  public:
    Paint() = default;
    Paint(Color color) : fixed(color) {}
    Paint(std::string_view text);
    Paint(const char* text) : Paint(std::string_view(text)) {}
    bool operator==(const Paint&) const = default;

    Color Get() const;
    bool IsVisible() const { return role >= 0 || fixed.a > 0; }

  private:
    Color fixed{0, 0, 0, 0};
    int role = -1;
    float opacity = 1;
};

// The colors of the roles, light and dark.
class Theme : public Current<Theme> {
  public:
    void SetColor(const std::string& role, Color inLight, Color inDark);

    // Colors fade for this many seconds; icons change immediately.
    void SetDark(bool isDark, float seconds = 0);
    bool IsDark() const { return dark; }
    Signal<> Changed;

  private:
    friend class Paint;
    struct Pair {
        Color light;
        Color dark;
    };
    std::vector<Pair> colors;
    Task<> Fade(float seconds);

    bool dark = false;
    float darkness = 0;  // of the colors: 0 light, 1 dark, in between during a fade
    Task<> fading;
};

}  // namespace Quenvel
