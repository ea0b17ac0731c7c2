#pragma once

#include <functional>
#include <optional>
#include <string>

namespace Quenvel {

struct OpenBook {
    std::string id;
    std::optional<int> chapter;  // counted from 1; none before a chapter is open
    std::string script;          // file name of the running script
    int progress = -1;           // number of the line in the chapter
    std::string path;            // "book_rainy_street_ch1_d12"
};

// What reports tell about the game above them. The room that knows fills in how to ask:
//     Game::The<AnalyticsContext>().openBook = [this] { return … };
struct AnalyticsContext {
    std::function<bool()> isReady;                      // whether everything that events tell about has started
    std::function<std::optional<OpenBook>()> openBook;  // the library
    std::function<std::string()> topWindowPath;         // the window manager; empty without a window
    std::function<std::string()> language;              // code of the language on screen
    std::string currentPlace;                           // the menu's tab; "Books" or "Onboarding" in those flows
    std::string lastLinkTarget;                         // what the last link into the game asked for
};

}  // namespace Quenvel
