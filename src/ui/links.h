#pragma once

#include <functional>
#include <map>
#include <string>

#include "core/game.h"
#include "engine/events/signal.h"

namespace Quenvel {

// Opens web pages: those that ship with the game in a `WebPageWindow`, all others in the device's browser.
//     Links::Open(LegalLinks::TermsOfUse());
class Links : public Singleton<Links> {
  public:
    // Returns false if the address isn't `https` or can't be opened. `onClosed` is called when the player closes the
    // page, and immediately if it opened in the browser or not at all.
    static bool Open(const std::string& address, std::function<void()> onClosed = {});
    Signal<const std::string&> Opening;

    // Functions that open pages with a window of their own, by the names in `web_pages.json`.
    std::map<std::string, std::function<void(std::function<void()> onClosed)>> pages;
};

}  // namespace Quenvel
