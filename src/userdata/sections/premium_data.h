#pragma once

#include <string>
#include <utility>
#include <vector>

#include "userdata/stored.h"

namespace Quenvel {

enum class PremiumSubCarouselType { None, OnboardingSub, ClearSub };
BOOST_DESCRIBE_ENUM(PremiumSubCarouselType, None, OnboardingSub, ClearSub)

// The special offer of premium access that the carousel currently shows.
class PremiumSubCarouselUserData : public Section {
  public:
    using Section::Section;

    Stored<PremiumSubCarouselType> currentSub{this, "CurrentSub", Write::Changed};
    Stored<DateTime> expirationDate{this, "ExpirationDate", Write::Changed};
    Stored<int> premiumShownTimes{this, "PremiumShownTimes", Write::Changed};
};

// The number of premium windows shown so far, and the session in which that number last changed.
struct ShownTimesAtSession {
    int Key = 0;  // session
    int Value = 0;
};
BOOST_DESCRIBE_STRUCT(ShownTimesAtSession, (), (Key, Value))

class SubscriptionForPayer3Data : public Section {
  public:
    using Section::Section;

    Stored<ShownTimesAtSession, AsJsonText> premSubShownTimesAtSessionNumber{this, "premSubShownTimesAtSessionNumber"};
    Stored<DateTime> clearSubExpirationDate{this, "ClearSubExpirationDate"};
    Stored<int> clearSubPayer3State{this, "clearSubPayer3State"};

    void UpdateShownTimesAtSession(int session, int shown);
};

// A VIP pass that includes a number of free choices each day.
class ExpensiveVipDataHub : public Section {
  public:
    using Section::Section;

    Stored<int> freeChoicesAmount{this, "FreeChoicesAmount", Write::Changed};
    Stored<bool> expensiveVipBought{this, "ExpensiveVipBought", Write::Changed};
    Stored<DateTime> freeChoicesAmountLastRefreshDate{this, "FreeChoicesAmountLastRefreshDate", Write::Changed};
};

// The benefits of a tier of the VIP pass.
struct Vip2TiersBenefits {
    int ChoicesPerDay = 0;
    int DiamondsValue = 0;
    bool UnlimitedTickets = false;
    bool ContentUnlocked = false;
    bool PremiumCustomization = false;
    bool UnlimitedCustomization = false;
};
BOOST_DESCRIBE_STRUCT(Vip2TiersBenefits, (),
                      (ChoicesPerDay, DiamondsValue, UnlimitedTickets, ContentUnlocked, PremiumCustomization,
                       UnlimitedCustomization))

class Vip2TiersDataHub : public Section {
  public:
    using Section::Section;

    Stored<int> freeChoicesAmount{this, "FreeChoicesAmount", Write::Changed};
    Stored<bool> vip2TiersActive{this, "Vip2TiersActive", Write::Changed};
    Stored<bool> vip2TiersWasBought{this, "Vip2TiersWasBought", Write::Once};
    Stored<bool> vip2TiersForUnsubscriberShown{this, "Vip2TiersForUnsubscriberShown", Write::Changed};
    Stored<std::optional<Vip2TiersBenefits>, AsJsonText> benefits{this, "Benefits"};
    Stored<DateTime> freeChoicesAmountLastRefreshDate{this, "FreeChoicesAmountLastRefreshDate", Write::Changed};
    Stored<DateTime> lastNoVipEntranceDate{this, "LastNoVipEntranceDate"};
    Stored<bool> unlimitedChoices{this, "UnlimitedChoices"};

    void SetVip2TiersActive(bool active);
};

// Memberships: which are active, which the player has tried, when they were offered, and their daily benefits.
class PremiumData : public Section {
  public:
    using Section::Section;

    Followed<bool> isMarketing{this, "IsMarketing"};  // came through paid marketing

    Stored<bool> isSubscriber{this, "IsSubscriber"};
    Stored<bool> isLifetimeSubscriber{this, "IsLifetimeSubscriber", Write::Changed};
    Stored<bool> isUltimateSubscriber{this, "IsUltimateSubscriber"};
    Stored<int> heartPerDay{this, "HeartPerDay", Write::Changed};
    static constexpr int usualHeartPerDay = 4;  // unless the membership was bought with another number
    bool IsAnySubscriber() const { return isSubscriber || isLifetimeSubscriber; }
    void SetIsSubscriber(bool on);

    Stored<bool> triedVip{this, "TriedVip"};
    Stored<bool> triedPremium{this, "TriedPremium"};
    Stored<bool> triedUnlimited{this, "TriedUnlimited"};
    Stored<bool> unsubscribedVip{this, "UnsubscribedVip", Write::Changed};
    Stored<bool> isLifetimeBlockscreenRemoved{this, "IsLifetimeBlockscreenRemoved", Write::Changed};

    Stored<bool> trialSubscriptionBought{this, "TrialSubscriptionBought", Write::Once};
    Stored<DateTime> trialSubscriptionFirstShownDate{this, "TrialSubscriptionFirstShownDate", Write::Changed};
    Stored<DateTime> trialSubscriptionLastShownDate{this, "TrialSubscriptionLastShownDate", Write::Changed};
    Stored<int> premiumSubscriptionShownTimes{this, "PremiumSubscriptionShownTimes"};
    Stored<int> premSubShownTimesAtTrialSubLastShownDate{this, "PremSubShownTimesAtTrialSubLastShownDate"};
    void SetTrialSubscriptionFirstShownDate(DateTime date, bool force);
    void SetTrialSubscriptionLastShownDate(DateTime date);
    void RecordPremShownTimesAtTrialSub(int extra);

    Stored<DateTime> onboardingLimitedOfferShownDate{this, "OnboardingLimitedOfferShownDate", Write::Once};
    Stored<DateTime> onboardingOneTimeSubscriptionLastShownDate{this, "OnboardingOneTimeSubscriptionLastShownDate"};
    Stored<DateTime> dailyDiamondsRewardReceivedDate{this, "DailyDiamondsRewardReceivedDate", Write::Changed};
    Stored<DateTime> freeChoicesStartDateDate{this, "FreeChoicesStartDateDate"};

    // The cheap tier of the VIP pass includes the luxury tier's benefits for the first days.
    Stored<int> temporaryLuxChoicesForShowCount{this, "TemporaryLuxChoicesForShowCount"};
    Stored<bool> showTemporaryLuxChoices{this, "ShowTemporaryLuxChoices", Write::Changed};
    Stored<bool> gotLuxBenefitsForCheapOffer{this, "GotLuxBenefitsForCheapOffer", Write::Changed};
    Stored<DateTime> luxBenefitsForCheapOfferEnd{this, "LuxBenefitsForCheapOfferEnd"};
    void StartLuxBenefitsForCheapOffer(int days);
    void StartLuxuryDays(const Vip2TiersBenefits& benefits, int shownChoices, int days);

    Stored<int> highValueVip2ShownCount{this, "HighValueVip2ShownCount"};
    Stored<DateTime> highValueVip2CooldownEnd{this, "HighValueVip2CooldownEnd"};
    void StartHighValueVip2Cooldown(int minutes);

    Stored<bool> vipAfterShopBought{this, "VipAfterShopBought"};
    Stored<int> vipAfterShopDiamonds{this, "VipAfterShopDiamonds"};
    Stored<int> vipAfterShopTickets{this, "VipAfterShopTickets"};
    Stored<DateTime> lastVipAfterShopRewardReceivedDate{this, "LastVipAfterShopRewardReceivedDate"};
    Stored<bool> firstNewChallengesPremiumVisited{this, "FirstNewChallengesPremiumVisited"};
    Stored<OrderedMap<std::string, std::vector<int>>, AsJsonText> premiumAccessShownData{this,
                                                                                         "PremiumAccessShownData"};

    SubscriptionForPayer3Data subForPayer3Data{this, "SubForPayer3Data"};
    ExpensiveVipDataHub expensiveVipDataHub{this, "ExpensiveVipDataHub"};
    PremiumSubCarouselUserData subCarousel{this, "SubCarousel"};
    Vip2TiersDataHub vip2TiersDataHub{this, "Vip2TiersDataHub"};
};

}  // namespace Quenvel
