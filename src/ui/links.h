#pragma once

#include <functional>
#include <map>
#include <string>

#include "engine/events/signal.h"

namespace Quenvel {

// Opens pages: those that the game has itself in a `WebPageWindow`, all others in the device's browser. Only `https`
// addresses; false for any other.
//     Links::Open(LegalLinks::TermsOfUse());
class Links {
  public:
    // The callback comes when the player is back: at once from the browser, and when nothing was opened.
    static bool Open(const std::string& address, std::function<void()> onClosed = {});
    Signal<const std::string&> Opening;

    // Pages that are more than text, by the names that `web_pages.json` gives them.
    std::map<std::string, std::function<void(std::function<void()> onClosed)>> pages;
};

}  // namespace Quenvel
