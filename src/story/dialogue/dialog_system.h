#pragma once

#include "engine/scene/one_in_scene.h"
#include "engine/view/panel.h"
#include "story/dialogue/dialog_line.h"

namespace Quenvel {

// The front of the reading scene's dialogue: it takes one line at a time and brings it to the stage, the narrator or
// the phone. A task ends when the reader is done with its line, except for a choice: the answer goes on with the story.
class DialogSystem : public Panel, public OneInScene<DialogSystem> {
  public:
    Task<> ShowLine(DialogLine line);
    Task<> ShowMiddleLine(std::string text);
    Task<> ShowNewMessage(std::string interlocutorId);  // until the notice is closed

    Task<> WaitForTap();

    // The chapter's script begins: floating buttons and daily gifts.
    void OnChapterStarted();

    bool HasCharacter(const std::string& heroId) const;
    void RemoveCharacter(const std::string& heroId);  // it is drawn anew when it next appears
    void HideCharacters(bool withoutAnimation);

    // Whose phone it is and who writes, for the phone lines that follow.
    void SetChat(std::string ownerId, std::string interlocutorId);
    void CloseTelephone();
    void ChangeChatBackground(const std::string& background);

    // What the hero's earlier choice has led to, for some lines at the dialogue.
    void ShowRem(const std::string& text);
    void RefreshRemBadge(bool shown);

    void ShowPremiumButton();
    void HidePremiumButton();

    // The diamonds and what speaks for a paid answer, while there is something to pay.
    void SetDiamondsBadgeVisible(bool showBadge, bool showMotivation);

    // The offer to support the makers, among the answers. `taken` runs when the moment is over.
    void ShowSupportUs(ScriptClosure taken);
};

}  // namespace Quenvel
