#pragma once

#include "engine/scene/one_in_scene.h"
#include "engine/view/panel.h"
#include "story/buttons/story_scene_input_controller.h"
#include "story/dialogue/custom_menu_dialog.h"
#include "story/dialogue/custom_say_dialog.h"
#include "story/dialogue/dialog_line.h"

namespace Quenvel {

// The front of the reading scene's dialogue: it takes one line at a time and brings it to the stage, the narrator or
// the phone. A task ends when the reader is done with its line, except for a choice: the answer goes on with the story.
class DialogSystem : public Panel, public OneInScene<DialogSystem> {
  public:
    Task<> ShowLine(DialogLine line);
    Task<> ShowMiddleLine(std::string text);
    Task<> ShowNewMessage(std::string interlocutorId);  // until the notice is closed

    Task<> WaitForTap() { return input->WaitForTap(); }
    void OnPhoneTapped() { input->OnTap(); }

    // A tap, an answer or a window leads on.
    bool IsReadersTurn();
    Task<> UntilAnswered();  // and until the answers have left their place
    // The story opens no window in front of one that the reader has still to answer.
    static Task<> UntilNothingIsInFront();

    // The chapter's script begins.
    void OnChapterStarted();

    bool HasCharacter(const std::string& heroId) const;
    void RemoveCharacter(const std::string& heroId);  // it is drawn anew when it next appears
    void HideCharacters(bool withoutAnimation);
    void HideWords() { say->Hide(); }

    void CloseTelephone();
    void ChangeChatBackground(const std::string& background);

    // What the hero's earlier choice has led to, for some lines at the dialogue.
    void ShowRem(const std::string& text);
    void RefreshRemBadge(bool shown);

    void ShowPremiumButton() { floatingButtons->ShowPremiumButton(); }
    void HidePremiumButton() { floatingButtons->HidePremiumButton(); }

    // The diamonds and what speaks for a paid answer, while there is something to pay.
    void SetDiamondsBadgeVisible(bool showBadge, bool showMotivation);

    // The offer to support the makers, among the answers. `taken` runs when the moment is over.
    void ShowSupportUs(ScriptClosure taken) { Run(OfferSupport(std::move(taken))); }

    // What the reader has before the eyes, for reports of faults; none while no answer is being taken.
    const std::string& CurrentText() const;
    std::vector<std::string> ShownOptionTexts() const;
    const AnswerOption* ChosenOption() const;

  private:
    void OnCreated() override;
    void OnLineShown();
    void OnFreeChosenOverPaid();

    Task<> Speak(DialogLine line);
    Task<> ShowPhoneLine(DialogLine line);
    void MoveTo(DialogSide position);
    bool IsJumpedOver(const DialogLine& line);
    void ShowOptions(const DialogLine& line);
    Task<> OfferSupport(ScriptClosure taken);
    void GlideBox(const std::function<void()>& change);
    Task<> HideRemLater();
    void ReportLine(DialogLine line);
    static void Report(std::string_view text, std::string_view kind, bool isChoice = false, bool isPaid = false);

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
};

}  // namespace Quenvel
