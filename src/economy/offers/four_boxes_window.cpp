#include "economy/offers/four_boxes_window.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/offers.h"
#include "analytics/screen_path.h"
#include "economy/rewards/reward_kinds.h"
#include "economy/rewards/shop_service.h"
#include "economy/shop/shop_prices.h"
#include "ui/localization/localization.h"
#include "ui/localization/localized_picture.h"
#include "ui/reminders/notifications_service.h"
#include "ui/windows/windows_manager.h"
#include "userdata/sections/offers_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

std::string PriceOf(const std::string& productId) { return ShopService::Get().GetPriceText(productId); }

// Returns whether the shop really sells the lower amount for the price of this box.
bool IsComparisonTrue(const FourBoxesBox& box) {
    const std::optional<double> asked = ShopPrices::PriceInSeparatePacks(box.diamondsAmountWere, 0);
    return asked && std::abs(*asked - ShopService::Get().GetPriceValue(box.productId)) < 0.005;
}

GameProduct PackOf(const FourBoxesBox& box, std::size_t index) {
    GameProduct pack = GameProduct::CreateCurrencyPack("", box.productId, box.diamondsAmount, 0);
    pack.placement = std::to_string(index + 1);
    return pack;
}

}  // namespace

void BlackOffer::Setup(const FourBoxesBox& box, const std::string& price, bool isMembership) {
    const bool isCompared = !isMembership && box.diamondsAmountWere > 0 && IsComparisonTrue(box);
    diamondsAmountLabel->SetText(AmountText(box.diamondsAmount));
    diamondsAmountWereLabel->SetActive(isCompared);
    diamondsAmountWereLabel->SetText(AmountText(box.diamondsAmountWere));
    percentExtra->SetActive(isCompared && box.extraPercent > 0);
    percentExtraLabel->SetText(Localization::Translate("TXT_SHOP_MORE", {std::to_string(box.extraPercent)}));
    once->SetActive(isMembership);
    priceLabel->SetText(price);
}

void FourBoxesWindow::OnStarted() {
    const std::optional<FourBoxes::Offer> current = FourBoxes::GetCurrentOffer();
    if (!current) return Close();
    offer = *current;
    UserData::Get().offerData.fourBoxesSpecialOfferShown.AddIfMissing(offer.Mark());
    if (!offer.data.bg.empty()) ShowLocalizedPicture(*bgImage, offer.data.bg);
    timer->StartCountdownTo(offer.data.endTime, [this] { Run(CloseAfterPurchase()); });
    model.emplace(events::PaidOffer{.screenId = analyticName,
                                    .type = FourBoxes::SellsMemberships(offer.data)
                                                ? "combined_vip_pass_with_in_app_screen"
                                                : "special_offer_screen",
                                    .place = GetWindowPath()});
    for (std::size_t i = 0; i < offer.data.boxes.size(); ++i) {
        const FourBoxesBox& box = offer.data.boxes[i];
        if (FourBoxes::IsMembership(offer.data, box))
            tiers[i] = model->AddSubscriptionTier(
                box.subId, {.rewards = RewardFactory::CreateCurrencyRewards(box.diamondsAmount, 0)},
                {.placement = std::to_string(i + 1), .productName = fmt::format("vip_pass_{}d", box.diamondsAmount)});
        else
            model->AddInAppProduct(PackOf(box, i));
    }
    LoadOffer();
}

// Shows the boxes only if all four of them can be bought.
bool FourBoxesWindow::ShowOffer(bool isComplete) {
    const auto isOnSale = [this](const FourBoxesBox& box) {
        return FourBoxes::IsMembership(offer.data, box) ? model->Find(box.subId) != nullptr
                                                        : !PriceOf(box.productId).empty();
    };
    if (!isComplete || !std::ranges::all_of(offer.data.boxes, isOnSale)) return false;
    BlackOffer* const views[] = {&*box1, &*box2, &*box3, &*box4};
    for (std::size_t i = 0; i < std::size(views); ++i) ShowBox(*views[i], i);
    model->SendShown();
    return true;
}

void FourBoxesWindow::ShowBox(BlackOffer& view, std::size_t index) {
    const FourBoxesBox& box = offer.data.boxes[index];
    const bool isMembership = FourBoxes::IsMembership(offer.data, box);
    view.Setup(
        box,
        isMembership ? SubscriptionExtension::GetThenPrice(model->Find(box.subId)->package) : PriceOf(box.productId),
        isMembership);
    view.button->Tapped.Connect(this, [this, &box, index, isMembership] {
        if (isMembership)
            model->PurchaseSubscription(tiers[index], PurchaseCallback());
        else
            model->BuyInApp(PackOf(box, index), PurchaseCallback());
    });
    if (isMembership) {
        constexpr float termsHeight = 236;  // they push the packs up, which would cover the lower part of the picture
        terms->SetActive(true);
        bgImage->ChangePose().offset.y = -termsHeight;
    }
    AnalyticsSender::SendEvent(
        events::UniversalSpecialOfferShown({.productId = isMembership ? box.subId : box.productId,
                                            .diamonds = box.diamondsAmount,
                                            .offerId = std::to_string(index + 1),
                                            .kind = analyticName,
                                            .extra = offer.Mark(),
                                            .place = GetWindowPath()}));
}

// --- Popup and banner ------------------------------------------------------------------------------------------------

bool FourBoxesChecker::Check() {
    const std::optional<FourBoxes::Offer> offer = FourBoxes::GetAdvertisedOffer();
    const std::vector<std::string>& shown = UserData::Get().offerData.fourBoxesSpecialOfferShown;
    return offer && !offer->key.empty() && std::ranges::count(shown, offer->Mark()) == 0;
}

void FourBoxesChecker::Show(std::function<void()> callbackOnClose) {
    if (const std::optional<FourBoxes::Offer> offer = FourBoxes::GetCurrentOffer())
        NotificationsService::Get().ScheduleFourBoxesReminders(offer->data.endTime);
    WindowsManager::OpenWindow<FourBoxesWindow>(GetScreenPath(), std::move(callbackOnClose));
}

void FourBoxesBanner::OnCreated() {
    button->Tapped.Connect(this, [] { WindowsManager::OpenWindow<FourBoxesWindow>(GetScreenPath()); });
    WindowsManager::Get().TopWindowChanged.Connect(this, [this](DefaultWindow*) { Refresh(); });
    Refresh();
}

void FourBoxesBanner::Refresh() {
    const std::optional<FourBoxes::Offer> offer = FourBoxes::GetAdvertisedOffer();
    button->SetActive(offer.has_value());
    if (!offer) return;
    const FourBoxesBox& largest = offer->data.boxes.back();
    title->SetText(Localization::Translate(offer->data.title));
    priceLabel->SetText(AmountText(largest.diamondsAmount));
    diamondsAmountWereLabel->SetText(AmountText(largest.diamondsAmountWere));
    diamondsAmountWereLabel->SetActive(largest.diamondsAmountWere > 0 && IsComparisonTrue(largest));
    timer->StartCountdownTo(offer->data.endTime, [this] { Refresh(); });
}

}  // namespace Quenvel
