#pragma once

#include <string_view>

#include "story/phone/interlocutor_view.h"
#include "story/phone/message_item_view.h"
#include "story/phone/smartphone_choices_panel.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

// The hero's phone with a chat: the earlier messages and the current line of the story.
class SmartphoneWindow : public DefaultAnimatedWindow, public IOverlayWindow {
  public:
    SmartphoneWindow() : DefaultAnimatedWindow("TelephoneWindow") {}

    void Close() override;
    void ShowLine(const DialogLine& line);
    Signal<> LineRead;                                  // raised when a tap continues the story; not for choices
    void SwitchBackground(std::string_view wallpaper);  // "default" or "second"
    const std::string& CurrentText() const { return currentText; }
    void OnTapped();  // completes the message that is being typed, or continues the story
    bool IsWaitingForPlayer() { return isWaiting || typing.IsPlaying() || choices->AwaitsAnswer(); }

    Element<SmartphoneChoicesPanel> choices{this, "choices"};

  private:
    void OnCreated() override;
    void OnBackKey() override;
    void OnMessageArrived();
    void OnAnswerChosen();

    bool IsMine(const ChatMessage& message) const { return message.speakerId == chat.ownerId; }
    MessageItemView& AddView(const ChatMessage& message);
    void RemoveLeftOver(ChatMessage message);

    Element<Node> back{this, "back"};
    Element<InterlocutorView> interlocutor{this, "interlocutor"};
    Element<Node> call{this, "call"};
    Element<Node> diamondsBadge{this, "diamondsBadge"};
    Element<Node> secondWallpaper{this, "second"};
    Element<Scroll> scroll{this, "chat"};
    Element<Node> messageList{this, "messages"};
    Copies<MessageItemView> views{this, "message"};  // one for each message
    Element<Node> next{this, "next"};

    PhoneChat chat;
    std::vector<ChatMessage> messages;
    std::string currentText;
    std::vector<AnswerOption> answers;  // to the message that is being typed
    TweenHandle typing;
    bool isWaiting = false;  // for a tap
};

}  // namespace Quenvel
