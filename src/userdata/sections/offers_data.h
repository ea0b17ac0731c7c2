#pragma once

#include <string>
#include <vector>

#include "userdata/sections/kinds.h"
#include "userdata/stored.h"

namespace Quenvel {

// How often the player has accepted or skipped the offers of single choices and of three boxes.
struct OffersSequenceData {
    int PricePerChoiceBoughtTimes = 0;
    int PricePerChoiceSkippedTimes = 0;
    int PricePerChoiceSkippedTimesInRowIfUserPayer = 0;
    int ThreeBoxesSkippedTimes = 0;
    bool TimelessPerChoiceFlow = false;
    bool TimelessThreeBoxesFlow = false;
    bool FinalEventSexySent = false;
    bool FinalEvent3BoxSent = false;
    bool FinalEventPPCSent = false;
};
BOOST_DESCRIBE_STRUCT(OffersSequenceData, (),
                      (PricePerChoiceBoughtTimes, PricePerChoiceSkippedTimes,
                       PricePerChoiceSkippedTimesInRowIfUserPayer, ThreeBoxesSkippedTimes, TimelessPerChoiceFlow,
                       TimelessThreeBoxesFlow, FinalEventSexySent, FinalEvent3BoxSent, FinalEventPPCSent))

// How often premium access was offered to players who have never tried it.
class PremiumSubForCheapUsersSaveData : public Section {
  public:
    using Section::Section;

    Stored<int> lastShownInSession{this, "lastShownInSession", Write::Changed};
    Stored<int> shownInCurrentSession{this, "shownInCurrentSession"};
    Stored<int> shownInTotal{this, "ShownInTotal"};
    Stored<DateTime> lastShownTime{this, "LastShownTime"};

    int GetShownInCurrentSession(int session);
    void OnOfferShown(int session);
};

// Which offers the player has seen, bought or used.
class OffersData : public Section {
  public:
    using Section::Section;

    Stored<bool> retentionOfferBought{this, "RetentionOfferBought", Write::Changed};
    Stored<bool> treePacksSubscriptionBought{this, "TreePacksSubscriptionBought"};
    Stored<bool> treePacksUltimateSubscriptionBought{this, "TreePacksUltimateSubscriptionBought"};
    Stored<bool> subscriptionWithChoicesBought{this, "SubscriptionWithChoicesBought"};
    FollowedMap<int, bool> loyaltyRewards{this, "LoyaltyRewards"};  // keys count from 1

    Stored<int> offersWaterfallSequenceIndex{this, "OffersWaterfallSequenceIndex"};
    Stored<OffersSequenceData, AsJsonText> offersSequenceData{this, "OffersSequenceData"};

    // How often each offer was shown, by its name.
    StoredMap<std::string, int> upsellShopShown{this, "UpsellShopShown"};
    StoredMap<std::string, int> upsellPPCShown{this, "UpsellPPCShown"};
    Stored<OrderedMap<std::string, int>, AsJsonText> analyticsOffersShownData{this, "AnalyticsOffersShownData"};
    Stored<std::vector<std::string>> fourBoxesSpecialOfferShown{this, "FourBoxesSpecialOfferShown"};
    int IncrementAnalyticsOfferShown(const std::string& offer);

    Stored<bool> emailSubscriptionUsed{this, "EmailSubscriptionUsed", Write::Once};
    Stored<int> subscriptionEmailFailedCounter{this, "SubscriptionEmailFailedCounter"};
    Stored<int> emailSubscriptionWindowLastTriggeredOnSession{this, "EmailSubscriptionWindowLastTriggeredOnSession",
                                                              Write::Changed};
    Stored<std::string> lastShownSurveyOfferVersion{this, "LastShownSurveyOfferVersion", Write::Changed};
    Stored<std::string> lastShownSurveyUnsubscribeVersion{this, "LastShownSurveyUnsubscribeVersion", Write::Changed};

    StoredMap<EmotionsType, int> motivationPoints{this, "MotivationPoints"};
    void AddMotivationPoints(EmotionsType type, int points);

    PremiumSubForCheapUsersSaveData premiumSubForCheapUsersSaveData{this, "PremiumSubForCheapUsersSaveData"};
};

}  // namespace Quenvel
