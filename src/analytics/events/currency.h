#pragma once

#include "analytics/event.h"
#include "analytics/user_property.h"
#include "engine/text/strings.h"

// Diamonds, tickets and what they buy.
namespace Quenvel {

// The book that an event is about, and the player's position in it.
struct BookAnalyticsInfo {
    std::string bookId;  // empty: no book, and none of the parameters is sent
    int chapterNumber = 1;
    int progress = -1;
    std::string chapterLabel;
};

namespace events {

struct Spending {
    int amount = 0;
    std::string_view currency, itemType, itemId;
    std::string_view place;
    int balanceAfter = 0;
    std::string_view kind, extra;
    BookAnalyticsInfo book;
};
// Sent whenever the player spends something: events::BalanceSpent2({.amount = 20, .currency = "diamond", …}).
// `currency` has the same names as `ClaimedReward::type`.
AnalyticsEvent BalanceSpent2(const Spending& spending);

inline AnalyticsEvent DiamondsReceived(int diamonds, std::string_view place) {
    return {"diamonds_received", Reach::Product, {{"amount", diamonds}, ScreenPath(place)}};
}
// For tickets, the place is sent as one text, not as a screen path.
inline AnalyticsEvent TicketsReceived(int tickets, std::string_view place) {
    return {"tickets_received", Reach::Product, {{"place", place}, {"amount", tickets}}};
}
inline AnalyticsEvent SpentTicketsOnChapter(int tickets, std::string_view place) {
    return {"spent_tickets_on_chapter", Reach::Product, {{"amount", tickets}, {"place", place}}};
}

struct ClaimedReward {
    int amount = 0;
    std::string_view type;
    int balanceAfter = 0;
    std::string_view source, detail;
    bool isFree = false;
    std::string_view place;
};
AnalyticsEvent RewardClaimed2(const ClaimedReward& reward);
// The same for cloud analytics only: points that can't be spent.
AnalyticsEvent OfferRewardClaimed2(const ClaimedReward& reward);

}  // namespace events

namespace properties {

inline UserProperty DiamondsNow(int balance) { return {"diamonds_now", UserProperty::Set, balance}; }
inline UserProperty DiamondsBalance(int added) { return {"diamonds_added", UserProperty::Add, added}; }
inline UserProperty DiamondsRewarded(int given) { return {"diamonds_rewarded", UserProperty::Add, given}; }
inline UserProperty DiamondsSpent(int spent) { return {"diamonds_spent", UserProperty::Add, spent}; }
inline UserProperty TicketsNow(int balance) { return {"tickets_now", UserProperty::Set, balance}; }
inline UserProperty CurrencyBalance(int added) { return {"tickets_added", UserProperty::Add, added}; }
inline UserProperty TicketsPurchased(int given) { return {"tickets_purchased", UserProperty::Add, given}; }
inline UserProperty TicketsSpent(int spent) { return {"tickets_spent", UserProperty::Add, spent}; }
// The points for one of the four emotions in stories, such as "hot_points".
inline UserProperty EmotionPoints(std::string_view emotion, int points) {
    return {ToLower(emotion) + "_points", UserProperty::Set, points};
}
inline UserProperty MaxPurchaseValue(double value) { return {"max_purchase_value", UserProperty::Set, value}; }

}  // namespace properties
}  // namespace Quenvel
