#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "userdata/stored.h"

namespace Quenvel {

// The number of likes or views of a book, and whether the player likes it.
struct LikeSave {
    std::string id;
    std::int64_t amount = 0;
    bool liked = false;
};
BOOST_DESCRIBE_STRUCT(LikeSave, (), (id, amount, liked))

enum class MonthlyCheckinDayState { Future, Missed, Activated, Active };
BOOST_DESCRIBE_ENUM(MonthlyCheckinDayState, Future, Missed, Activated, Active)
template <>
inline constexpr bool isWrittenAsNumber<MonthlyCheckinDayState> = true;

struct MonthlyCheckinDay {
    MonthlyCheckinDayState State = MonthlyCheckinDayState::Future;
    DateTime UpdatedTime;
};
BOOST_DESCRIBE_STRUCT(MonthlyCheckinDay, (), (State, UpdatedTime))

struct PushNotificationData {
    std::string ID;
    int HoursForTrigger = 0;
    int DaysForTrigger = 0;
    std::string SmallIcon;
    std::string LargeIcon;
    std::string Color;          // isn't stored
    int SecondsForTrigger = 0;  // -1: not to be sent
    std::string Body;
    std::string Title;
    std::int64_t TriggerDateInTicks = 0;
};
BOOST_DESCRIBE_STRUCT(PushNotificationData, (),
                      (ID, HoursForTrigger, DaysForTrigger, SmallIcon, LargeIcon, SecondsForTrigger, Body, Title,
                       TriggerDateInTicks))

// Data that belongs to no single feature: where the player came from, answers, consents, one-time windows, likes.
class CommonData : public Section {
  public:
    using Section::Section;

    Stored<bool> pushNotificationOnStartShown{this, "PushNotificationOnStartShown"};
    Stored<bool> policyAgreementAccepted{this, "PolicyAgreementAccepted"};
    Stored<bool> doNotSellMyDataAccepted{this, "DoNotSellMyDataAccepted"};
    Stored<bool> doNotSellMyDataWindowShown{this, "DoNotSellMyDataWindowShown"};

    Stored<bool> firstDialogCustomization{this, "FirstDialogCustomization", Write::Changed};
    Stored<bool> secondDialogCustomization{this, "SecondDialogCustomization", Write::Changed};
    Stored<bool> defaultCustomization{this, "DefaultCustomization", Write::Changed};
    Stored<bool> loveSeasonCustomization{this, "LoveSeasonCustomization", Write::Changed};
    Stored<bool> everAfterCustomization{this, "EverAfterCustomization", Write::Changed};
    Stored<bool> valentineCustomizationPurchased{this, "ValentineCustomizationPurchased"};

    Stored<bool> attributionSetted{this, "AttributionSetted", Write::Changed};
    Stored<bool> vipPassSubscriptionCancelled{this, "VipPassSubscriptionCancelled", Write::Changed};
    Stored<bool> previewTutorialWasShown{this, "PreviewTutorialWasShown", Write::Changed};
    Stored<bool> autoPlayOn{this, "AutoPlayOn", Write::Changed};
    Stored<bool> autoPlayFirstAnalyticSend{this, "AutoPlayFirstAnalyticSend", Write::Changed};
    Stored<bool> madePaidAnswer{this, "MadePaidAnswer", Write::Changed};
    Stored<bool> spinShown{this, "SpinShown", Write::Changed};
    Stored<bool> darkRoomOpened{this, "DarkRoomOpened", Write::Changed};
    Signal<const bool&>& DarkRoomOpenedChanged = darkRoomOpened.Changed;

    Stored<bool> preferWomenSelected{this, "PreferWomenSelected", Write::Once};
    Stored<bool> menGenderSelected{this, "MenGenderSelected", Write::Once};
    Stored<bool> femaleGenderSelected{this, "FemaleGenderSelected"};
    Stored<bool> havePlayedRomanceGamesBefore{this, "HavePlayedRomanceGamesBefore", Write::Once};
    Stored<bool> earlyAccessBookRated{this, "EarlyAccessBookRated", Write::Once};
    Stored<bool> earlyExitWindowShown{this, "EarlyExitWindowShown", Write::Once};
    Stored<bool> pilotBookRated{this, "PilotBookRated"};

    Stored<int> diamondMaxPurchaseValue{this, "DiamondMaxPurchaseValue", Write::Changed};
    Stored<int> ticketMaxPurchaseValue{this, "TicketMaxPurchaseValue", Write::Changed};
    Stored<int> premiumAnswersCount{this, "PremiumAnswersCount"};
    Stored<int> firstShowTips{this, "FirstShowTips"};

    // The campaign that first brought the player.
    Stored<std::string> campaignName{this, "CampaignName", Write::Once};
    Stored<std::string> creativeId{this, "CreativeId", Write::Once};
    Stored<std::string> mediaSource{this, "MediaSource", Write::Once};

    Stored<std::string> endFRForRecommendationBook{this, "EndFRForRecommendationBook", Write::Changed};
    Stored<std::string> recommendationBookAfterFR{this, "RecommendationBookAfterFR", Write::Changed};
    Stored<DateTime> firstLaunchDateTime{this, "FirstLaunchDateTime", Write::Changed};
    Stored<DateTime> webIntegrationLastRewardReceivedDate{this, "WebIntegrationLastRewardReceivedDate", Write::Changed};

    Stored<std::vector<LikeSave>, AsJsonText> likeSaves{this, "LikeSaves", Write::NonEmpty};
    Stored<std::vector<LikeSave>, AsJsonText> viewSaves{this, "ViewSaves", Write::NonEmpty};
    Stored<std::vector<std::string>> topUpLiveopsRewardsGained{this, "TopUpLiveopsRewardsGained"};

    Stored<std::vector<PushNotificationData>, AsJsonText> sheduledNotificationsData{this, "SheduledNotificationsData"};
    void AddScheduledNotification(PushNotificationData notification);  // replaces one with the same ID
    void RemoveScheduledNotification(const std::string& id);

    // The 31 days of the monthly check-in. A day counts as collected only in the month in which it was collected.
    Stored<std::vector<MonthlyCheckinDay>, AsJsonText> monthlyCheckinDays{this, "MonthlyCheckinDays"};
    void RefreshMonthlyCheckin();
    MonthlyCheckinDayState StateOfCheckinDay(int number) const;  // from 1
    void CollectMonthlyCheckinDay(int day);                      // from 1
    // The check-in goals: the entry for a goal of n days has the index n - 1.
    Stored<std::vector<MonthlyCheckinDay>, AsJsonText> monthlyCheckinGoals{this, "MonthlyCheckinGoals"};
    bool ClaimMonthlyCheckinGoal(int days);  // false if it isn't reached or was already taken this month
    int CountCheckedMonthlyDays() const;

    // For testers: deletes this section in the database but not in memory.
    void ClearCloudNode() { node.Remove(); }
};

}  // namespace Quenvel
