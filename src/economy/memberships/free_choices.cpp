#include "economy/memberships/free_choices.h"

#include <cmath>

#include "analytics/analytics_sender.h"
#include "analytics/events/currency.h"
#include "analytics/screen_path.h"
#include "core/config/remote_config_provider.h"
#include "core/events/events_manager.h"
#include "core/time/game_time_service.h"
#include "economy/memberships/subscription_service.h"
#include "economy/memberships/vip_tiers.h"
#include "ui/localization/localization.h"
#include "userdata/sections/premium_data.h"
#include "userdata/user_data.h"

namespace Quenvel::FreeChoices {

namespace {

constexpr double weekOfFreeChoices = 7 * 24 * 3600;

constexpr const char* analyticName = "free_paid_choices";

bool HasAccess(AccessKind kind) { return SubscriptionService::Get().HasAccess(kind); }

PremiumData& Premium() { return UserData::Get().premiumData; }

// The player's data of one stock.
struct StockData {
    Stored<int>& left;
    Stored<bool>& isActive;
    Stored<DateTime>& refilled;
    int perDay;
    const char* tiers;  // for analytics; empty if the membership has none
};
StockData Find(Stock stock) {
    if (stock == Stock::Vip2Tiers) {
        Vip2TiersDataHub& hub = Premium().vip2TiersDataHub;
        const std::optional<Vip2TiersBenefits>& benefits = *hub.benefits;
        return {hub.freeChoicesAmount, hub.vip2TiersActive, hub.freeChoicesAmountLastRefreshDate,
                benefits ? benefits->ChoicesPerDay : 0, "2_tiers"};
    }
    ExpensiveVipDataHub& hub = Premium().expensiveVipDataHub;
    return {hub.freeChoicesAmount, hub.expensiveVipBought, hub.freeChoicesAmountLastRefreshDate,
            RemoteConfigProvider::GetOrDefault<ExpensiveVipConfig>(keys::ExpensiveVIPData).FreeChoicesPerDay, ""};
}

bool IsUnlimited(Stock stock) { return stock == Stock::Vip2Tiers && Premium().vip2TiersDataHub.unlimitedChoices; }

void ReportSpent(const StockData& data, int amount, std::string_view type, std::string_view item) {
    AnalyticsSender::SendEvent(events::BalanceSpent2({.amount = amount,
                                                      .currency = analyticName,
                                                      .itemType = type,
                                                      .itemId = item,
                                                      .place = GetScreenPath(),
                                                      .balanceAfter = data.left,
                                                      .kind = "vip",
                                                      .extra = data.tiers}));
}

}  // namespace

std::string DailyText(int count) {
    return Localization::Translate(count == 1 ? "TXT_FREE_CHOICE_FORM" : "TXT_FREE_CHOICES_FORM",
                                   {std::to_string(count)});
}

bool HasAny(Stock stock) {
    const StockData data = Find(stock);
    return data.isActive && (data.left > 0 || IsUnlimited(stock)) &&
           (stock == Stock::Vip2Tiers || HasAccess(AccessKind::VipPass));
}

bool TryUse(Stock stock, const std::string& answer) {
    if (!HasAny(stock)) return false;
    if (IsUnlimited(stock)) return true;
    const StockData data = Find(stock);
    data.left.Set(data.left - 1);
    ReportSpent(data, 1, "choice", answer);
    if (stock == Stock::Vip2Tiers && Premium().showTemporaryLuxChoices && Shown(stock).left <= 0) RevealLuxury();
    return true;
}

Count Shown(Stock stock) {
    const StockData data = Find(stock);
    if (stock == Stock::Vip2Tiers && Premium().showTemporaryLuxChoices) {
        const int shown = Premium().temporaryLuxChoicesForShowCount;
        return {data.left + shown - data.perDay, shown, IsUnlimited(stock)};
    }
    return {data.left, data.perDay, IsUnlimited(stock)};
}

// --- Daily refill ----------------------------------------------------------------------------------------------------

// A refill that is more than a day in the future was stored while the clock was wrong.
bool IsRefillDue(Stock stock) {
    const StockData data = Find(stock);
    const int days = GameTimeService::Now().DaysSince(data.refilled);
    return data.isActive && data.perDay > 0 && !IsUnlimited(stock) && HasAccess(AccessKind::VipPass) &&
           (days > 0 || days < -1);
}

void Refill(Stock stock) {
    const StockData data = Find(stock);
    const int added = stock == Stock::Vip2Tiers ? data.perDay : data.perDay - data.left;
    data.left.Set(data.perDay);
    // If the clock was set back since the last refill, the end of the luxury days moves with it.
    const double ahead = data.refilled->SecondsSince(GameTimeService::Now());
    if (Stored<DateTime>& end = Premium().luxBenefitsForCheapOfferEnd;
        stock == Stock::Vip2Tiers && ahead > 0 && LuxuryDaysLeft() > 0)
        end.Set(end->PlusSeconds(-ahead));
    data.refilled.Set(GameTimeService::Now());
    AnalyticsSender::SendEvent(events::RewardClaimed2({.amount = added,
                                                       .type = analyticName,
                                                       .balanceAfter = data.perDay,
                                                       .source = "purchase",
                                                       .detail = stock == Stock::ExpensiveVip ? "vip" : "",
                                                       .place = GetScreenPath()}));
}

void RemoveIfExpired(Stock stock) {
    const StockData data = Find(stock);
    if (!data.isActive || HasAccess(AccessKind::VipPass)) return;
    data.isActive.Set(false);
    data.refilled.Set({});
    const int left = data.left;
    data.left.Set(0);
    // Analytics count the end of each tier, even if the player has used all of its choices.
    if (left > 0 || stock == Stock::Vip2Tiers) ReportSpent(data, left, "expired", "free_choices_expired");
    if (stock != Stock::Vip2Tiers) return;
    Premium().showTemporaryLuxChoices.Set(false);
    Premium().gotLuxBenefitsForCheapOffer.Set(false);
}

// --- Luxury days -----------------------------------------------------------------------------------------------------

void RevealLuxury() {
    if (Premium().showTemporaryLuxChoices.Set(false) && LuxuryDaysLeft() > 0)
        EventsManager::Get().Publish(LuxuryChoicesRevealedEvent());
}

int LuxuryDaysLeft() {
    const double seconds = Premium().luxBenefitsForCheapOfferEnd->SecondsSince(GameTimeService::Now());
    return seconds > 0 ? static_cast<int>(std::ceil(seconds / (24 * 3600))) : 0;
}

bool IsLuxuryOver() { return Premium().gotLuxBenefitsForCheapOffer && LuxuryDaysLeft() == 0; }

void EndLuxury() {
    const std::optional<Vip2TiersData> tiers = Vip2TiersData::Get();
    if (!tiers) return;
    const int left = Shown(Stock::Vip2Tiers).left;
    Premium().vip2TiersDataHub.freeChoicesAmount.Set(std::min(left, tiers->Cheap.Vip2TiersBenefits.ChoicesPerDay));
    Premium().gotLuxBenefitsForCheapOffer.Set(false);
    Premium().showTemporaryLuxChoices.Set(false);
    Premium().vip2TiersDataHub.benefits.Set(tiers->Cheap.Vip2TiersBenefits);
}

// --- The first week --------------------------------------------------------------------------------------------------

bool AreAllChoicesFree() {
    const DateTime& start = Premium().freeChoicesStartDateDate;
    return start != DateTime() && GameTimeService::Now().SecondsSince(start) <= weekOfFreeChoices &&
           HasAccess(AccessKind::PremiumAccess);
}

}  // namespace Quenvel::FreeChoices
