#pragma once

#include "chats/menu/chats_menu.h"
#include "chats/menu/swiper_cards_holder.h"

namespace Quenvel {

struct ChatSwiperWindowData {
    std::vector<ChatData> Heroes;
    bool ShowTutorial = false;
};

// New characters to chat with, on cards to swipe.
class ChatSwiperWindow : public ChatsPage, public IParametrizedWindow<ChatSwiperWindowData> {
  public:
    ChatSwiperWindow() : ChatsPage("SwiperCard") {}
    void HandleParameters() override;

  private:
    void OnCreated() override;
    void OnStarted() override { cardHolder->ReportCard(); }
    void PlayHints();
    void OnDecided(const ChatData& character, bool isLiked);

    Element<SwiperCardsHolder> cardHolder{this, "cardHolder"};
    Element<Button> tutorial{this, "tutorial"};
    Element<Button> tutorialCloseButton{this, "tutorialCloseButton"};
    Element<Node> passCanvasGroup{this, "passCanvasGroup"};
    Element<Node> likeCanvasGroup{this, "likeCanvasGroup"};
    Element<Node> passTransform{this, "passTransform"};
    Element<Node> likeTransform{this, "likeTransform"};
};

// "It's a match!" The parameter is the character who likes the player back.
class ChatSwiperMatchWindow : public DefaultAnimatedWindow, public IParametrizedWindow<ChatData> {
  public:
    ChatSwiperMatchWindow() { openWithoutAnimation = true; }
    void HandleParameters() override;

  private:
    void OnCreated() override;
    Element<Pic> avatar{this, "avatar"};
    Element<Text> descriptionText{this, "descriptionText"};
    Element<Button> startChatButton{this, "startChatButton"};
};

// Shown after the last card. Offers to show the passed characters again.
class ChatSwiperRewindWindow : public ChatsPage {
  public:
    ChatSwiperRewindWindow() : ChatsPage("ChatEndOfCardsScreen") {}

  private:
    void OnCreated() override;
    void OnStarted() override;
    Element<Text> descriptionText{this, "descriptionText"};
    Element<Button> rewindButton{this, "rewindButton"};
    Element<Button> onGoToLibraryButton{this, "onGoToLibraryButton"};
};

}  // namespace Quenvel
