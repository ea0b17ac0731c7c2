#pragma once

#include <string>
#include <vector>

#include "core/game.h"
#include "engine/events/signal.h"
#include "engine/loop/task.h"
#include "engine/text/date_time.h"

namespace Quenvel {

// A value that is stored on the device. `Get` returns the default if the value is missing or unreadable. Flags are
// stored as "True" and "False", numbers with a fraction as text, and dates as their ticks.
template <class T>
struct LocalSetting {
    const char* key;
    T defaultValue{};

    T Get() const;
    void Set(const T& value) const;
};

// Settings that belong to this device rather than to the player.
//     if (LocalSettings::skipInterstitialAd.Get()) …
//     LocalSettings::ThisRun().startingBookId = bookId;
namespace LocalSettings {

inline const LocalSetting<std::string> lastSelectedLanguage{"last_selected_language", "en"};
inline const LocalSetting<int> currentLoadingScreenIndex{"LAST_SAVED_LOADING_SCREEN_INDEX", -1};
inline const LocalSetting<DateTime> rateUsDateShow{"RateUsDateShow"};
inline const LocalSetting<double> rewardAdRevenue{"reward_ad_revenue"};  // not reported yet
inline const LocalSetting<double> interstitialAdRevenue{"interstitial_ad_revenue"};
inline const LocalSetting<bool> linkedUser{"linked_user"};  // this device can sign in to the account again
inline const LocalSetting<int> deleteAccountRequestSent{"DeleteAccountRequestSent"};  // 1 or 0
inline const LocalSetting<int> userCountSaveSession{"UserCountSaveSession"};
inline const LocalSetting<std::string> bundleVersion{"BundleVersion"};  // replaces the current content version if set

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
inline const LocalSetting<int> showOnlyErrorLogs{"ShowOnlyErrorLogs"};            // 1 or 0
inline const LocalSetting<std::string> lastInputLocalTime{"LastInputLocalTime"};  // a date as JSON
inline const LocalSetting<int> cheatNextLoading{"CheatNextLoading"};  // a `StartupDelayPoint`, delays the next start

// Values that last until the program ends.
struct RunValues : Singleton<RunValues> {
    int clearCacheTime = 7 * 24 * 3600;  // seconds until an unused file is deleted
    std::string startingWindow;          // from a link; cleared once the menu has opened it
    std::string startingBookId;
    bool storySceneWasOpened = false;
    bool canShowRecommendationsWindow = false;
    bool canShowDaySevenWindowAfterOnboarding = true;
    bool loadBooksBundleFailed = false;
    int reportForSessionCount = 0;

    bool chatsSwiperTutorialShown = false;
    struct {
        bool fastMode = false, jumpChoiceToChoice = false, jumpPaidToPaid = false;
    } chatsForTesters;

    std::string lastPurchasedInappUuid;
    std::string lastPurchasedVipUuid;
    std::string lastPurchasedPremiumUuid;
    std::string lastPurchasedUltimateUuid;

    bool isTester = false;
    bool useLocalTime = false;
    std::string testerSysData;  // JSON as from the address lookup

    std::string apiToken;  // authenticates the player at our servers; never store or log it
    std::string campaignName, creativeId, mediaSource;
    bool isAttributionInFlight = false;  // a request to the attribution service is in flight

    Signal<float, float> MadePaidAnswerChanged;  // with the position on the screen
};
inline RunValues& ThisRun() { return RunValues::Get(); }

// Where the player came from: according to our own server, or else to the attribution service in this run.
std::string CampaignName();
std::string CreativeId();
std::string MediaSource();
// Waits until the creative is known or the attribution service has responded. Returns false on timeout. `seconds` are
// real time.
Task<bool> WaitForCreativeId(double seconds);

int RequestTimeout();  // seconds
// Records that the player has paid for an answer. Does nothing after the first time.
void MakePaidAnswer(float x, float y);

}  // namespace LocalSettings

}  // namespace Quenvel
