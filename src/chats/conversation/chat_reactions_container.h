#pragma once

#include <string>
#include <vector>

#include "engine/view/panel.h"
#include "userdata/sections/chats_data.h"

namespace Quenvel {

// A reference to a message of the player's history, by index: pointers become invalid when the history grows.
struct ChatMessageRef {
    std::string chatId;
    std::size_t index = 0;
    ChatMessageData& Get() const;
};

namespace ChatReactions {
// The history stores indexes of reactions, so new reactions must be added at the end.
std::string PictureOf(int index);           // empty if there is no such reaction
std::vector<int> ChooseSprites(int count);  // random and different
}  // namespace ChatReactions

// The reactions below a message: first the ones to choose from, then the chosen one.
class ChatReactionsContainer : public Panel {
  public:
    void Show(const ChatMessageRef& ref);

  private:
    void SetReactionAndHide(int index);

    Copies<Button> emojis{this, "emoji"};
    Element<Pic> emojiImage{this, "emojiImage"};
    ChatMessageRef message;
};

}  // namespace Quenvel
