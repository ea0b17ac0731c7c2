#pragma once

#include <string_view>

#include "story/phone/interlocutor_view.h"
#include "story/phone/message_item_view.h"
#include "story/phone/smartphone_choices_panel.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

// The hero's phone with a conversation on it, from what was said before to the line that the story is at.
class SmartphoneWindow : public DefaultAnimatedWindow, public IOverlayWindow {
  public:
    SmartphoneWindow() : DefaultAnimatedWindow("TelephoneWindow") {}

    void Close() override;
    void ShowLine(const DialogLine& line);
    Signal<> LineRead;                                  // by a tap, when it is no choice
    void SwitchBackground(std::string_view wallpaper);  // "default" or "second"
    const std::string& CurrentText() const { return currentText; }
    bool IsReadersTurn() { return isWaiting || typing.IsPlaying() || choices->AwaitsAnswer(); }

    Element<SmartphoneChoicesPanel> choices{this, "choices"};

  private:
    void OnCreated() override;
    void OnBackKey() override;
    void OnTapped();
    void OnMessageArrived();
    void OnChoiceTaken();

    bool IsMine(const ChatMessage& message) const { return message.speakerId == chat.ownerId; }
    MessageItemView& AddView(const ChatMessage& message);
    void Forget(const ChatMessage& message);

    Element<Node> back{this, "back"};
    Element<InterlocutorView> interlocutor{this, "interlocutor"};
    Element<Node> call{this, "call"};
    Element<Node> diamondsBadge{this, "diamondsBadge"};
    Element<Node> second{this, "second"};
    Element<Scroll> scroll{this, "chat"};
    Element<Node> list{this, "messages"};
    Copies<MessageItemView> views{this, "message"};  // one for each message
    Element<Node> next{this, "next"};

    PhoneChat chat;
    std::vector<ChatMessage> messages;
    std::vector<ChatMessage> photosAhead;
    std::string currentText;
    std::vector<AnswerOption> answers;  // to the message that is being written
    TweenHandle typing;
    bool isWaiting = false;  // for a tap
};

}  // namespace Quenvel
