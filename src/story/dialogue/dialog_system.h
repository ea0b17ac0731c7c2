#pragma once

#include "engine/current.h"
#include "engine/view/panel.h"
#include "story/buttons/story_scene_input_controller.h"
#include "story/dialogue/custom_menu_dialog.h"
#include "story/dialogue/custom_say_dialog.h"
#include "story/dialogue/dialog_line.h"

namespace Quenvel {

// The entry point for the dialogue of the reading scene. It shows one line at a time: on the stage, by the narrator or
// on the phone. A task ends when the player has read its line. If the line is a choice, the chosen answer continues the
// story instead of the task.
class DialogSystem : public Panel, public Current<DialogSystem> {
  public:
    Task<> ShowLine(DialogLine line);
    Task<> ShowMiddleLine(std::string text);
    Task<> ShowNewMessage(std::string interlocutorId);  // ends when the notification is closed

    Task<> WaitForTap() { return input->WaitForTap(); }
    void OnPhoneTapped() { input->OnTap(); }

    // Whether the story waits for the player: for a tap, for an answer or at an open window.
    bool IsWaitingForPlayer();
    Task<> UntilAnswered();  // also waits until the answers have disappeared
    // Waits until no window is open except the hero's phone, so that the story never covers a window that waits for the
    // player.
    static Task<> UntilWindowsAreClosed();

    // Called when the chapter's script starts.
    void OnChapterStarted();

    bool HasCharacter(const std::string& heroId) const;
    void RemoveCharacter(const std::string& heroId);  // recreated when it next appears
    void HideCharacters();                            // and their text
    void HideText() { say->Hide(); }

    void CloseTelephone();
    void ChangeChatBackground(const std::string& background);

    // Shows the consequence of an earlier choice for the next few lines.
    void ShowRem(const std::string& text);
    void RefreshRemBadge(bool shown);

    void ShowPremiumButton() { floatingButtons->ShowPremiumButton(); }
    void HidePremiumButton() { floatingButtons->HidePremiumButton(); }

    // Shows or hides the player's diamonds, and the text that gives a reason to take a paid answer.
    void SetDiamondsBadgeVisible(bool showBadge, bool showMotivation);

    // Offers to support the authors, as a choice with two answers. `next` runs after either of them.
    void ShowSupportUs(ScriptClosure next) { Run(OfferSupport(std::move(next))); }

    // What the player sees, for bug reports.
    const std::string& CurrentText() const;
    std::vector<std::string> ShownOptionTexts() const;

  private:
    void OnCreated() override;
    void OnLineShown();
    void OnFreeChosenOverPaid();

    Task<> Speak(DialogLine line);
    Task<> ShowPhoneLine(DialogLine line);
    void MoveTo(DialogSide position);
    bool ShouldSkip(const DialogLine& line);
    void ShowOptions(const DialogLine& line);
    Task<> OfferSupport(ScriptClosure next);
    void GlideBox(const std::function<void()>& change);
    Task<> HideRemLater();
    void ReportLine(DialogLine line);
    static void Report(std::string_view text, std::string_view kind, bool isChoice = false, bool isPaid = false);

    Element<Node> textAndAnswers{this, "textAndAnswers"};
    mutable Element<CustomSayDialog> say{this, "say"};
    mutable Element<CustomMenuDialog> menu{this, "menu"};
    Element<DialogCustomInput> input{this, "tapArea"};
    Element<StorySceneInputController> floatingButtons{this, "floatingButtons"};
    Element<Node> remBadge{this, "remBadge"};
    Element<Node> motivationBadge{this, "motivationBadge"};
    Element<Node> diamondsBadge{this, "diamondsBadge"};

    DialogSide lastPosition = DialogSide::None;
    std::string remText;
    int remLinesLeft = 0;
    Task<> hidingRem;
};

}  // namespace Quenvel
