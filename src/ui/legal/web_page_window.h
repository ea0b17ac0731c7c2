#pragma once

#include <optional>
#include <string>
#include <vector>

#include "ui/windows/windows_manager.h"

namespace Quenvel {

// A page that ships with the game, so that players can read what they agree to even without a web site. Each language
// has its own file in content/web. "# " starts the title and "## " a heading; everything else is text with markup.
// `{folder}` and `{config}` are replaced by the folders with the game's data. A line that starts with `{server} ` is
// shown only if a server stores the players' data, a line that starts with `{alone} ` only if there is no server.
struct WebPage {
    struct Section {
        std::string heading, text;
    };
    std::string title;
    std::vector<Section> sections;

    static WebPage Read(const std::string& name);  // in the current language, else in English
};

// Shows a page in a layout built with the layout function `Document`.
class WebPageSection;
class WebPageView : public Panel {
  public:
    void Show(const std::string& page);

  private:
    Element<Text> title{this, "title"};
    Copies<WebPageSection> sections{this, "section"};
};

class WebPageSection : public Panel {
  public:
    void Show(const WebPage::Section& section);

  private:
    Element<Text> heading{this, "heading"};
    Element<Text> text{this, "text"};
};

// Shows a page full-screen. The parameter is the name of the page.
class WebPageWindow : public DefaultAnimatedWindow, public IParametrizedWindow<std::string> {
  public:
    // Returns false if the game has no page for this address.
    static bool Show(const std::string& address, std::function<void()> onClosed = {});
    void HandleParameters() override { document->Show(parameters); }

  private:
    Element<WebPageView> document{this, "document"};
};

}  // namespace Quenvel
