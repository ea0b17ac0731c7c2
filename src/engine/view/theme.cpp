#include "engine/view/theme.h"

#include <cstdlib>

namespace Quenvel {

namespace {
// A role keeps its number for the whole process, so that paints survive a new theme.
int RoleNumber(std::string_view name) {
    static std::map<std::string, int, std::less<>> numbers;
    const auto found = numbers.find(name);
    if (found != numbers.end()) return found->second;
    return numbers.emplace(name, static_cast<int>(numbers.size())).first->second;
}
}  // namespace

Paint::Paint(std::string_view text) {
    if (text.empty()) return;
    if (text.front() == '#') {
        fixed = Color::Parse(text);
        return;
    }
    const std::size_t blank = text.find(' ');
    role = RoleNumber(text.substr(0, blank));
    if (blank != std::string_view::npos) opacity = std::strtof(std::string(text.substr(blank + 1)).c_str(), nullptr);
}

Color Paint::Get() const {
    if (role < 0) return fixed;
    const Theme* const theme = Theme::Find();
    if (!theme || role >= static_cast<int>(theme->colors.size())) return {255, 0, 255, 255};
    const Theme::Pair& pair = theme->colors[static_cast<std::size_t>(role)];
    Color color = Color::Between(pair.light, pair.dark, theme->darkness);
    color.a = static_cast<std::uint8_t>(static_cast<float>(color.a) * std::clamp(opacity, 0.f, 1.f) + 0.5f);
    return color;
}

void Theme::SetColor(const std::string& role, Color inLight, Color inDark) {
    const std::size_t number = static_cast<std::size_t>(RoleNumber(role));
    if (number >= colors.size()) colors.resize(number + 1, {{255, 0, 255, 255}, {255, 0, 255, 255}});
    colors[number] = {inLight, inDark};
}

void Theme::SetDark(bool isDark, float seconds) {
    if (dark == isDark) return;
    dark = isDark;
    fading = Fade(seconds);
    Changed.Raise();
}

Task<> Theme::Fade(float seconds) {
    const float from = darkness;
    const float to = dark ? 1 : 0;
    const double start = seconds > 0 ? FrameLoop::Get().Time() : 0;
    for (float part = 0; seconds > 0 && part < 1;) {
        co_await NextFrame();
        part = std::min(1.f, static_cast<float>(FrameLoop::Get().Time() - start) / seconds);
        darkness = from + (to - from) * part;
    }
    darkness = to;
}

}  // namespace Quenvel
