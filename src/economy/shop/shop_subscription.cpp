#include "economy/shop/shop_subscription.h"

#include "economy/memberships/premium_benefits.h"
#include "economy/rewards/reward_kinds.h"
#include "ui/legal/legal_attributes.h"
#include "ui/localization/localization.h"
#include "userdata/sections/premium_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

void ShopSubscription::OnCreated() {
    button->Tapped.Connect(this, [this] {
        model->RenewUuid();  // the offer itself isn't reported, so each attempt has its own ID
        model->PurchaseSubscription(0, {});
    });
}

// The shop is rebuilt after each purchase. A membership that is already loading or shown isn't loaded again.
void ShopSubscription::Setup(const SubscriptionProduct& product, const std::string& place,
                             const std::string& screenId) {
    if (std::exchange(offeredKey, product.productID) == product.productID) return;
    diamondsPerDay = PremiumBenefits::OfferedDiamondsPerDay();
    Order order{.lasting = {.diamondsPerDay = diamondsPerDay}};
    if (product.diamonds > 0) order.rewards.push_back(RewardFactory::CreateDiamonds(product.diamonds));
    loading.Cancel();  // it uses the previous model
    model.emplace(events::PaidOffer{.screenId = screenId, .type = "Shop", .place = place});
    model->AddSubscriptionTier(offeredKey, std::move(order));
    Root().SetActive(false);
    loading = Load(offeredKey);
}

// The next call of `Setup` loads the offer again, because it may have changed: a free trial is only free once.
void ShopSubscription::Hide() {
    offeredKey.clear();
    Root().SetActive(false);
}

Task<> ShopSubscription::Load(std::string key) {
    const bool isOnSale = co_await model->LoadAllSubscriptions();
    // An earlier payment may have been delivered in the meantime.
    if (!isOnSale || SubscriptionService::Get().HasAccess(AccessKind::PremiumAccess)) {
        offeredKey.clear();  // so that the next call loads it again
        co_return;
    }
    Root().SetActive(true);
    Show(*model->Find(key));
}

void ShopSubscription::Show(const SubscriptionPackageInfo& info) {
    youWillReceiveLabel->SetText(Localization::Translate("TXT_CLUB_DIAMONDS", {AmountText(diamondsPerDay)}));
    const bool isByPeriod =
        AndroidLegalUIDataHub::ShopDiamondsPerSubPeriod() && !UserData::Get().premiumData.isMarketing;
    const int amount = isByPeriod ? SubscriptionExtension::GetRewardCountBasedOnPeriod(info.package, diamondsPerDay)
                                  : diamondsPerDay * 30;
    const std::string length =
        isByPeriod ? SubscriptionExtension::GetPeriodLocalizedName(info.package) : Localization::Translate("TXT_MONTH");
    rewardPerMonth->SetText(Localization::Translate("TXT_DIAMONDS_IN", {AmountText(amount), length}));
    priceLabel->SetText(PriceSentence(info));
    button->SetText(Localization::Translate(info.isFreeTrial ? "BTN_TRY_IT_FREE" : "BTN_BECOME_MEMBER"));
}

}  // namespace Quenvel
