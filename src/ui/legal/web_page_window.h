#pragma once

#include <optional>
#include <string>
#include <vector>

#include "ui/windows/windows_manager.h"

namespace Quenvel {

// Pages that the game has itself, so that players can read what they agree to before there is a web site: a file in
// content/web for each language. "# " begins its title, "## " a heading; the rest is text with mark-up. `{folder}` and
// `{config}` stand for where the game keeps its data. A line that begins with `{server} ` is there only where a server
// keeps the players' data, one with `{alone} ` only where none does.
struct WebPage {
    struct Section {
        std::string heading, text;
    };
    std::string title;
    std::vector<Section> sections;

    static WebPage Read(const std::string& name);  // in the language on screen, else in English
};

// Shows one in a layout that is made of the piece `Document`.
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

// Such a page over the whole screen; the parameter is its name.
class WebPageWindow : public DefaultAnimatedWindow, public IParametrizedWindow<std::string> {
  public:
    // False when the game has none for this address.
    static bool Show(const std::string& address, std::function<void()> onClosed = {});
    void HandleParameters() override { document->Show(parameters); }

  private:
    Element<WebPageView> document{this, "document"};
};

}  // namespace Quenvel
