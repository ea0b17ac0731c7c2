#pragma once

#include "chats/conversation/chat_price.h"
#include "chats/conversation/chat_reactions_container.h"
#include "story/phone/message_item_view.h"

namespace Quenvel {

// Words of the character.
class ChatHeroMessage : public Panel {
  public:
    void Show(std::string_view content, const ChatMessagePlace& place);
    void ShowDots();
    void HideDots();  // in place of them come the words, and then the reactions

  private:
    Element<MessageItemView> words{this, "words"};
    Element<Text> text{this, "text"};
    Element<ChatReactionsContainer> reactions{this, "reactions"};
    ChatMessagePlace message;
};

// Words of the player. The character may react to them.
class ChatPlayerMessage : public Panel {
  public:
    void Show(std::string_view content, const ChatMessagePlace& place);
    void React(const ChatMessagePlace& place);  // chosen and noted now, seen in a moment

  private:
    void ShowReaction(int index);
    Element<Text> text{this, "text"};
    Element<Pic> reaction{this, "reaction"};
};

// A photo of the character, blurred while it has a price.
class ChatPhotoMessage : public Panel {
  public:
    void Show(const std::string& characterName, const ChatMessagePlace& place);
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
    ChatMessagePlace message;
    Task<> loading;
    bool isThere = false;
};

}  // namespace Quenvel
