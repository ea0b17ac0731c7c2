#include "story/customization/story_purchase.h"

#include "core/game_core.h"
#include "economy/memberships/free_choices.h"
#include "library/books_service.h"
#include "userdata/events.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

GameBook& OpenBook() { return *GameServices::Get<BooksService>()->SelectedBook(); }

// Asking may use up one of the member's free choices.
bool IsFreeForMember(const std::string& item) {
    const Vip2TiersDataHub& vip = UserData::Get().premiumData.vip2TiersDataHub;
    const std::optional<Vip2TiersBenefits>& benefits = *vip.benefits;
    if (!vip.vip2TiersActive || !benefits) return false;
    if (benefits->UnlimitedCustomization) return true;
    return benefits->PremiumCustomization && FreeChoices::TryUse(FreeChoices::Stock::Vip2Tiers, item);
}

}  // namespace

Payment Buy(const StoryPurchase& purchase, const std::string& source) {
    Payment payment = Payment::FreeForMember;
    if (!IsFreeForMember(purchase.item)) {
        const SpendingReason reason{
            .source = source, .itemName = std::string(purchase.kindName), .itemDetail = purchase.item};
        if (!UserData::Get().currencyData.TrySpendDiamonds(purchase.price, reason)) return Payment::Refused;
        payment = Payment::Paid;
    }
    OpenBook().AddPaidChoice(OpenBook().ChapterProgress(), OpenBook().Saves().CurrentProgress(), purchase.kind,
                             std::to_string(purchase.place));
    OpenBook().Saves().SaveProgress();
    return payment;
}

bool WasBought(PaidChoiceKind kind, int place) {
    return OpenBook().IsPaidChoiceBought(OpenBook().ChapterProgress(), OpenBook().Saves().CurrentProgress(), kind,
                                         std::to_string(place));
}

}  // namespace Quenvel
