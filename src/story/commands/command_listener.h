#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/events/signal.h"
#include "engine/loop/task.h"
#include "story/chapter/game_controller.h"
#include "story/customization/customization_windows_opener.h"
#include "story/script/script_command.h"
#include "userdata/books/book_save_data.h"

namespace Quenvel {

// The commands that a chapter's script can call in the reading scene. The script awaits methods that return a task; the
// others act immediately. To add a command, write its method and add a row in command_table.cpp.
class CommandListener : public Owner {
  public:
    explicit CommandListener(GameController& controller);
    ~CommandListener();

    // `listener` may be nullptr if only the names and arguments of the commands are needed.
    static std::vector<ScriptCommand> Commands(CommandListener* listener);

    // Restores the scene as the player left it: music, ambience, background and lasting effects.
    void RestoreScene();

    // Whether the story waits for an ad. If the ad doesn't appear, the wait times out.
    bool IsAdShown() const { return isAdShown; }

    // --- Flow (flow_commands.cpp)
    void StartGame();
    Task<> Wait(bool wait);
    Task<> WaitClick();
    void SaveProgress(std::string block);
    void EndDialog(EndContentType content, std::string path);
    void SendAnalytics(std::string name, ScriptRecord parameters);
    Task<> ShowReferencePath(ScriptRecord options);
    void ShowLoverPath(ScriptRecord options);
    void GiveLovePoints(std::string hero, int points);
    Task<> ChangePov(std::string hero);
    void ShowSupportUs(ScriptClosure next);
    void Back() {}
    // Decides, once per chapter, from whose point of view it is told.
    void ShowAttention();

    // --- Lines (dialogue_commands.cpp)
    Task<> ShowDialog(std::string text, std::string speaker, std::string emotion, std::string position,
                      ScriptValue options);
    Task<> ShowDialogTime(std::string text, std::string speaker, std::string emotion, std::string position, int seconds,
                          ScriptRecord answers);
    Task<> ShowMiddleDialog(std::string text);
    Task<> ShowImportantDialog(std::string text);
    Task<> ShowBlock();
    void ChangeInfoText(std::string text);
    void HideAll();
    void HideRemBadge();
    void ShowVipAndRemBadge();
    Task<> StartChatDialog(std::string owner, std::string interlocutor, bool notice);
    Task<> SendPhoto(std::string hero);
    Task<> SendHeroPhoto(std::string hero, std::string background, std::string emotion);
    Task<> SendItemPhoto(std::string hero, std::string background, std::string item);
    void ChangeChatBackground(std::string background);

    // --- Scene and sound (scene_commands.cpp)
    Task<> ShowBackground(std::string name, ScriptValue still, std::string position = {});  // `position` is ignored
    Task<> ShowLuxuryOrPoor(std::string luxury, std::string poor);
    Task<> ShowEffect(std::string effect);
    void AddEffect(std::string effect);
    void DeleteEffect(std::string effect);
    Task<> ShowHero(std::string hero, std::string emotion);
    Task<> StartMusic(std::string clip);
    Task<> StopMusic();
    Task<> PlayMusicOnce(std::string clip);
    Task<> StartAmbient(std::string clip);
    Task<> StopAmbient();
    Task<> PlayVoiceover(std::string clip);
    void Vibrate();
    Task<> ShowInterstialAd();
    Task<> ShowSpecialOffer() { return ShowNothing(); }
    Task<> ShowSubscription() { return ShowNothing(); }
    Task<> GiveReward(std::string message, std::string diamonds);

    // --- Choices of looks, names and items (wardrobe_commands.cpp)
    // A book begins with the choice of its hero's look and name.
    Task<> CreateHero();
    Task<> ChangeHeroName(std::string hero);
    Task<> ShowHeroSelection(std::string hero, std::vector<int> hairs, std::vector<int> clothes, int background,
                             ScriptClosure free, ScriptClosure paid, bool whole);
    Task<> HeroBasicSelection(std::string hero, std::string clothes);
    Task<> HeroClothSelection(std::string hero, std::vector<std::string> clothes, ScriptClosure free,
                              ScriptClosure paid);
    Task<> HeroHairSelection(std::string hero, ScriptRecord offers);
    Task<> HeroLayerSelection(std::string hero, int layer, ScriptRecord offers);
    Task<> HeroClothBranch(std::string hero, ScriptRecord offers);
    Task<> ShowItemSelection(ScriptRecord items);
    Task<> ShowItemSelectionWithDesc(ScriptRecord items);

    // --- Looks that the story changes (hero_commands.cpp)
    void ChangeHero(std::string hero, std::optional<int> body, std::optional<int> hair, std::optional<int> clothes);
    void HeroHairChange(std::string hero, std::string hair);
    void HeroClothChange(std::string hero, std::string clothes);
    void HeroBodyChange(std::string hero, std::vector<std::string> bodies);
    void HeroSetLastSelectedCloth(std::string hero);
    void RollBackOldClothes(std::string hero);
    void RollBackOldHair(std::string hero);
    void HeroLayerChange(std::string hero, int layer, std::string item);
    void HeroAddLayer(std::string hero, std::string layers, std::string item);
    void HeroLayerRemove(std::string hero, int layer);
    void HeroDeleteLayer(std::string hero, std::string layer, std::string item);

  private:
    void StopWait() { isWaiting = false; }  // ends the current wait, if any

    // Calls `open` to open a window and waits until the window calls `done`, which may outlive the scene.
    using Done = std::function<void()>;
    enum class MayCover { Nothing, Wardrobe };  // a wardrobe may follow another one without a gap
    Task<> OpenAndWait(std::function<void(Done done)> open, MayCover covered = MayCover::Nothing);
    // Like `OpenAndWait`, but hides the rest of the dialogue while the window is open.
    Task<> HideAllAndOpen(std::function<void(Done done)> open, MayCover covered = MayCover::Nothing);
    Task<> OpenWardrobe(std::function<void(Done done)> open) {
        return HideAllAndOpen(std::move(open), MayCover::Wardrobe);
    }

    // Opens the wardrobe and waits until the player has dressed the hero; `start` tells the window what it offers. Then
    // continues with `paid` or `free`, or with the block of the chosen item.
    using StartSelection = std::function<void(ICustomizationWindow&, ICustomizationWindow::Finished)>;
    Task<> SelectLook(std::string hero, ScriptClosure free, ScriptClosure paid, StartSelection start);
    using OfferLooks = void (ICustomizationWindow::*)(std::vector<LookOffer>, ICustomizationWindow::BranchChosen);
    Task<> SelectBranch(std::string hero, std::vector<LookOffer> offers, OfferLooks offer);
    void ContinueAfterSelection(const ScriptClosure& next);
    void RenameHero(const std::string& hero, const std::string& name);
    Task<> SelectItem(std::vector<ItemOffer> items);
    bool SkipsFirstClothes();
    void ChangeLook(const std::string& hero, const char* command, const std::function<void(BookHeroState&)>& change);
    const ChapterHeroSavedData& SavedLook(const BookHeroState& hero) const;
    static Task<> ShowNothing() { co_return; }
    void PlayMusic(const std::string& clip);
    void PlayAmbient(const std::string& clip);

    GameController& controller;
    GameBook& book;
    BookSaveData& save;
    const bool hasSound;  // the book has music
    bool isWaiting = false;
    bool isAdShown = false;
    std::string povName;
    bool attentionShown = false;
};

}  // namespace Quenvel
