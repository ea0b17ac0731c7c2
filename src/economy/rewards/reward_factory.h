#pragma once

#include <string>
#include <vector>

#include "userdata/sections/reward.h"

namespace Quenvel {

namespace RewardFactory {

inline Reward CreateDiamonds(int amount, std::string itemName = {}) {
    return {RewardType::Diamond, std::move(itemName), amount};
}
inline Reward CreateTickets(int amount, std::string itemName = {}) {
    return {RewardType::Ticket, std::move(itemName), amount};
}
inline Reward CreateSpins(int amount, std::string itemName = {}) {
    return {RewardType::Spin, std::move(itemName), amount};
}
inline Reward CreateDress(std::string dressName) { return {RewardType::Dress, std::move(dressName), 1}; }
inline Reward CreateUnlimitedReader(int hours, std::string itemName = {}) {
    return {RewardType::UnlimitedReader, std::move(itemName), hours};
}
inline Reward CreateAdFree(int days, std::string itemName = {}) {
    return {RewardType::AdFree, std::move(itemName), days};
}
inline Reward CreateEndlessUnlimitedReader() { return {RewardType::EndlessUnlimitedReader, "", 1}; }
inline Reward CreatePremiumSpins(int amount) { return {RewardType::PremiumSpin, "", amount}; }

// Diamonds come first; an amount of 0 is left out.
std::vector<Reward> CreateCurrencyRewards(int diamonds, int tickets);

}  // namespace RewardFactory

// The configured contents of a day or a limited offer.
struct LimitedOfferReward {
    int diamondsCount = 0;
    int ticketsCount = 0;
    int coinsCount = 0;  // only reported, never granted; the same goes for `fantasyRoom`
    bool freeSpin = false;
    int freeSpinCount = 1;
    bool freeDress = false;
    std::string dressName;
    bool unlimitedReader = false;
    int unlimitedReaderHours = 48;
    bool fantasyRoom = false;
    bool adFree = false;
    int adFreeDays = 0;

    std::vector<Reward> ToRewards() const;
    std::string ToText() const;  // for analytics
};
BOOST_DESCRIBE_STRUCT(LimitedOfferReward, (),
                      (diamondsCount, ticketsCount, coinsCount, freeSpin, freeSpinCount, freeDress, dressName,
                       unlimitedReader, unlimitedReaderHours, fantasyRoom, adFree, adFreeDays))

}  // namespace Quenvel
