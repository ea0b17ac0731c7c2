#include "story/chapter/cheat_lua_command_runner.h"

#include "library/game_book.h"
#include "story/chapter/game_controller.h"
#include "story/commands/command_listener.h"

namespace Quenvel {

namespace {

// Ignores calls with missing arguments.
void Apply(CommandListener& commands, const ScriptCall& call) {
    const std::vector<std::string>& texts = call.texts;
    const std::string& name = call.command;
    const auto has = [&](std::size_t textCount, std::size_t numberCount = 0) {
        return texts.size() >= textCount && call.numbers.size() >= numberCount;
    };
    // Without an argument, these two apply to the main hero.
    if (name == "RollBackOldClothes") return commands.RollBackOldClothes(std::string(call.FirstText()));
    if (name == "RollBackOldHair") return commands.RollBackOldHair(std::string(call.FirstText()));
    if (name == "HeroLayerRemove" && has(1, 1)) return commands.HeroLayerRemove(texts[0], call.numbers[0]);
    if (name == "HeroLayerChange" && has(2, 1)) return commands.HeroLayerChange(texts[0], call.numbers[0], texts[1]);
    if (name == "HeroAddLayer" && has(3)) return commands.HeroAddLayer(texts[0], texts[1], texts[2]);
    if (name == "HeroDeleteLayer" && has(3)) return commands.HeroDeleteLayer(texts[0], "", texts[2]);
    // Choices take their first item.
    if (!has(2)) return;
    for (const char* const clothes : {"HeroBasicSelection", "HeroClothSelection", "HeroClothBranch", "HeroClothChange"})
        if (name == clothes) return commands.HeroClothChange(texts[0], texts[1]);
    for (const char* const hair : {"HeroHairSelection", "HeroHairChange"})
        if (name == hair) return commands.HeroHairChange(texts[0], texts[1]);
}

}  // namespace

bool CheatLuaCommandRunner::RunTo(std::string_view target) {
    GameController* const controller = GameController::Find();
    if (!controller || controller->Script().Blocks().empty()) return false;
    BookSaveData& save = controller->Book().Saves();
    const std::string position = save.CurrentProgress();
    CommandListener commands(*controller);
    bool isInside = false;
    bool isFound = false;
    for (const ScriptBlock& block : controller->Script().Blocks()) {
        isFound = isFound || block.name == target;
        if (isInside && isFound) break;  // the story itself runs the target block
        isInside = isInside || block.name == position;
        if (isInside)
            for (const ScriptCall& call : block.calls) Apply(commands, call);
        if (isFound && isInside) break;  // the target isn't ahead of the player
    }
    save.SaveHeroesAtChapterStart();
    OneTimeChanges::ForgetLooks(save, target);
    if (!isFound) controller->FinishChapter(EndContentType::None, "");
    return isFound;
}

}  // namespace Quenvel
