#pragma once

#include "engine/motion/tween.h"
#include "engine/view/panel.h"
#include "story/phone/smartphone_message_history.h"
#include "story/stage/hero_item_container.h"

namespace Quenvel {

// One message of a chat: a text, which may still be being typed, or a photo. Drawn by the layout function `Bubble`.
class MessageItemView : public Panel {
  public:
    void Fill(const ChatMessage& message, bool isMine);
    void ShowPortrait();  // for group chats
    void SetTyping(bool isTyping);

  private:
    void ShowPhoto(const PhotoMessageData& sent);

    Element<Node> portrait{this, "portrait"};
    Element<HeroItemContainer> face{this, "face"};
    Element<Node> bubble{this, "bubble"};
    Element<Text> nickname{this, "nickname"};
    Element<Text> text{this, "text"};
    Element<Node> dots[3]{{this, "dot1"}, {this, "dot2"}, {this, "dot3"}};
    Element<Node> typing{this, "typing"};
    Element<Node> photo{this, "photo"};
    Element<Pic> place{this, "place"};
    Element<HeroItemContainer> hero{this, "hero"};
    Element<Pic> item{this, "item"};

    std::string speakerId;
    TweenHandle pulse;
};

}  // namespace Quenvel
