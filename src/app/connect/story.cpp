#include "app/connect/connect.h"
#include "core/events/events_manager.h"
#include "core/tester_rows.h"
#include "library/game_book.h"
#include "story/chapter/chapter_rewards.h"
#include "story/chapter/cheat_lua_command_runner.h"
#include "story/chapter/game_controller.h"
#include "story/chapter/new_art_announce_window.h"
#include "story/dialogue/dialog_system.h"
#include "story/effects/story_effects_director.h"
#include "story/phone/smartphone_message_history.h"
#include "story/phone/smartphone_window.h"
#include "story/stage/custom_stage.h"
#include "support/bug_report.h"
#include "testing/story_tools.h"

namespace Quenvel {

namespace {

void ConnectTools() {
    StoryTools& tools = StoryTools::Get();
    tools.script = [] {
        const GameController* const chapter = GameController::Find();
        std::string script;
        if (chapter)
            for (const ScriptBlock& block : chapter->Script().Blocks()) script += block.text + "\n\n";
        return script;
    };
    tools.runTo = CheatLuaCommandRunner::RunTo;
    tools.finishBook = [] {
        if (GameController* const chapter = GameController::Find()) chapter->FinishBook();
    };
    tools.nextLine = [] {
        if (SmartphoneWindow* const phone = WindowsManager::GetOpenWindow<SmartphoneWindow>()) return phone->OnTapped();
        if (const DialogSystem* const dialogs = DialogSystem::Find())
            dialogs->Root().ForEachInChildren<DialogCustomInput>([](DialogCustomInput& input) { input.Continue(); });
    };
    tools.burnTheCandle = [] {
        if (StoryEffectsDirector* const effects = StoryEffectsDirector::Find()) effects->LightCandle();
    };

    TesterRows& rows = TesterRows::Get();
    const auto isReading = [] { return CustomStage::Find() != nullptr; };
    const std::string& light = rows.AddChoice("COMMON", 5, "colorKey", NamesOf<AmbianceColorKey>(), "without_effects");
    rows.Add({.group = "COMMON",
              .order = 6,
              .name = "UpdateAmbianceColorByKey",
              .run =
                  [&light] {
                      AmbianceColorKey key{};
                      boost::describe::enum_from_string(light.c_str(), key);
                      CustomStage::Get().ApplyAmbianceColor(key);
                  },
              .isThere = isReading});
    rows.Add({.group = "OPEN WINDOW",
              .order = 22,
              .name = "OpenSmartphoneWindow",
              .run = [] { WindowsManager::OpenWindow<SmartphoneWindow>("test"); },
              .isThere = isReading});
}

}  // namespace

void ConnectStory() {
    ConnectTools();
    PopUpRegistry::Get().Add<RewardAfterChapterChecker>();
    PopUpRegistry::Get().Add<BonusRewardInBookChecker>();
    PopUpRegistry::Get().Add<NewArtAnnounceInBookChecker>();
    EventsManager::Get().Subscribe<ReadingRestartedEvent>(
        nullptr, [](const ReadingRestartedEvent& event) { SmartphoneMessageHistory::ClearBook(event.bookId); });
    BugReport::Screen& screen = BugReport::Screen::Get();
    screen.line = [] { return DialogSystem::Find() ? DialogSystem::Get().CurrentText() : ""; };
    screen.answers = [] {
        return DialogSystem::Find() ? DialogSystem::Get().ShownOptionTexts() : std::vector<std::string>();
    };
}

}  // namespace Quenvel
