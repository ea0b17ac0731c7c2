#pragma once

#include <string>
#include <vector>

#include "core/config/pay_segment.h"
#include "userdata/books/books_save_data.h"
#include "userdata/sections/ads_data.h"
#include "userdata/sections/book_pass_data.h"
#include "userdata/sections/challenges_data.h"
#include "userdata/sections/chats_data.h"
#include "userdata/sections/common_data.h"
#include "userdata/sections/currency_data.h"
#include "userdata/sections/engagement_data.h"
#include "userdata/sections/offers_data.h"
#include "userdata/sections/onboarding_data.h"
#include "userdata/sections/premium_data.h"
#include "userdata/sections/purchasing_data.h"
#include "userdata/sections/reader_data.h"
#include "userdata/sections/retention_data.h"
#include "userdata/sections/shop_data.h"
#include "userdata/sections/small_sections.h"
#include "userdata/stored.h"

namespace Quenvel {

// All that is known of the player, from `UserDataService`.
//     UserData::Get().currencyData.AddDiamonds(5);
class UserData final : public Section {
  public:
    // Once the player's data is loaded. `Find` gives none before that.
    static UserData& Get() { return *Find(); }
    static UserData* Find();

    Stored<std::string> username{this, "name"};
    Stored<std::string> deviceID{this, "device_id"};
    Stored<std::string> platformAccountId{this, "platform_account_id"};
    Stored<std::string> userGuid{this, "userGuid", Write::Once};
    Followed<std::string> customUserName{this, "CustomUserName"};
    Followed<std::string> subscriptionServiceUserId{this, "sub_id", Write::Given};

    Stored<PaySegment> currentSegment{this, "CurrentSegment"};
    // A payer's segment follows what was paid so far.
    void SetCurrentSegment(PaySegment segment);
    void ForceSegment(PaySegment segment);

  private:
    Section userdata{this, "userdata"};

  public:
    Stored<std::vector<std::string>> installationIds{&userdata, "InstallationIds"};
    CurrencyData currencyData{&userdata, "currencyData"};
    CommonData commonData{&userdata, "commonData"};
    PremiumData premiumData{&userdata, "premiumData"};
    PurchasingData purchasingData{&userdata, "purchasingData"};
    OnboardingData onboardingData{&userdata, "onboardingData"};
    ReaderData readerData{&userdata, "readerData"};
    AdsData adsData{&userdata, "adsData"};
    RetentionData retentionData{&userdata, "retentionData"};
    RateData rateData{&userdata, "rateData"};
    DailySpinData dailySpinData{&userdata, "dailySpinData"};
    ProgressionData progressionData{&userdata, "progressionData"};
    OffersData offerData{&userdata, "offerData"};
    DailyTaskLootBoxData dailyTaskLootBoxData{&userdata, "dailyTaskLootBoxData"};
    BooksSaveData booksSaves{&userdata, "booksSaves"};
    SevenDaysData sevenDayData{&userdata, "sevenDayData"};
    ShopData shopData{&userdata, "shopData"};
    ChallengesData newChallengesData{&userdata, "newChallengesData"};
    ConfigsSaveData configsSaveData{&userdata, "configsSaveData"};
    ChoicePriceServiceData choicePriceServiceData{&userdata, "choicePriceServiceData"};
    AchievementsProgressStore achievementsSavesData{&userdata, "achievementsSavesData"};
    BookPassV7SaveData bookPassV7SaveData{&userdata, "bookPassV7SaveData"};
    BookPassV8SaveData bookPassV8SaveData{&userdata, "bookPassV8SaveData"};
    BookPassSaves bookPassData{&userdata, "bookPassData"};
    ContentReleaseUserData contentReleaseUserData{&userdata, "contentReleaseUserData"};
    ChatsData chatsData{&userdata, "chatsData"};
};

}  // namespace Quenvel
