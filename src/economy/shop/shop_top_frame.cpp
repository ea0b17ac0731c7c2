#include "economy/shop/shop_top_frame.h"

#include "economy/rewards/reward_kinds.h"
#include "ui/localization/localization.h"
#include "ui/localization/localized_picture.h"

namespace Quenvel {

void ShopTopFrameNew::SetBackground(ShopPackKind pack) {
    constexpr const char* pictures[] = {"pack_lovely", "pack_bossy", "pack_spicy", "pack_limited"};
    ShowLocalizedPicture(*background, pictures[static_cast<int>(pack)]);
}

void ShopTopFrameNew::InitItem(const PackOfferData& pack, const Prices& prices, std::function<void()> buy) {
    for (const auto& [label, amount] :
         {std::pair{&diamondsAmountLabel, pack.diamondAmount}, {&ticketsAmountLabel, pack.ticketsAmount}}) {
        (*label)->SetText(AmountText(amount));
        (*label)->ParentNode()->SetActive(amount > 0);
    }
    priceLabel->SetText(prices.now);
    oldPriceLabel->SetText(prices.old);
    oldPriceLabel->SetActive(!prices.old.empty());
    button->Tapped.DisconnectAll();
    button->Tapped.Connect(this, std::move(buy));
}

void ShopTopFrameNew::StartTimer(DateTime end, std::function<void()> onFinish) {
    endsIn->SetActive(true);
    timer->StartCountdownTo(end, std::move(onFinish));
}

void ShopTopFrameNew::SetXTimesText(float value) {
    constexpr float nothing = 0.0001f;
    const bool isMultiple = value > 1;
    const std::string text = fmt::format("{:g}", isMultiple ? value : std::trunc(value * 100));
    xTimesText->SetText(Localization::Translate(isMultiple ? "TXT_X_CRYSTALS" : "TXT_MORE", {text}));
    xTimesText->SetActive(value > nothing);
}

}  // namespace Quenvel
