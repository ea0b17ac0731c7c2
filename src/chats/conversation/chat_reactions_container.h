#pragma once

#include <string>
#include <vector>

#include "engine/view/panel.h"
#include "userdata/sections/chats_data.h"

namespace Quenvel {

// A message of the player's history. It is found anew each time: the history moves when it grows.
struct ChatMessagePlace {
    std::string chatId;
    std::size_t index = 0;
    ChatMessageData& Get() const;
};

namespace ChatReactions {
// Their pictures. The history keeps places in this row: new ones go to its end.
std::string PictureOf(int index);  // empty for one that nobody knows
std::vector<int> ChooseSprites(int count);
}  // namespace ChatReactions

// The reactions below a message: to choose from, then the chosen one.
class ChatReactionsContainer : public Panel {
  public:
    void Show(const ChatMessagePlace& of);

  private:
    void SetReactionAndHide(int index);

    Copies<Button> emojis{this, "emoji"};
    Element<Pic> emojiImage{this, "emojiImage"};
    ChatMessagePlace message;
};

}  // namespace Quenvel
