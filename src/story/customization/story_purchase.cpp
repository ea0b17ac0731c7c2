#include "story/customization/story_purchase.h"

#include "core/game_core.h"
#include "economy/memberships/free_choices.h"
#include "library/game_book.h"
#include "userdata/events.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

// Asking may use up one of the member's free choices.
bool IsFreeForMember(const std::string& item) {
    const Vip2TiersDataHub& vip = UserData::Get().premiumData.vip2TiersDataHub;
    const std::optional<Vip2TiersBenefits>& benefits = *vip.benefits;
    if (!vip.vip2TiersActive || !benefits) return false;
    if (benefits->UnlimitedCustomization) return true;
    return benefits->PremiumCustomization && FreeChoices::TryUse(FreeChoices::Stock::Vip2Tiers, item);
}

}  // namespace

Payment Buy(GameBook& book, const StoryPurchase& purchase, const std::string& source) {
    Payment payment = Payment::FreeForMember;
    if (!IsFreeForMember(purchase.item)) {
        const SpendingReason reason{
            .source = source, .itemName = std::string(purchase.kindName), .itemDetail = purchase.item};
        if (!UserData::Get().currencyData.TrySpendDiamonds(purchase.price, reason)) return Payment::Refused;
        payment = Payment::Paid;
    }
    book.AddPaidChoice(book.ChapterProgress(), book.Saves().CurrentProgress(), purchase.kind,
                       std::to_string(purchase.place));
    book.Saves().SaveProgress();
    return payment;
}

bool WasBought(const GameBook& book, PaidChoiceKind kind, int place) {
    return book.IsPaidChoiceBought(book.ChapterProgress(), book.Saves().CurrentProgress(), kind, std::to_string(place));
}

}  // namespace Quenvel
