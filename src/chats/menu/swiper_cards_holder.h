#pragma once

#include <deque>
#include <functional>
#include <vector>

#include "engine/motion/tween.h"
#include "engine/view/panel.h"
#include "engine/view/pic.h"
#include "userdata/sections/chats_data.h"

namespace Quenvel {

// A character on a card that follows the finger. Released far enough to the right, the character is liked; to the left,
// passed. Otherwise the card springs back.
class ChatSwiperCard : public Panel {
  public:
    void Init(const ChatData& character);

    Signal<float> Moved;  // distance to the side, 0 to 1
    Signal<bool> Swiped;  // true: liked, false: passed

  private:
    void OnCreated() override;
    void Follow(const Touch& touch);
    void LetGo(const Touch& touch);
    void SpringBack();
    void FlyOff(bool isLiked);
    void ShowFeedback(float distance);

    Element<Pic> avatar{this, "avatar"};
    Element<Text> nameText{this, "nameText"};
    Element<Text> descriptionText{this, "descriptionText"};
    Element<Node> ratingToggles{this, "ratingToggles"};
    Element<Pic> zodiacIcon{this, "zodiacIcon"};
    Element<Node> likeIcon{this, "likeIcon"};
    Element<Node> dislikeIcon{this, "dislikeIcon"};
    Element<Node> likeHighlight{this, "likeHighlight"};
    Element<Node> dislikeHighlight{this, "dislikeHighlight"};

    ChatData data;
    Task<> picture;
    TweenHandle moving;
    Vec start;
};

// The pile of cards. Only the top card and the one below it exist at a time.
class SwiperCardsHolder : public Panel {
  public:
    void StartSelection(std::vector<ChatData> characters);
    Signal<const ChatData&, bool> Decided;  // true: liked, false: passed. The next card is already on top.
    // Returns nullptr after the last card.
    const ChatData* CurrentCard() const { return remaining.empty() ? nullptr : &remaining.front(); }
    void ReportCard() const;  // reports the current card to analytics

  private:
    void ShowCards();
    void OnSwiped(bool isLiked);

    Copies<ChatSwiperCard> cards{this, "card"};  // the first one is on top
    std::deque<ChatData> remaining;
};

}  // namespace Quenvel
