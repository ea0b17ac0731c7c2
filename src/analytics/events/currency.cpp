#include "analytics/events/currency.h"

namespace Quenvel::events {

namespace {

AnalyticsEvent::Part Book(const BookAnalyticsInfo& book) {
    if (book.bookId.empty()) return std::vector<EventParameter>();
    std::vector<EventParameter> block = {
        {"book_id", book.bookId}, {"book_chapter", book.chapterNumber}, {"book_progress", book.progress}};
    if (!book.chapterLabel.empty()) block.emplace_back("book_chapter_name", book.chapterLabel);
    return block;
}

AnalyticsEvent RewardClaimed(Reach reach, const ClaimedReward& reward) {
    return {"reward_claimed_2",
            reach,
            {{"amount", reward.amount},
             {"type", reward.type},
             {"source", reward.source},
             {"balance", reward.balanceAfter},
             {"is_free", reward.isFree},
             IfSet("detail", reward.detail),
             ScreenPath(reward.place)}};
}

}  // namespace

AnalyticsEvent BalanceSpent2(const Spending& spending) {
    return {"balance_spent_2",
            Reach::Everyone,
            {{"amount", spending.amount},
             {"currency", spending.currency},
             {"item_type", spending.itemType},
             {"item_id", spending.itemId},
             {"balance", spending.balanceAfter},
             IfSet("kind", spending.kind),
             IfSet("extra", spending.extra),
             Book(spending.book),
             ScreenPath(spending.place)}};
}

AnalyticsEvent RewardClaimed2(const ClaimedReward& reward) { return RewardClaimed(Reach::Everyone, reward); }
AnalyticsEvent OfferRewardClaimed2(const ClaimedReward& reward) { return RewardClaimed(Reach::Cloud, reward); }

}  // namespace Quenvel::events
