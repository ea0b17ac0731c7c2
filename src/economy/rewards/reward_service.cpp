#include "economy/rewards/reward_service.h"

#include "userdata/user_data.h"

namespace Quenvel {

void RewardService::GrantReward(const Reward& reward, const std::string&, const std::string&,
                                std::function<void()> done) {
    CurrencyData& currency = UserData::Get().currencyData;
    if (reward.type == RewardType::Diamond)
        currency.AddDiamonds(reward.amount);
    else if (reward.type == RewardType::Ticket)
        currency.AddTickets(reward.amount);
    else
        Logger::LogError(*this, "No way yet to give a reward of type {}", static_cast<int>(reward.type));
    if (done) done();
}

}  // namespace Quenvel
