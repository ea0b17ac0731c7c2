#pragma once

#include <functional>
#include <optional>
#include <string>

#include "core/game.h"

namespace Quenvel {

struct OpenBook {
    std::string id;
    std::optional<int> chapter;  // counted from 1; nullopt until a chapter is open
    std::string script;          // file name of the running script
    int progress = -1;           // number of the line in the chapter
    std::string path;            // "book_rainy_street_ch1_d12"
};

// What analytics need to know from higher modules. The module that knows it fills in the function or the text:
//     AnalyticsContext::Get().openBook = [this] { return … };
struct AnalyticsContext : Singleton<AnalyticsContext> {
    std::function<bool()> isReady;                      // whether all services that events report on have started
    std::function<std::optional<OpenBook>()> openBook;  // filled in by the library; nullopt without an open book
    std::function<std::string()> topWindowPath;         // filled in by the window manager; empty without a window
    std::function<std::string()> language;              // code of the language on screen
    std::string currentPlace = "ForYou";                // the menu's tab; "Books" or "Onboarding" in those flows
    std::string lastLinkTarget;                         // the target of the last link that opened the game
};

}  // namespace Quenvel
