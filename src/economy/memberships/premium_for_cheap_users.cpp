#include "economy/memberships/premium_for_cheap_users.h"

#include "core/config/remote_config_provider.h"
#include "core/time/game_time_service.h"
#include "economy/memberships/subscription_service.h"
#include "userdata/sections/offers_data.h"
#include "userdata/sections/premium_data.h"
#include "userdata/sections/retention_data.h"
#include "userdata/user_data.h"

namespace Quenvel::PremiumSubForCheapUsers {

namespace {
PremiumSubForCheapUsersSaveData& SavedState() { return UserData::Get().offerData.premiumSubForCheapUsersSaveData; }
int Session() { return UserData::Get().retentionData.sessionCount; }
}  // namespace

std::optional<PremiumForCheapUsersJsonData> GetDue() {
    const bool isOffered =
        SubscriptionService::Get().CanOffer(AccessKind::PremiumAccess, keys::EnablePremiumForCheapUsers) &&
        !UserData::Get().premiumData.triedPremium;
    const auto data = RemoteConfigProvider::Get<PremiumForCheapUsersJsonData>(keys::PremiumForCheapUsersData);
    if (!isOffered || !data) return std::nullopt;
    // A time more than a day in the future was stored while the clock was wrong.
    const double sinceLast = GameTimeService::Now().SecondsSince(SavedState().lastShownTime);
    const bool isWithinLimits = (sinceLast > data->ShowCooldownSeconds || sinceLast < -24 * 3600) &&
                                SavedState().shownInTotal < data->ShowTimesEver &&
                                SavedState().GetShownInCurrentSession(Session()) < data->ShowTimesPerSession;
    return isWithinLimits ? data : std::nullopt;
}

bool MayFollow(RewardSource source) {
    return source == RewardSource::Challenge || source == RewardSource::RewardedAd ||
           source == RewardSource::ChapterEnd || source == RewardSource::FreeSpinner;
}

void OnOfferShown() { SavedState().OnOfferShown(Session()); }

}  // namespace Quenvel::PremiumSubForCheapUsers
