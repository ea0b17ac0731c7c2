#pragma once

#include "chats/menu/chat_previews.h"
#include "chats/menu/chats_menu.h"
#include "engine/view/pic.h"

namespace Quenvel {

class ChatWithHeroPreview : public Panel {
  public:
    void Init(const ChatPreviewData& data, std::function<void()> onClick);

  private:
    Element<Pic> avatar{this, "avatar"};
    Element<Text> nameText{this, "nameText"};
    Element<Text> messageText{this, "messageText"};
    Element<Node> onlineIcon{this, "onlineIcon"};
};

struct ChatsListWindowData {
    std::vector<ChatPreviewData> chats;
};

// The list of the player's chats.
class ChatsListWindow : public ChatsPage, public IParametrizedWindow<ChatsListWindowData> {
  public:
    void HandleParameters() override;

  private:
    Copies<ChatWithHeroPreview> lines{this, "chatWithHeroPreview"};
    Element<Node> morePeople{this, "morePeople"};
};

}  // namespace Quenvel
