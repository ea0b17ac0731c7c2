#pragma once

#include <string>
#include <vector>

#include "userdata/stored.h"

namespace Quenvel {

// Where the player came from, according to our own server. `dataFromPushApiFirstReceivedDate` is the time of the first
// request.
class AttributionFromPushApiUserData : public Section {
  public:
    using Section::Section;

    Stored<std::string> campaignNameFromPushApi{this, "CampaignNameFromPushApi", Write::NonEmpty};
    Stored<std::string> creativeIdFromPushApi{this, "CreativeIdFromPushApi", Write::NonEmpty};
    Stored<std::string> mediaSourceFromPushApi{this, "MediaSourceFromPushApi", Write::NonEmpty};
    Stored<bool> dataFromPushApiReceived{this, "DataFromPushApiReceived", Write::Changed};
    Stored<DateTime> dataFromPushApiFirstReceivedDate{this, "DataFromPushApiFirstReceivedDate", Write::Changed};
};

struct LoginStreak {
    int days = 0;
    DateTime lastLogin;
};
BOOST_DESCRIBE_STRUCT(LoginStreak, (), (days, lastLogin))

// The player's days, starts of the game, sessions and their lengths.
class RetentionData : public Section {
  public:
    using Section::Section;

    Stored<DateTime> dateOfRetention{this, "DateOfRetention"};  // the player's first day
    Stored<int> daysFromRetention{this, "DaysFromRetention"};
    Stored<int> appOpeningsCount{this, "AppOpeningsCount"};
    Stored<int> retentionTimeInSeconds{this, "RetentionTimeInSeconds"};
    Stored<DateTime> lastStartUpTime{this, "LastStartUpTime"};
    Stored<DateTime> lastUniqStartTime{this, "LastUniqStartTime"};
    void SetLastStartUpTime(DateTime now);

    Stored<int> sessionCount{this, "SessionCount"};
    Stored<int> sessionsInDay{this, "SessionsInDay"};
    Stored<std::vector<int>> sessionLengthInSeconds{this, "SessionLengthInSeconds"};  // of the first five sessions
    Stored<DateTime> startSessionTime{this, "StartSessionTime"};
    Stored<DateTime> pauseSessionTime{this, "PauseSessionTime"};
    void RegisterNewSession();
    void RecordSessionLength(int seconds);

    // Consecutive days with a login.
    Stored<int, AsJsonText> currentConsequentlyDaysStreak{this, "CurrentConsequentlyDaysStreak"};
    Stored<int, AsJsonText> maximumConsequentlyDaysStreak{this, "MaximumConsequentlyDaysStreak"};
    Stored<DateTime> lastLoginDate{this, "LastLoginDate"};
    Stored<LoginStreak, AsJsonText> previousStreak{this, "PreviousStreak"};  // the one before the last gap
    void UpdateLoginStreak(DateTime now);

    Stored<std::string> marketingContactId{this, "MarketingContactId", Write::Changed};
    Stored<std::string> userMail{this, "UserMail", Write::Changed};
    Stored<std::string> countryCode{this, "CountryCode", Write::NonEmpty};  // unknown while the device is offline

    AttributionFromPushApiUserData attributionFromPushApiData{this, "AttributionFromPushApiData"};
};

}  // namespace Quenvel
