#include "economy/offers/per_unit_offer.h"

#include <cmath>

#include "core/config/remote_config_provider.h"
#include "core/utils/price_texts.h"
#include "core/utils/string_extension.h"
#include "economy/rewards/reward_kinds.h"
#include "economy/rewards/shop_service.h"
#include "ui/localization/localization.h"

namespace Quenvel {

GameProduct PerUnitOfferRecord::ToProduct(bool isDoubled) const {
    GameProduct product =
        GameProduct::CreateCurrencyPack("", productId, isDoubled ? diamondAmount * 2 : diamondAmount, 0);
    product.placement = std::to_string(id);
    return product;
}

bool PerUnitOfferRecord::IsOnSale() const {
    return choicesNumber > 0 && diamondAmount > 0 && !ShopService::Get().GetPriceText(productId).empty();
}

namespace {

// The price of one choice, rounded down to whole cents.
std::string PricePerChoice(const PerUnitOfferRecord& record) {
    const ShopService& shop = ShopService::Get();
    const double pricePerChoice =
        std::trunc(shop.GetPriceValue(record.productId) * 100 / record.choicesNumber + 1e-9) / 100;
    return shop.FormatPrice(record.productId, pricePerChoice);
}

}  // namespace

void PerUnitOffer::Setup(const PerUnitOfferRecord& record, bool isDoubled) {
    const int factor = isDoubled ? 2 : 1;
    const int count = record.choicesNumber * factor;
    const std::string pricePerChoice = isDoubled ? GetHalvedPriceText(PricePerChoice(record)) : PricePerChoice(record);
    oldCount->SetActive(isDoubled);
    oldCount->SetText(std::to_string(record.choicesNumber));
    premiumChoicesCountText->SetText(std::to_string(count));
    premiumChoicesText->SetText(Localization::Translate(count == 1 ? "TXT_PREMIUM_CHOICE_1" : "TXT_PREMIUM_CHOICE"));
    diamondsText->SetText(AmountText(record.diamondAmount * factor));
    fullPrice->SetText(ShopService::Get().GetPriceText(record.productId));
    priceText->SetText(Localization::Translate("TXT_PREMIUM_CHOICE_EACH", {pricePerChoice}));
    const auto saved = StringExtension::ParseInts(record.savePercent, false);
    more->SetActive(!record.savePercent.empty());
    moreText->SetText(saved && !saved->empty()
                          ? Localization::Translate("TXT_SAVE_PERCENT", {std::to_string(saved->front())})
                          : record.savePercent);
}

std::vector<PerUnitOfferRecord> PerUnitOffers::Show(bool areDoubled, const Tapped& tapped) {
    const auto config = RemoteConfigProvider::GetOrDefault<PerUnitOffersConfig>(keys::PerUnitOffer2Data);
    std::vector<PerUnitOfferRecord> shown;
    PerUnitOffer* const views[] = {&*offer1, &*offer2, &*offer3};
    for (int id = 1; id <= 3; ++id) {
        PerUnitOffer& view = *views[id - 1];
        const auto record = std::ranges::find(config.specialOffers2Datas, id, &PerUnitOfferRecord::id);
        const bool isOnSale = record != config.specialOffers2Datas.end() && record->IsOnSale();
        view.Root().SetActive(isOnSale);
        if (!isOnSale) continue;
        view.Setup(*record, areDoubled);
        view.buyButton->Tapped.Connect(this, [tapped, pack = *record] { tapped(pack); });
        shown.push_back(*record);
    }
    if (shown.empty()) return shown;
    const auto [smallest, largest] = std::ranges::minmax(shown, {}, &PerUnitOfferRecord::choicesNumber);
    for (const PerUnitOfferRecord& record : shown)
        views[record.id - 1]->ShowChest(record.choicesNumber == largest.choicesNumber    ? 0
                                        : record.choicesNumber == smallest.choicesNumber ? 2
                                                                                         : 1);
    return shown;
}

}  // namespace Quenvel
