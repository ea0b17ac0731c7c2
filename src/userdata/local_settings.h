#pragma once

#include <string>
#include <vector>

#include "core/game.h"
#include "engine/events/signal.h"
#include "engine/loop/task.h"
#include "engine/text/date_time.h"

namespace Quenvel {

// One value that is kept on the device. An unreadable one counts as absent.
template <class T>
struct LocalSetting {
    const char* key;
    T whenAbsent{};

    T Get() const;
    void Set(const T& value) const;
};

// What belongs to this device and not to the player.
//     if (LocalSettings::skipInterstitialAd.Get()) …
//     LocalSettings::ThisRun().startingBookId = bookId;
namespace LocalSettings {

inline const LocalSetting<std::string> lastSelectedLanguage{"last_selected_language", "en"};
inline const LocalSetting<int> currentLoadingScreenIndex{"LAST_SAVED_LOADING_SCREEN_INDEX", -1};
inline const LocalSetting<DateTime> rateUsDateShow{"RateUsDateShow"};
inline const LocalSetting<double> rewardAdRevenue{"reward_ad_revenue"};  // not reported yet
inline const LocalSetting<double> interstitialAdRevenue{"interstitial_ad_revenue"};
inline const LocalSetting<bool> linkedUser{"linked_user"};  // the account can be found again from this device
inline const LocalSetting<bool> deleteAccountRequestSent{"DeleteAccountRequestSent"};
inline const LocalSetting<int> userCountSaveSession{"UserCountSaveSession"};
inline const LocalSetting<std::string> bundleVersion{"BundleVersion"};  // of the content, in place of the current one

// For testers.
inline const LocalSetting<bool> fastDialogsSkip{"FastDialogsSkip"};
inline const LocalSetting<bool> jumpChoiceToChoice{"JumpChoiceToChoice"};
inline const LocalSetting<bool> jumpPayChoiceToPayChoice{"JumpPayChoiceToPayChoice"};
inline const LocalSetting<bool> skipInterstitialAd{"SkipInterstitialAd"};
inline const LocalSetting<bool> ignoreRestartBookAd{"IgnoreRestartBookAd"};
inline const LocalSetting<bool> useModernConfigsWindow{"UseModernConfigsWindow", true};
inline const LocalSetting<bool> skipOnboarding{"SkipOnboarding"};
inline const LocalSetting<bool> controlSegmentation{"ControlSegmentation"};
inline const LocalSetting<std::string> testerSaveSegmentation{"TesterSegmentation"};
inline const LocalSetting<bool> ignoreLocalizedTag{"IgnoreLocalizedTag"};
inline const LocalSetting<bool> showOnlyErrorLogs{"ShowOnlyErrorLogs"};
inline const LocalSetting<DateTime> lastInputLocalTime{"LastInputLocalTime"};
inline const LocalSetting<int> cheatNextLoading{"CheatNextLoading"};  // a stage of the start that shall hang

// Gone with the process.
struct RunValues {
    int clearCacheTime = 7 * 24 * 3600;  // seconds after which unused files go
    std::string startingWindow;          // from a link; taken once
    std::string startingBookId;
    bool storySceneWasOpened = false;
    bool canShowRecommendationsWindow = false;
    bool canShowDaySevenWindowAfterOnboarding = true;
    bool loadBooksBundleFailed = false;
    int reportForSessionCount = 0;

    bool chatsLoaded = false;
    bool chatsSwiperTutorialShown = false;
    std::string chatPlayerUsername;

    std::string lastPurchasedInappUuid;
    std::string lastPurchasedVipUuid;
    std::string lastPurchasedPremiumUuid;
    std::string lastPurchasedUltimateUuid;

    bool isTester = false;
    bool useLocalTime = false;
    std::string testerSysData;  // JSON of an address look-up

    std::string apiToken;  // proves to our servers who the player is; never written anywhere
    std::string campaignName, creativeId, mediaSource;
    bool attributionAnswered = true;  // not from the question until the answer

    Signal<float, float> MadePaidAnswerChanged;  // where on the screen
};
inline RunValues& ThisRun() { return Game::The<RunValues>(); }

// Where the player came from: as our own server knows it, else as the attribution service said in this run.
std::string CampaignName();
std::string CreativeId();
std::string MediaSource();
// Waits until it is known which advertisement brought the player, if any did. False when that took longer.
Task<bool> CreativeKnown(double seconds);

int RequestTimeout();  // seconds
// The player's first paid answer. Later ones change nothing.
void MakePaidAnswer(float x, float y);

}  // namespace LocalSettings

}  // namespace Quenvel
