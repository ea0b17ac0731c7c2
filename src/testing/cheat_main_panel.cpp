#include "testing/cheat_main_panel.h"

#include "analytics/screen_path.h"
#include "books/chapters/lua_node_visits.h"
#include "core/config/remote_config_provider.h"
#include "core/scenes/scenes_service.h"
#include "core/utils/useful_coroutines.h"
#include "core/version.h"
#include "economy/rewards/reward_service.h"
#include "engine/render/text_block.h"
#include "engine/text/strings.h"
#include "engine/view/clipboard.h"
#include "engine/view/stage.h"
#include "library/books_service.h"
#include "library/localized_pick.h"
#include "library/menu/menu_controller.h"
#include "platform/cloud_accounts.h"
#include "testing/auto_click_cheat.h"
#include "testing/json_editor.h"
#include "testing/story_tools.h"
#include "testing/tester_data.h"
#include "ui/loading/loading_window.h"
#include "ui/windows/windows_manager.h"
#include "userdata/cloud/cloud_platform_service.h"
#include "userdata/local_settings.h"
#include "userdata/sections/currency_data.h"
#include "userdata/sections/premium_data.h"
#include "userdata/sections/retention_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

GameBook* OpenBook() {
    const BooksService* const books = BooksService::Find();
    return books ? books->SelectedBook() : nullptr;
}

template <class... Arguments>
auto Call(const auto& tool, const Arguments&... arguments) {
    using Result = decltype(tool(arguments...));
    if (tool) return tool(arguments...);
    return Result();
}

// When the program was linked. `__DATE__` would be the day on which this file was last compiled.
std::string BuildTime() {
    const auto linked = std::chrono::file_clock::to_sys(std::filesystem::last_write_time("/proc/self/exe"));
    const std::chrono::duration<double> since1970 = linked.time_since_epoch();
    return DateTime(1970, 1, 1).PlusSeconds(since1970.count()).Format("yyyy-MM-dd HH:mmZ");
}

// Reloads the chapter at this position.
void ReopenAt(GameBook& book, const std::string& position) {
    book.Saves().SetCurrentProgress(position, false);
    ScenesService::Get().LoadGameScene();
}

}  // namespace

void CheatMainPanel::OnCreated() {
    userIdButton->Tapped.Connect(this, &CheatMainPanel::OnUserIdTapped);
    lastTap = FrameLoop::Get().Time();
    ConnectCurrencies();
    ConnectBook();
    ConnectOtherTools();
}

void CheatMainPanel::Refresh() {
    appVersion->SetText(std::string(applicationVersion));
    buildVersion->SetText(BuildTime());
    spdlog::warn("This build is from {}", buildVersion->GetText());
    bundleVersion->SetText(CloudPlatformService::ContentVersion());
    bundleInputField->SetText(LocalSettings::bundleVersion.Get());
    userID->SetText(CloudAccounts::Get().UserId());
    fastClickToggle->SetOn(LocalSettings::fastDialogsSkip.Get());
    jumpClickToggle->SetOn(LocalSettings::jumpChoiceToChoice.Get());
    jumpPayChoiceClickToggle->SetOn(LocalSettings::jumpPayChoiceToPayChoice.Get());
    advancedComponents->Setup({"Advanced"});
    advancedComponents->Root().SetActive(TesterData::isAdvanced.Get());

    if (const UserData* const data = UserData::Find()) {
        sessionCounter->SetText(std::to_string(data->retentionData.sessionCount));
        segmentationText->SetText(std::string(GetDescription(*data->currentSegment)));
        diamonds->SetText(fmt::format("Diamonds, now {}", *data->currencyData.diamondsAmount));
        tickets->SetText(fmt::format("Tickets, now {}", *data->currencyData.ticketsAmount));
        marketingToggle->SetOn(data->premiumData.isMarketing);
    }
    const GameBook* const book = OpenBook();
    bookOnlyItems->SetActive(book != nullptr);
    if (!book) return;
    bookOnlyItems->FindNode<Text>("title")->SetText(EscapeMarkup(GetLocalizedName(book->record)));
    chapterInputField->SetText("");
    chapterInputField->FindNode("hint")->SetText(
        fmt::format("{} of {}", book->ChapterProgress() + 1, book->ChapterCount()));
    dialogInputField->SetText(book->Saves().CurrentProgress());
}

void CheatMainPanel::OnUserIdTapped() {
    constexpr double maxPause = 0.3;  // seconds
    constexpr int tapsForAdvanced = 5;
    const std::string id = CloudAccounts::Get().UserId();
    CopyToClipboard(id);
    userID->SetText("Copied");
    Run(UsefulCoroutines::DoAfterDelay(1.5, [this, id] { userID->SetText(id); }));
    if (TesterData::isAdvanced.Get()) return;
    const double now = FrameLoop::Get().Time();
    quickTaps = now - std::exchange(lastTap, now) > maxPause ? 0 : quickTaps + 1;
    if (quickTaps < tapsForAdvanced) return;
    TesterData::isAdvanced.Set(true);
    Refresh();
}

// --- Currencies ------------------------------------------------------------------------------------------------------

void CheatMainPanel::ConnectCurrencies() {
    giveDiamonds->Tapped.Connect(this, [this] { Give(*diamondsInputField, false); });
    giveTickets->Tapped.Connect(this, [this] { Give(*ticketsInputField, true); });
    resetDiamonds->Tapped.Connect(this, [] { UserData::Get().currencyData.diamondsAmount.Set(0); });
    resetTickets->Tapped.Connect(this, [] { UserData::Get().currencyData.ticketsAmount.Set(0); });
    for (Button* const button : {&*giveDiamonds, &*giveTickets, &*resetDiamonds, &*resetTickets})
        button->Tapped.Connect(this, &CheatMainPanel::Refresh);
}

void CheatMainPanel::Give(const TextField& amount, bool areTickets) {
    RewardService* const rewards = RewardService::Find();
    const std::optional<int> count = ParseInt(amount.GetText());
    if (!rewards || !count) return;
    const Reward reward = areTickets ? RewardFactory::CreateTickets(*count) : RewardFactory::CreateDiamonds(*count);
    rewards->GrantRewards({reward}, {.analytics = {"cheats", GetScreenPath(), ""}, .checkOnOffer = true});
}

// --- The open book ---------------------------------------------------------------------------------------------------

void CheatMainPanel::ConnectBook() {
    goToChapter->Tapped.Connect(this, &CheatMainPanel::OpenChapter);
    goToDialog->Tapped.Connect(this, &CheatMainPanel::OpenDialog);
    goToLuaNumber->Tapped.Connect(this, &CheatMainPanel::OpenVariant);
    goToNextChapter->Tapped.Connect(this, [] { Call(StoryTools::Get().runTo, std::string()); });
    goToBookEnd->Tapped.Connect(this, [] { Call(StoryTools::Get().finishBook); });
    luaViewerButton->Tapped.Connect(this, [] {
        const std::string script = Call(StoryTools::Get().script);
        JsonEditor::Show("Script", script.empty() ? "No chapter is being read." : script);
    });
}

void CheatMainPanel::OpenChapter() {
    GameBook* const book = OpenBook();
    const int number = ParseInt(chapterInputField->GetText()).value_or(0);
    if (!book || number < 1 || number > book->ChapterCount()) return;
    book->ResetSavesToChapter(number - 1);
    MenuController::ReadBook(*book, "cheats");
}

void CheatMainPanel::OpenDialog() {
    GameBook* const book = OpenBook();
    std::string position(Trim(dialogInputField->GetText()));
    if (!book || position.empty()) return;
    if (ParseInt(position)) position = "showDialog" + position;
    if (!Call(StoryTools::Get().runTo, position)) return;
    book->Saves().currentBackgroundName.Set("");  // the position may be in another place
    ReopenAt(*book, position);
}

void CheatMainPanel::OpenVariant() {
    GameBook* const book = OpenBook();
    const std::optional<int> variant = ParseInt(luaNumberInputField->GetText());
    if (!book || !variant) return;
    book->Saves().SetUsedABTestLua(*variant, book->ChapterProgress() + 1);
    if (auto visits = RemoteConfigProvider::Get<LuaNodeVisits>(keys::BooksLua)) {
        visits->SetLuaNumber(*variant, book->Id(), book->ChapterProgress());
        RemoteConfigProvider::Get().Override(keys::BooksLua, ToJson(*visits));
    }
    ReopenAt(*book, book->Saves().CurrentProgress());
}

// --- Other tools -----------------------------------------------------------------------------------------------------

void CheatMainPanel::ConnectOtherTools() {
    fastClickToggle->Changed.Connect(this, [](bool isOn) { LocalSettings::fastDialogsSkip.Set(isOn); });
    jumpClickToggle->Changed.Connect(this, [](bool isOn) { LocalSettings::jumpChoiceToChoice.Set(isOn); });
    jumpPayChoiceClickToggle->Changed.Connect(this,
                                              [](bool isOn) { LocalSettings::jumpPayChoiceToPayChoice.Set(isOn); });
    marketingToggle->Changed.Connect(
        this, [](bool isOn) { TesterData::ApplyAndQuit([isOn] { TesterData::SetMarketing(isOn); }); });
    applyBundle->Tapped.Connect(this, [this] {
        const std::string version = bundleInputField->GetText();
        if (!version.empty()) TesterData::ApplyAndQuit([version] { LocalSettings::bundleVersion.Set(version); });
    });
    autoClickButton->Tapped.Connect(this, [this] {
        if (autoClick)
            autoClick->Root().SetActive(!autoClick->Root().IsActive());
        else
            autoClick = Open<AutoClickCheat>(Stage::Get().Root());
    });
    burnTheCandle->Tapped.Connect(this, [] { Call(StoryTools::Get().burnTheCandle); });
    showLoadingWindow->Tapped.Connect(
        this, [] { WindowsManager::OpenWindow<LoadingWindow>("cheats").ShowHomeButtonLater(); });
    throwException->Tapped.Connect(this, [] {
        const std::runtime_error error("A tester has triggered this crash");
        spdlog::error(error.what());
        throw error;
    });
}

}  // namespace Quenvel
