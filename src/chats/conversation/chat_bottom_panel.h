#pragma once

#include <vector>

#include "chats/content/chat_script.h"
#include "chats/conversation/chat_price.h"
#include "engine/view/pic.h"
#include "story/dialogue/dialog_answer_button.h"
#include "ui/widgets/timer_text.h"

namespace Quenvel {

class ChatChoice : public DialogAnswerButton {
  public:
    Element<ChatPrice> price{this, "paid"};
};

// The lower part of a chat: the possible answers, the countdown while the character sleeps, or the end of the chat.
class ChatBottomPanel : public Panel {
  public:
    void SetPortraitAndName(const ChatData& character);
    void Offer(std::vector<ChatDialogChoiceNode> offered);
    void Sleep(DateTime wakes, int price);
    void ShowChatEndPanel() { ShowOnly(&*chatEndContainer); }
    void Clear();
    void ClickPlayerMessage() { Choose(0); }  // for testers: takes the first answer

    Signal<const ChatDialogChoiceNode&> Chosen;  // already paid for
    Signal<> WokenUp;

  private:
    void OnCreated() override;
    void ShowOnly(const Node* shown);
    void Choose(std::size_t index);
    void WakeUpForPrice();
    void WakeUp();

    Element<Node> choicesContainer{this, "choicesContainer"};
    Element<Node> waitingContainer{this, "waitingContainer"};
    Element<Node> chatEndContainer{this, "chatEndContainer"};
    Copies<ChatChoice> choices{this, "choice"};
    Element<Pic> portraitImage{this, "portraitImage"};
    Element<Text> characterName{this, "characterName"};
    Element<TimerText> waitingTimer{this, "waitingTimer"};
    Element<Button> wakeButton{this, "wakeButton"};
    Element<Button> wakeForFree{this, "wakeForFree"};
    Element<Text> wakePriceText{this, "price"};

    std::vector<ChatDialogChoiceNode> answers;
    int wakePrice = 0;
    bool isAsleep = false;
};

}  // namespace Quenvel
