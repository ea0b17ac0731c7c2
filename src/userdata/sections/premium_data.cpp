#include "userdata/sections/premium_data.h"

#include "core/time/game_time_service.h"

namespace Quenvel {

void SubscriptionForPayer3Data::UpdateShownTimesAtSession(int session, int shown) {
    if (session != premSubShownTimesAtSessionNumber->Key && shown != premSubShownTimesAtSessionNumber->Value)
        premSubShownTimesAtSessionNumber.Set({session, shown});
}

void Vip2TiersDataHub::SetVip2TiersActive(bool active) {
    if (active == vip2TiersActive) return;
    if (active) {
        vip2TiersWasBought.Set(true);
        vip2TiersForUnsubscriberShown.Set(false);
    }
    vip2TiersActive.Set(active);
}

void PremiumData::SetIsSubscriber(bool on) {
    isSubscriber.Set(on);
    heartPerDay.Set(usualHeartPerDay);
}

void PremiumData::SetTrialSubscriptionFirstShownDate(DateTime date, bool force) {
    if (force || trialSubscriptionFirstShownDate == DateTime())
        trialSubscriptionFirstShownDate.Set(date.PlusSeconds(1));
}

void PremiumData::SetTrialSubscriptionLastShownDate(DateTime date) {
    if (date == trialSubscriptionLastShownDate) return;
    RecordPremShownTimesAtTrialSub(0);
    trialSubscriptionLastShownDate.Set(date);
}

void PremiumData::RecordPremShownTimesAtTrialSub(int extra) {
    premSubShownTimesAtTrialSubLastShownDate.Set(Sum(*premiumSubscriptionShownTimes, extra));
}

// Until the player has used up `shownChoices`, the cheap tier's number of free choices, the additional ones of the
// luxury tier stay hidden.
void PremiumData::StartLuxuryDays(const Vip2TiersBenefits& benefits, int shownChoices, int days) {
    vip2TiersDataHub.benefits.Set(benefits);
    temporaryLuxChoicesForShowCount.Set(shownChoices);
    showTemporaryLuxChoices.Set(true);
    gotLuxBenefitsForCheapOffer.Set(true);
    StartLuxBenefitsForCheapOffer(days);
}

void PremiumData::StartLuxBenefitsForCheapOffer(int days) {
    luxBenefitsForCheapOfferEnd.Set(GameTimeService::Now().PlusSeconds(days * 86400.0));
}

void PremiumData::StartHighValueVip2Cooldown(int minutes) {
    highValueVip2CooldownEnd.Set(GameTimeService::Now().PlusSeconds(minutes * 60.0));
}

}  // namespace Quenvel
