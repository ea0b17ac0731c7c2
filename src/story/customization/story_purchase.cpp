#include "story/customization/story_purchase.h"

#include "engine/render/text_block.h"
#include "library/game_book.h"
#include "userdata/events.h"
#include "userdata/sections/currency_data.h"
#include "userdata/sections/premium_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

bool TakeForMember(const std::string& item) {
    const std::optional<FreeChoices::Count> price = GetMemberPrice();
    return price && (price->isUnlimited || FreeChoices::TryUse(FreeChoices::Stock::Vip2Tiers, item));
}

}  // namespace

std::optional<FreeChoices::Count> GetMemberPrice() {
    const Vip2TiersDataHub& vip = UserData::Get().premiumData.vip2TiersDataHub;
    const std::optional<Vip2TiersBenefits>& benefits = *vip.benefits;
    if (!vip.vip2TiersActive || !benefits) return std::nullopt;
    if (benefits->UnlimitedCustomization) return FreeChoices::Count{.isUnlimited = true};
    const bool isFree = benefits->PremiumCustomization && FreeChoices::HasAny(FreeChoices::Stock::Vip2Tiers);
    return isFree ? std::optional(FreeChoices::Shown(FreeChoices::Stock::Vip2Tiers)) : std::nullopt;
}

Payment Buy(GameBook& book, const StoryPurchase& purchase, const std::string& source) {
    Payment payment = Payment::FreeForMember;
    if (TakeForMember(purchase.item)) {
        FreeChoices::RevealLuxury();
    } else {
        const SpendingReason reason{.source = source,
                                    .itemName = std::string(purchase.kindName),
                                    .itemDetail = purchase.item,
                                    .wanted = EscapeMarkup(purchase.title)};
        if (!UserData::Get().currencyData.TrySpendDiamonds(purchase.price, reason)) return Payment::Refused;
        payment = Payment::Paid;
    }
    book.AddPaidChoice(book.ChapterProgress(), book.Saves().CurrentProgress(), purchase.kind,
                       std::to_string(purchase.index));
    book.Saves().SaveProgress();
    return payment;
}

bool WasBought(const GameBook& book, PaidChoiceKind kind, int index) {
    return book.IsPaidChoiceBought(book.ChapterProgress(), book.Saves().CurrentProgress(), kind, std::to_string(index));
}

}  // namespace Quenvel
