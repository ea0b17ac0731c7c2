#include "ui/legal/web_page_window.h"

#include "analytics/screen_path.h"
#include "core/game_config.h"
#include "engine/storage/files.h"
#include "engine/text/strings.h"
#include "platform/cloud_server.h"
#include "platform/folders.h"
#include "ui/links.h"
#include "ui/localization/localization.h"

namespace Quenvel {

namespace {

// Maps web addresses to pages in content/web. The addresses themselves come from the remote configuration.
struct WebPagesConfig {
    static constexpr std::string_view file = "web_pages.json";
    std::map<std::string, std::string> pages;
};
BOOST_DESCRIBE_STRUCT(WebPagesConfig, (), (pages))

std::string ReadPage(const std::string& name) {
    for (const std::string_view language : {Localization::Current().code, std::string_view("en")})
        if (std::optional<std::string> text = ReadFile(Game::Content() / "web" / language / (name + ".md")))
            return std::move(*text);
    spdlog::error("There is no page {}", name);
    return {};
}

std::string FillInFolders(std::string text) {
    const Folders& folders = Folders::Get();
    text = ReplaceAll(std::move(text), "{folder}", EscapeMarkup(folders.device.parent_path().string()));
    return ReplaceAll(std::move(text), "{config}", EscapeMarkup(folders.config.string()));
}

// Removes `{server} ` or `{alone} ` from the start of the line. Returns false if the line must not be shown.
bool ApplyCondition(std::string& line) {
    const bool hasServer = CloudServer::Find() != nullptr;
    for (const auto& [mark, isShown] : {std::pair("{server} ", hasServer), std::pair("{alone} ", !hasServer)})
        if (line.starts_with(mark)) {
            line.erase(0, std::string_view(mark).size());
            return isShown;
        }
    return true;
}

}  // namespace

WebPage WebPage::Read(const std::string& name) {
    WebPage page;
    for (std::string& line : Split(FillInFolders(ReadPage(name)), '\n')) {
        if (!ApplyCondition(line)) continue;
        if (line.starts_with("# ")) {
            page.title = line.substr(2);
        } else if (line.starts_with("## ")) {
            page.sections.push_back({line.substr(3), ""});
        } else if (!line.empty()) {
            if (page.sections.empty()) page.sections.emplace_back();
            std::string& text = page.sections.back().text;
            text += (text.empty() ? "" : "\n") + line;
        }
    }
    return page;
}

void WebPageView::Show(const std::string& name) {
    const WebPage page = WebPage::Read(name);
    title->SetText(page.title);
    sections.Show(page.sections, [](WebPageSection& shown, const WebPage::Section& section) { shown.Show(section); });
}

void WebPageSection::Show(const WebPage::Section& section) {
    heading->SetActive(!section.heading.empty());
    heading->SetText(section.heading);
    text->SetText(section.text);
}

bool WebPageWindow::Show(const std::string& address, std::function<void()> onClosed) {
    const auto& pages = Config<WebPagesConfig>().pages;
    const auto page = pages.find(address.substr(0, address.find('?')));
    if (page == pages.end()) return false;
    const auto& openers = Links::Get().pages;
    if (const auto opener = openers.find(page->second); opener != openers.end())
        opener->second(std::move(onClosed));
    else
        WindowsManager::OpenWindow<WebPageWindow>(page->second, GetScreenPath(), std::move(onClosed));
    return true;
}

}  // namespace Quenvel
