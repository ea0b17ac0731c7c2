#pragma once

#include <deque>
#include <functional>
#include <vector>

#include "engine/motion/tween.h"
#include "engine/view/panel.h"
#include "engine/view/pic.h"
#include "userdata/sections/chats_data.h"

namespace Quenvel {

// A person on a card that follows the finger. Far enough to the right it is liked, to the left passed; else it springs
// back.
class ChatSwiperCard : public Panel {
  public:
    void Init(const ChatData& character);

    Signal<float> Moved;  // how far to the side, 0 to 1
    Signal<bool> Swiped;  // liked, or passed

  private:
    void OnCreated() override;
    void Follow(const Touch& touch);
    void LetGo(const Touch& touch);
    void SpringBack();
    void FlyOff(bool isLiked);
    void ShowFeedback(float way);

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

// The pile: the card on top and the one below it, which takes its place.
class SwiperCardsHolder : public Panel {
  public:
    void StartSelection(std::vector<ChatData> characters);
    Signal<const ChatData&, bool> Decided;  // liked, or passed; the next card is on top then
    // None: the pile is at its end.
    const ChatData* CurrentCard() const { return left.empty() ? nullptr : &left.front(); }
    void ReportCard() const;  // that it is seen

  private:
    void ShowCards();
    void OnSwiped(bool isLiked);

    Copies<ChatSwiperCard> cards{this, "card"};  // the last one lies on top
    std::deque<ChatData> left;
};

}  // namespace Quenvel
