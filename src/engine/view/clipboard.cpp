#include "engine/view/clipboard.h"

#include <SDL2/SDL.h>

namespace Quenvel {

namespace {

std::string& OwnClipboard() {
    static std::string text;
    return text;
}

}  // namespace

void CopyToClipboard(const std::string& text) {
    OwnClipboard() = text;
    if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_SetClipboardText(text.c_str());
}

std::string ClipboardText() {
    if (!SDL_WasInit(SDL_INIT_VIDEO) || !SDL_HasClipboardText()) return OwnClipboard();
    char* const taken = SDL_GetClipboardText();
    std::string text = taken ? taken : "";
    SDL_free(taken);
    return text;
}

}  // namespace Quenvel
