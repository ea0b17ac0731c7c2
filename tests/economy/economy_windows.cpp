#include "economy/rewards/pack_reward_window.h"
#include "economy/shop/editor_purchaser_window.h"
#include "economy/shop/error_purchase_window.h"
#include "tests/ui/windows/every_window.h"
#include "userdata/sections/purchasing_data.h"
#include "userdata/user_data.h"

namespace Quenvel {
namespace {

const EveryWindow windows[] = {
    {"PackRewardWindow",
     [] {
         WindowsManager::OpenWindow<PackRewardWindow>(
             {.rewards = {RewardFactory::CreateDiamonds(700), RewardFactory::CreateTickets(105)}});
     }},
    {"ErrorPurchaseWindow", [] { WindowsManager::OpenWindow<ErrorPurchaseWindow>({.reason = "Unknown"}); }},
    {"EditorPurchaserWindow",
     [] {
         UserData::Get().purchasingData.orders.Put("quenvel.hearts.10d",
                                                   {.rewards = {RewardFactory::CreateDiamonds(320)}});
         WindowsManager::OpenWindow<EditorPurchaserWindow>({.product = "quenvel.hearts.10d", .price = "$9.99"});
     }},
};

}  // namespace
}  // namespace Quenvel
