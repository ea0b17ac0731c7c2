#include "engine/view/sdl_input.h"

#include <SDL2/SDL.h>

namespace Quenvel {

namespace {

Key KeyOf(SDL_Keycode code) {
    switch (code) {
        case SDLK_ESCAPE:
        case SDLK_AC_BACK: return Key::Escape;
        case SDLK_RETURN:
        case SDLK_KP_ENTER: return Key::Enter;
        case SDLK_SPACE: return Key::Space;
        case SDLK_TAB: return Key::Tab;
        case SDLK_BACKSPACE: return Key::Backspace;
        case SDLK_DELETE: return Key::Delete;
        case SDLK_LEFT: return Key::Left;
        case SDLK_RIGHT: return Key::Right;
        case SDLK_UP: return Key::Up;
        case SDLK_DOWN: return Key::Down;
        case SDLK_HOME: return Key::Home;
        case SDLK_END: return Key::End;
        case SDLK_a: return Key::A;
        case SDLK_c: return Key::C;
        case SDLK_v: return Key::V;
        case SDLK_x: return Key::X;
        default: return Key::None;
    }
}

constexpr int mouse = -1;

}  // namespace

bool HandleInputEvent(const SDL_Event& event, Input& input, const Screen& screen) {
    const auto point = [&screen](int x, int y) {
        return screen.ToUnits({static_cast<float>(x), static_cast<float>(y)});
    };
    const auto touched = [&screen](const SDL_TouchFingerEvent& finger) {
        int width = 0;
        int height = 0;
        SDL_GetWindowSize(screen.Window(), &width, &height);
        return screen.ToUnits({finger.x * static_cast<float>(width), finger.y * static_cast<float>(height)});
    };
    switch (event.type) {
        // SDL reports each touch as a mouse event as well.
        case SDL_MOUSEBUTTONDOWN:
            if (event.button.which != SDL_TOUCH_MOUSEID && event.button.button == SDL_BUTTON_LEFT)
                input.PointerDown(point(event.button.x, event.button.y), mouse);
            return true;
        case SDL_MOUSEBUTTONUP:
            if (event.button.which != SDL_TOUCH_MOUSEID && event.button.button == SDL_BUTTON_LEFT)
                input.PointerUp(point(event.button.x, event.button.y), mouse);
            return true;
        case SDL_MOUSEMOTION:
            if (event.motion.which != SDL_TOUCH_MOUSEID)
                input.PointerMove(point(event.motion.x, event.motion.y), mouse);
            return true;
        case SDL_FINGERDOWN:
            input.PointerDown(touched(event.tfinger), static_cast<int>(event.tfinger.fingerId));
            return true;
        case SDL_FINGERMOTION:
            input.PointerMove(touched(event.tfinger), static_cast<int>(event.tfinger.fingerId));
            return true;
        case SDL_FINGERUP:
            input.PointerUp(touched(event.tfinger), static_cast<int>(event.tfinger.fingerId));
            return true;
        case SDL_MOUSEWHEEL: {
            int x = 0;
            int y = 0;
            SDL_GetMouseState(&x, &y);
            input.Wheel(point(x, y), {-event.wheel.preciseX, event.wheel.preciseY});
            return true;
        }
        case SDL_KEYDOWN: {
            const bool control = (event.key.keysym.mod & (KMOD_CTRL | KMOD_GUI)) != 0;
            input.PressKey({.key = KeyOf(event.key.keysym.sym),
                            .control = control,
                            .shift = (event.key.keysym.mod & KMOD_SHIFT) != 0,
                            .isRepeat = event.key.repeat != 0});
            return true;
        }
        case SDL_TEXTINPUT: input.TypeText(event.text.text); return true;
        default: return false;
    }
}

}  // namespace Quenvel
