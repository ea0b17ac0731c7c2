#include "economy/memberships/cross_sale_vip_window_v2.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/memberships.h"
#include "analytics/events/messages.h"
#include "analytics/screen_path.h"
#include "economy/memberships/free_choices.h"
#include "economy/rewards/reward_kinds.h"
#include "ui/localization/localization.h"
#include "ui/windows/loading_overlay.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

namespace {

void ShowNotice(const std::string& title, const std::string& description) {
    WindowsManager::OpenWindow<CouponDeclinedWindow>(GetScreenPath()).SetTexts(title, description);
}

}  // namespace

void CrossSaleContinuationData::ChangeRequest(PurchaseRequestData& pack) const {
    if (!OverridePurchase) return;
    pack.analyticsData.place = AnalyticPlaceForPurchase;
    pack.trialAnalyticsData.place = AnalyticPlaceForPurchase;
    pack.trialAnalyticsData.screenId = AnalyticScreenIdForPurchase;
    pack.rewardUIData = RewardUIData{.showUnlimitedBadge = true};
}

void CrossSaleVipWindowV2::HandleParameters() {
    model.emplace(events::PaidOffer{.screenId = analyticName, .type = "vip_pass_screen", .place = GetWindowPath()});
    tiers = Vip2TiersData::Get();
    if (!tiers) {
        closeWithoutAnimation = true;
        return Close();
    }
    // If the scene ends, so does the purchase of the pack.
    WindowsManager::Get().AllWindowsClosing.Connect(this, [this] { ContinuePurchase(true); });
    const Vip2TiersBenefits& benefits = tiers->Lux.Vip2TiersBenefits;
    premCountText->SetText(FreeChoices::DailyText(benefits.ChoicesPerDay));

    const auto& [key, isTrial] = parameters.SubData;
    Order order{.lasting = {.vip2Tiers = benefits}};
    if (!isTrial) order.rewards = {RewardFactory::CreateDiamonds(parameters.DiamondsFromInApp)};
    model->AddSubscriptionTier(key, std::move(order));
    buyButton->SetEnabled(false);
    noButton->Tapped.Connect(this, [this] {
        const bool continuesPurchase = !MayBePaid();
        Close();
        if (continuesPurchase)
            ShowNotice("TXT_HIGHVALUE_DECLINED_COUPON", "TXT_HIGHVALUE_PROCESSING_PURCHASE");
        else
            RewardService::Get().ShowOutcome({.notice = "TXT_MEMBERSHIP_UNCONFIRMED"});
    });
    LoadOffer();
}

bool CrossSaleVipWindowV2::ShowOffer(bool isComplete) {
    if (!isComplete) return false;
    const SubscriptionPackageInfo& info = *model->Find(parameters.SubData.SubscriptionId);
    const std::string price = PriceSentence(info);
    priceLabel->SetText(price);
    descriptionLabel->SetText(Localization::Translate(
        parameters.SubData.IsTrial ? "TXT_VIP_CROSS_SALE_DESCRIPTION_TRIAL" : "TXT_VIP_CROSS_SALE_DESCRIPTION",
        {AmountText(parameters.DiamondsFromInApp)}));
    buyButton->Tapped.Connect(this,
                              [this] { model->PurchaseSubscription(0, PurchaseCallback(tiers->Lux.OfferingKey)); });
    buyButton->SetEnabled(true);
    model->SendShown();
    return true;
}

void CrossSaleVipWindowV2::OnBought() {
    const bool isTrial = parameters.SubData.IsTrial;
    Close();
    if (isTrial) ShowNotice("TXT_HIGHVALUE_COUPON_APPLIED", "TXT_HIGHVALUE_PROCESSING_BONUS");
}

// Returns whether the VIP pass that replaces the pack was paid, or may still be. The player must not pay for both.
bool CrossSaleVipWindowV2::MayBePaid() const {
    const SubscriptionService& memberships = SubscriptionService::Get();
    return !parameters.SubData.IsTrial &&
           (PurchaseMade() || memberships.IsPaymentPending() || memberships.HasAccess(AccessKind::VipPass));
}

void CrossSaleVipWindowV2::ContinuePurchase(bool isCancelled) {
    const bool isTrial = parameters.SubData.IsTrial;
    if (const auto onClosed = std::exchange(parameters.OnClosed, {}))
        onClosed({.ContinueInAppPurchase = !isCancelled && !MayBePaid(),
                  .OverridePurchase = PurchaseMade() && isTrial,
                  .AnalyticPlaceForPurchase = GetWindowPath(),
                  .AnalyticScreenIdForPurchase = analyticName,
                  .PurchaseMade = PurchaseMade()});
}

// --- The notice ------------------------------------------------------------------------------------------------------

void CouponDeclinedWindow::SetTexts(const std::string& titleTerm, const std::string& descriptionTerm) {
    title->SetText(Localization::Translate(titleTerm));
    description->SetText(Localization::Translate(descriptionTerm));
    AnalyticsSender::SendEvent(events::MessageShown(Localization::TranslateToEnglish(titleTerm), "message",
                                                    GetScreenPath(), "InappProcessing"));
    Run(CloseWhenDone());
}

Task<> CouponDeclinedWindow::CloseWhenDone() {
    constexpr double minDuration = 2;
    co_await Seconds(minDuration);
    co_await Until([] { return !LoadingOverlay::IsShown(); });
    Close();
}

}  // namespace Quenvel
