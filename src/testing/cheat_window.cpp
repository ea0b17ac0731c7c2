#include "testing/cheat_window.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/startup.h"
#include "core/game_config.h"
#include "engine/motion/motion.h"
#include "engine/render/text_block.h"
#include "engine/view/stage.h"
#include "library/books_service.h"
#include "testing/auto_click_cheat.h"
#include "ui/windows/windows_manager.h"
#include "userdata/local_settings.h"

namespace Quenvel {

namespace {

constexpr const char* quickGroup = "Now";
const std::vector<std::string> ownPages{"Cloud", "Device", "Ads"};

// The groups on the page "Options": all that aren't shown elsewhere.
std::vector<std::string> OptionGroups() {
    std::vector<std::string> names;
    for (const auto& [name, rows] : TesterRows::Get().Groups())
        if (std::ranges::find(ownPages, name) == ownPages.end() && name != quickGroup && name != "Advanced")
            names.push_back(name);
    return names;
}

}  // namespace

void CheatWindow::EnableTesterMode(TesterKind kind) {
    bool& isTester = LocalSettings::ThisRun().isTester;
    if (!Config<StartConfig>().ShowCheats || std::exchange(isTester, true)) return;
    constexpr std::string_view names[] = {"developer", "custom_name", "deeplink"};
    AnalyticsSender::SetUserProperty(properties::TesterType(names[static_cast<std::size_t>(kind)]));
    Open<CheatWindow>(Stage::Get().Root());
}

void CheatWindow::OnCreated() {
    openButton->Tapped.Connect(this, &CheatWindow::Toggle);
    closeButton->Tapped.Connect(this, &CheatWindow::Toggle);
    openDebugger->Tapped.Connect(this, [this] { OpenPage("Options"); });
    Root().FindNode<Button>("autoClickButton")->Tapped.Connect(this, &CheatWindow::Toggle);
    for (const char* const name : {"Main", "Options", "Cloud", "Device", "Ads", "Configuration"})
        Root().FindNode<Quenvel::Toggle>(name)->Tapped.Connect(this, [this, name] { OpenPage(name); });
    container->SetActive(false);
    // The tools close when a window opens, so that the tester can see it.
    WindowsManager::Get().WindowOpened.Connect(this, [this](DefaultWindow&) {
        if (container->IsActive()) Toggle();
    });
    AnalyticsSender::SendEvent(events::ConfigValue("tester_tools", "shown"));
    Logger::SetLogsEnabled(true);
    LocalSettings::showOnlyErrorLogs.Set(false);
}

void CheatWindow::Toggle() {
    const bool isOpen = !container->IsActive();
    container->SetActive(isOpen);
    atTheEdge->SetActive(!isOpen);
    // The auto-clicker would cover the tools and press their buttons.
    Stage::Get().Root().ForEachInChildren<AutoClickCheat>([isOpen](AutoClickCheat& clicker) {
        clicker.SetEnabled(!isOpen);
        clicker.Root().SetVisible(!isOpen);
    });
    Motion* const turn = openButton->Find<Motion>();
    if (turn) isOpen ? turn->Play() : turn->PlayReverse();
    if (isOpen) OpenPage(shownPage);
}

void CheatWindow::OpenPage(std::string name) {
    if (!container->IsActive()) {
        shownPage = name;
        return Toggle();
    }
    if (std::exchange(shownPage, name) != name) windows->SetOffset(0);
    Root().FindNode<Quenvel::Toggle>(name)->SetOn(true);
    const bool isMain = name == "Main", isConfiguration = name == "Configuration";
    mainPanel->Root().SetActive(isMain);
    configsSetupPanel->Root().SetActive(isConfiguration);
    page->Root().SetActive(!isMain && !isConfiguration);
    if (isMain)
        mainPanel->Refresh();
    else if (isConfiguration)
        configsSetupPanel->Refresh();
    else
        page->Setup(name == "Options" ? OptionGroups() : std::vector{name});
}

void CheatWindow::OnUpdate(double) {
    ShowProgress();
    ShowQuickButtons();
}

// Shows the position in the open book at the top edge.
void CheatWindow::ShowProgress() {
    const BooksService* const books = BooksService::Find();
    const GameBook* const book = books ? books->SelectedBook() : nullptr;
    std::string text;
    if (book && book->CurrentChapter())
        text =
            fmt::format("{}  {}  {}", book->Id(), book->CurrentChapter()->Index() + 1, book->Saves().CurrentProgress());
    if (std::exchange(shownProgress, text) == text) return;
    progressLabel->SetText(EscapeMarkup(text));
    progress->SetActive(!text.empty());
}

// Shows a button at the top edge for each action that is currently possible.
void CheatWindow::ShowQuickButtons() {
    const auto& groups = TesterRows::Get().Groups();
    const auto rows = groups.find(quickGroup);
    if (rows == groups.end()) return;
    std::vector<const TesterRow*> available;
    std::vector<std::string> names;
    for (const TesterRow& row : rows->second)
        if (!row.isThere || row.isThere()) {
            available.push_back(&row);
            names.push_back(row.name);
        }
    if (std::exchange(shownQuick, names) == names) return;
    quickButtons.Show(available, [this](Button& button, const TesterRow* row) {
        button.SetText(EscapeMarkup(row->name));
        button.Tapped.DisconnectAll();
        button.Tapped.Connect(this, row->run);
    });
}

}  // namespace Quenvel
