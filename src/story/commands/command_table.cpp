#include "story/commands/command_listener.h"
#include "story/dialogue/dialog_system.h"

namespace Quenvel {

#define COMMAND(name) MakeCommand(#name, listener, &CommandListener::name)

static Task<> RunAfterAnswers(ScriptSequence sequence) {
    co_await DialogSystem::Get().UntilAnswered();
    co_await sequence();
}

std::vector<ScriptCommand> CommandListener::Commands(CommandListener* listener) {
    std::vector<ScriptCommand> commands{
        // Flow
        COMMAND(StartGame),
        COMMAND(Wait),
        COMMAND(StopWait),
        COMMAND(WaitClick),
        COMMAND(SaveProgress),
        COMMAND(EndDialog),
        COMMAND(SendAnalytics),
        COMMAND(ShowReferencePath),
        COMMAND(ShowLoverPath),
        COMMAND(GiveLovePoints),
        COMMAND(ChangePov),
        COMMAND(ShowSupportUs),
        COMMAND(Back),
        // Lines
        COMMAND(ShowDialog),
        COMMAND(ShowDialogTime),
        COMMAND(ShowMiddleDialog),
        COMMAND(ShowImportantDialog),
        COMMAND(ShowBlock),
        COMMAND(ChangeInfoText),
        COMMAND(HideAll),
        COMMAND(HideRemBadge),
        COMMAND(ShowVipAndRemBadge),
        // Phone
        COMMAND(StartChatDialog),
        COMMAND(SendPhoto),
        COMMAND(SendHeroPhoto),
        COMMAND(SendItemPhoto),
        COMMAND(ChangeChatBackground),
        // Scene and sound
        COMMAND(ShowBackground),
        COMMAND(ShowLuxuryOrPoor),
        COMMAND(ShowEffect),
        COMMAND(AddEffect),
        COMMAND(DeleteEffect),
        COMMAND(ShowHero),
        COMMAND(StartMusic),
        COMMAND(StopMusic),
        COMMAND(PlayMusicOnce),
        COMMAND(StartAmbient),
        COMMAND(StopAmbient),
        COMMAND(PlayVoiceover),
        COMMAND(Vibrate),
        COMMAND(ShowInterstialAd),
        COMMAND(ShowSpecialOffer),
        COMMAND(ShowSubscription),
        COMMAND(GiveReward),
        // Heroes and items
        COMMAND(ChangeHeroName),
        COMMAND(ShowHeroSelection),
        COMMAND(HeroBasicSelection),
        COMMAND(HeroClothSelection),
        COMMAND(HeroHairSelection),
        COMMAND(HeroLayerSelection),
        COMMAND(HeroClothBranch),
        COMMAND(ChangeHero),
        COMMAND(HeroHairChange),
        COMMAND(HeroClothChange),
        COMMAND(HeroBodyChange),
        COMMAND(HeroSetLastSelectedCloth),
        COMMAND(RollBackOldClothes),
        COMMAND(RollBackOldHair),
        COMMAND(HeroLayerChange),
        COMMAND(HeroAddLayer),
        COMMAND(HeroLayerRemove),
        COMMAND(HeroDeleteLayer),
        COMMAND(ShowItemSelection),
        COMMAND(ShowItemSelectionWithDesc),
    };
    // Commands that the script awaits begin when the answers of the last choice have left.
    for (ScriptCommand& command : commands)
        if (command.waits)
            command.call = [call = command.call](const ScriptArguments& arguments) -> ScriptSequence {
                return [sequence = call(arguments)] { return RunAfterAnswers(sequence); };
            };
    return commands;
}

}  // namespace Quenvel
