#include "chats/menu/swiper_cards_holder.h"

#include <array>
#include <cmath>

#include "analytics/analytics_sender.h"
#include "analytics/events/choices.h"
#include "analytics/events/messages.h"
#include "analytics/screen_path.h"
#include "chats/content/chats_content_loader.h"
#include "engine/render/text_block.h"
#include "ui/localization/localization.h"

namespace Quenvel {

namespace {

constexpr std::array<const char*, 12> signs{"aries", "taurus",  "gemini",      "cancer",    "leo",      "virgo",
                                            "libra", "scorpio", "sagittarius", "capricorn", "aquarius", "pisces"};

// Horizontal distances, in units of the screen.
constexpr float decisionDistance = 250;
constexpr float fullFeedbackDistance = 300;
constexpr float offScreenDistance = 1100;
constexpr float maxTurn = 25;  // degrees
constexpr float nextCardScale = 0.9f;

}  // namespace

// --- One card --------------------------------------------------------------------------------------------------------

void ChatSwiperCard::OnCreated() {
    Root().Pressed.Connect(this, [this](const Touch&) {
        moving.Stop();
        start = Root().GetPose().offset;
    });
    Root().Dragged.Connect(this, &ChatSwiperCard::Follow);
    Root().Released.Connect(this, &ChatSwiperCard::LetGo);
}

void ChatSwiperCard::Init(const ChatData& character) {
    data = character;
    nameText->SetText(EscapeMarkup(data.FullName));
    descriptionText->SetText(EscapeMarkup(data.Description));
    for (int i = 0; Node* const star : ratingToggles->Nodes()) star->ShowState(i++ < data.Rating ? "on" : "off");
    if (data.Zodiac >= 0 && data.Zodiac < static_cast<int>(signs.size())) {
        const std::string sign = fmt::format("interface/zodiac_{}", signs.at(static_cast<std::size_t>(data.Zodiac)));
        zodiacIcon->SetPicture(sign);
        zodiacIcon->Apply("dark_src", json::value(sign + "_light"));
    }
    picture = ShowWhenLoaded(*avatar, ChatsContentLoader::GetCard(data.Id));
}

void ChatSwiperCard::Follow(const Touch& touch) {
    Pose& pose = Root().ChangePose();
    pose.offset = start + (touch.at - touch.start);
    ShowFeedback(pose.offset.x);
}

void ChatSwiperCard::ShowFeedback(float distance) {
    const float share = std::min(std::abs(distance) / fullFeedbackDistance, 1.f);
    Root().ChangePose().turn = std::copysign(maxTurn * share, distance);
    const auto show = [share](Node& icon, Node& highlight, bool isChosen) {
        const float shown = isChosen ? share : 0;
        icon.ChangePose().scale = {shown, shown};
        highlight.SetOpacity(shown / 2);
    };
    show(*likeIcon, *likeHighlight, distance > 0);
    show(*dislikeIcon, *dislikeHighlight, distance < 0);
    Moved.Raise(share);
}

void ChatSwiperCard::LetGo(const Touch& touch) {
    const float distance = Root().GetPose().offset.x;
    if (touch.isLost || std::abs(distance) < decisionDistance)
        SpringBack();
    else
        FlyOff(distance > 0);
}

void ChatSwiperCard::SpringBack() {
    constexpr float seconds = 0.2f;
    moving = Sequence(this)
                 .Append(Root(), {Property::OffsetX, {}, 0, seconds})
                 .Join(Root(), {Property::OffsetY, {}, 0, seconds})
                 .Join(Root(), {Property::Turn, {}, 0, seconds})
                 .Join(*likeIcon, {Property::Scale, {}, 0, seconds})
                 .Join(*dislikeIcon, {Property::Scale, {}, 0, seconds})
                 .Join(*likeHighlight, {Property::Opacity, {}, 0, seconds})
                 .Join(*dislikeHighlight, {Property::Opacity, {}, 0, seconds})
                 .Play([this] { Moved.Raise(0); });
}

void ChatSwiperCard::FlyOff(bool isLiked) {
    Root().SetInteractive(false);
    Moved.Raise(1);
    moving =
        Sequence(this)
            .Append(Root(), {Property::OffsetX, {}, isLiked ? offScreenDistance : -offScreenDistance, 0.15f, Ease::In})
            .Play([this, isLiked] { Swiped.Raise(isLiked); });
}

// --- The pile --------------------------------------------------------------------------------------------------------

void SwiperCardsHolder::StartSelection(std::vector<ChatData> characters) {
    remaining.assign(characters.begin(), characters.end());
    cards.Clear();
    ShowCards();
}

void SwiperCardsHolder::ShowCards() {
    while (cards.Count() < std::min<std::size_t>(remaining.size(), 2)) {
        ChatSwiperCard& card = cards.Add();
        card.Root().MoveTo(Root(), 0);  // below the current card
        card.Init(remaining[cards.Count() - 1]);
        card.Swiped.Connect(this, &SwiperCardsHolder::OnSwiped);
        card.Moved.Connect(this, [this](float share) {
            const float scale = nextCardScale + (1 - nextCardScale) * share;
            if (cards.Count() > 1) cards[1].Root().ChangePose().scale = {scale, scale};
        });
    }
    for (std::size_t i = 0; i < cards.Count(); ++i) {
        const float scale = i == 0 ? 1 : nextCardScale;
        cards[i].Root().ChangePose().scale = {scale, scale};
        cards[i].Root().SetInteractive(i == 0);
    }
}

void SwiperCardsHolder::ReportCard() const {
    if (CurrentCard())
        AnalyticsSender::SendEvent(
            events::MessageShown(CurrentCard()->Name, "ChatLICardScreen", GetScreenPath(), "chat_swipe"));
}

void SwiperCardsHolder::OnSwiped(bool isLiked) {
    const ChatData decided = remaining.front();
    remaining.pop_front();
    cards[0].Root().Destroy();
    ShowCards();
    Decided.Raise(decided, isLiked);
    AnalyticsSender::SendEvent(events::ChoicesSelected2({.type = "chat_swipe",
                                                         .payment = isLiked ? "like" : "pass",
                                                         .text = decided.Name,
                                                         .language = Localization::Current().code}));
}

}  // namespace Quenvel
