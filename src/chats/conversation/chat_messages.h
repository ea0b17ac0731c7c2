#pragma once

#include "chats/conversation/chat_price.h"
#include "chats/conversation/chat_reactions_container.h"
#include "story/phone/message_item_view.h"

namespace Quenvel {

// A text message from the character.
class ChatHeroMessage : public Panel {
  public:
    void Show(std::string_view content, const ChatMessageRef& ref);
    void ShowDots();
    void HideDots();  // shows the text and the reactions instead

  private:
    Element<MessageItemView> words{this, "words"};
    Element<Text> text{this, "text"};
    Element<ChatReactionsContainer> reactions{this, "reactions"};
    ChatMessageRef message;
};

// A text message from the player. The character may react to it.
class ChatPlayerMessage : public Panel {
  public:
    void Show(std::string_view content, const ChatMessageRef& ref);
    void React(const ChatMessageRef& ref);  // saves a random reaction now and shows it after a short delay

  private:
    void ShowReaction(int index);
    Element<Text> text{this, "text"};
    Element<Pic> reaction{this, "reaction"};
};

// A photo from the character, blurred until the player has paid for it.
class ChatPhotoMessage : public Panel {
  public:
    void Show(const std::string& characterName, const ChatMessageRef& ref);
    Signal<> Bought;

  private:
    void OnCreated() override;
    Task<> Load();
    void OnUnblurClick();
    void BuyPhoto();
    void Unblur();

    Element<Node> frame{this, "frame"};
    Element<Pic> photo{this, "photo"};
    Element<Node> blurContainer{this, "blurContainer"};
    Element<Button> button{this, "button"};
    Element<ChatPrice> price{this, "button"};
    Element<ChatReactionsContainer> reactions{this, "reactions"};

    std::string name;
    ChatMessageRef message;
    Task<> loading;
    bool isLoaded = false;
};

}  // namespace Quenvel
