#pragma once

#include <optional>
#include <string>

#include "chats/conversation/chat_bottom_panel.h"
#include "chats/conversation/chat_messages.h"
#include "chats/conversation/chat_runner.h"
#include "ui/windows/default_window.h"

namespace Quenvel {

// The header of the chat: the character, their status, and the progress in the chapter.
class ChatWindowTopPanel : public Panel {
  public:
    void SetPortraitAndName(const ChatData& character);
    void SetStatusText(bool isOnline);
    void SetProgress(float progress) { conversationProgress->SetFilled(progress); }

    Element<Button> arrowBack{this, "arrowBack"};

  private:
    void OnCreated() override;
    Element<Pic> portraitImage{this, "portraitImage"};
    Element<Text> characterName{this, "characterName"};
    Element<Node> status{this, "status"};
    Element<Text> statusText{this, "statusText"};
    Element<ProgressBar> conversationProgress{this, "conversationProgress"};
    Element<Node> diamondsBadge{this, "diamondsBadge"};
};

// A hint that disappears after a few seconds.
class ChatTip : public Panel {
  public:
    void Show(std::string_view tips);

  private:
    Element<Node> icon{this, "icon"};
    Element<Text> text{this, "text"};
    TweenHandle showing;
};

// The window of a chat. The parameter is the ID of the character, whose scripts must be loaded already; see
// ChatsMenu::OpenChat.
class ChatWindow : public DefaultWindow, public IParametrizedWindow<std::string> {
  public:
    void HandleParameters() override;

    // For testers.
    void CheatSetMessageId(int id);
    void CheatSetChapterId(int chapter);

  private:
    void OnCreated() override;
    void OnBackKey() override;
    void Reload();
    void RestoreMessages();

    // Steps of the conversation. They run in the task `conversation`; a new step cancels the previous one.
    Task<> ShowNext(bool withDots);
    Task<> ShowHeroMessage(ChatStep step, bool withDots);
    Task<> ShowPlayerMessage(ChatDialogChoiceNode answer, std::size_t index);
    void OfferAnswers(const ChatStep& step);

    ChatHeroMessage& AddHeroMessage(std::string_view content, std::size_t index);
    ChatPhotoMessage& AddPhoto(std::size_t index);
    void CheckStartingHearts();
    void SendDialogueShownEvent(const ChatStep& step);
    void Glide(const std::function<void()>& change);
    ChatMessageRef RefTo(std::size_t index) const { return {parameters, index}; }

    Element<ChatWindowTopPanel> topPanel{this, "topPanel"};
    Element<ChatBottomPanel> bottomPanel{this, "bottomPanel"};
    Element<Scroll> chatContainer{this, "chatContainer"};
    Element<Node> chatContent{this, "chatContent"};
    Copies<ChatHeroMessage> heroMessages{this, "heroMessage"};
    Copies<ChatPlayerMessage> playerMessages{this, "playerMessage"};
    Copies<ChatPhotoMessage> photoMessages{this, "photoMessage"};
    Element<ChatTip> chatTip{this, "chatTip"};

    const ChatScripts* scripts = nullptr;
    std::optional<ChatRunner> chatRunner;
    Task<> conversation;
};

}  // namespace Quenvel
