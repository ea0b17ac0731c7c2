#pragma once

#include <memory>
#include <string>
#include <vector>

#include "core/config/pay_segment.h"
#include "userdata/stored.h"

namespace Quenvel {

class AchievementsProgressStore;
class AdsData;
class BookPassSaves;
class BookPassV7SaveData;
class BookPassV8SaveData;
class BooksSaveData;
class ChallengesData;
class ChatsData;
class ChoicePriceServiceData;
class CommonData;
class ConfigsSaveData;
class ContentReleaseUserData;
class CurrencyData;
class DailySpinData;
class DailyTaskLootBoxData;
class OffersData;
class OnboardingData;
class PremiumData;
class ProgressionData;
class PurchasingData;
class RateData;
class ReaderData;
class RetentionData;
class SevenDaysData;
class ShopData;

// The player's data, which `UserDataService` loads. To use a section, include its header from userdata/sections.
//     UserData::Get().currencyData.AddDiamonds(5);
class UserData final : public Section {
  public:
    UserData();
    // Until the player's data is loaded, `Get` throws and `Find` returns nullptr.
    static UserData& Get();
    static UserData* Find();

    Stored<std::string> username{this, "name"};
    Stored<std::string> deviceID{this, "device_id"};
    Stored<std::string> platformAccountId{this, "platform_account_id"};
    Stored<std::string> userGuid{this, "userGuid", Write::Once};
    Followed<std::string> customUserName{this, "CustomUserName"};
    Followed<std::string> subscriptionServiceUserId{this, "sub_id", Write::NonEmpty};

    Stored<PaySegment> currentSegment{this, "CurrentSegment"};
    // Replaces a payer's segment with the one that is closest to the total paid so far.
    void SetCurrentSegment(PaySegment segment);
    void ForceSegment(PaySegment segment);

  private:
    Section userdata{this, "userdata"};
    std::vector<std::shared_ptr<void>> sections;
    template <class T>
    T& Add(const char* sectionKey);

  public:
    Stored<std::vector<std::string>> installationIds{&userdata, "InstallationIds"};
    CurrencyData& currencyData = Add<CurrencyData>("currencyData");
    CommonData& commonData = Add<CommonData>("commonData");
    PremiumData& premiumData = Add<PremiumData>("premiumData");
    PurchasingData& purchasingData = Add<PurchasingData>("purchasingData");
    OnboardingData& onboardingData = Add<OnboardingData>("onboardingData");
    ReaderData& readerData = Add<ReaderData>("readerData");
    AdsData& adsData = Add<AdsData>("adsData");
    RetentionData& retentionData = Add<RetentionData>("retentionData");
    RateData& rateData = Add<RateData>("rateData");
    DailySpinData& dailySpinData = Add<DailySpinData>("dailySpinData");
    ProgressionData& progressionData = Add<ProgressionData>("progressionData");
    OffersData& offerData = Add<OffersData>("offerData");
    DailyTaskLootBoxData& dailyTaskLootBoxData = Add<DailyTaskLootBoxData>("dailyTaskLootBoxData");
    BooksSaveData& booksSaves = Add<BooksSaveData>("booksSaves");
    SevenDaysData& sevenDayData = Add<SevenDaysData>("sevenDayData");
    ShopData& shopData = Add<ShopData>("shopData");
    ChallengesData& newChallengesData = Add<ChallengesData>("newChallengesData");
    ConfigsSaveData& configsSaveData = Add<ConfigsSaveData>("configsSaveData");
    ChoicePriceServiceData& choicePriceServiceData = Add<ChoicePriceServiceData>("choicePriceServiceData");
    AchievementsProgressStore& achievementsSavesData = Add<AchievementsProgressStore>("achievementsSavesData");
    BookPassV7SaveData& bookPassV7SaveData = Add<BookPassV7SaveData>("bookPassV7SaveData");
    BookPassV8SaveData& bookPassV8SaveData = Add<BookPassV8SaveData>("bookPassV8SaveData");
    BookPassSaves& bookPassData = Add<BookPassSaves>("bookPassData");
    ContentReleaseUserData& contentReleaseUserData = Add<ContentReleaseUserData>("contentReleaseUserData");
    ChatsData& chatsData = Add<ChatsData>("chatsData");
};

}  // namespace Quenvel
