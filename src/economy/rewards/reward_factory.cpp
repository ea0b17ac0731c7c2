#include "economy/rewards/reward_factory.h"

namespace Quenvel {

std::vector<Reward> RewardFactory::CreateCurrencyRewards(int diamonds, int tickets) {
    std::vector<Reward> rewards;
    if (diamonds > 0) rewards.push_back(CreateDiamonds(diamonds));
    if (tickets > 0) rewards.push_back(CreateTickets(tickets));
    return rewards;
}

std::vector<Reward> LimitedOfferReward::ToRewards() const {
    std::vector<Reward> rewards = RewardFactory::CreateCurrencyRewards(diamondsCount, ticketsCount);
    if (freeSpin && freeSpinCount > 0) rewards.push_back(RewardFactory::CreateSpins(freeSpinCount));
    if (freeDress && !dressName.empty()) rewards.push_back(RewardFactory::CreateDress(dressName));
    if (unlimitedReader && unlimitedReaderHours > 0)
        rewards.push_back(RewardFactory::CreateUnlimitedReader(unlimitedReaderHours));
    if (adFree && adFreeDays > 0) rewards.push_back(RewardFactory::CreateAdFree(adFreeDays));
    return rewards;
}

std::string LimitedOfferReward::ToText() const {
    std::vector<std::string> parts;
    if (diamondsCount > 0) parts.push_back(fmt::format("{} diamonds", diamondsCount));
    if (coinsCount > 0) parts.push_back(fmt::format("{} coins", coinsCount));
    if (ticketsCount > 0) parts.push_back(fmt::format("{} tickets", ticketsCount));
    if (freeSpin) parts.push_back("free spin");
    if (freeDress) parts.push_back(dressName);
    if (unlimitedReader) parts.push_back("unlimited reading");
    if (fantasyRoom) parts.push_back("fantasy room");
    return fmt::format("{}", fmt::join(parts, ", "));
}

}  // namespace Quenvel
