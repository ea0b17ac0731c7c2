#pragma once

#include <cstdint>
#include <string>

// Events that consist of flags, numbers and texts only. An event that needs a feature's own types is declared in that
// feature.
namespace Quenvel {

// Start-up and scenes.
struct StartupProgressEvent {
    float progress = 0;
};
struct MenuSceneLoadingEvent {};
struct SceneClosingEvent {};  // closes all windows except those that outlive a scene
struct ChapterLoadingStartedEvent {};
// Published when the date has changed: at midnight, when the player comes back to the game after it, or when the clock
// was set. The daily limits are already reset.
struct NewDayEvent {};

// Library.
struct ShowForYouTabEvent {};
struct NewReleasesPulseOffEvent {};
struct BookOpeningEvent {};  // a book is opened from the menu
struct BookChapterOpenedEvent {
    int chapter = 0;  // from 1
};
struct GenreSelectedEvent {
    std::string genre;
};

// Story.
struct DialogLineShownEvent {};
struct GoBackEvent {};
struct GoBackButtonVisibilityEvent {
    bool shown = false;
};
struct TopPanelButtonsVisibilityEvent {
    bool shown = false;
};
struct SpeakerShownEvent {
    std::string speakerId;
};
struct ChoiceMenuShownEvent {
    bool shown = false;
};
struct ChapterSavesAdvancedEvent {};

// Offers, rewards and passes.
struct RewardedAdAvailableEvent {};
struct RewardedAdWatchedEvent {};
struct RemindMeNotificationScheduledEvent {};
struct TopUpRewardClaimedEvent {};
struct BingeReadingPassStatusChanged {
    std::string bookId;  // empty if a pass has expired
};
struct ChallengesActivatedEvent {};
struct ChallengesProgressChangedEvent {};

// Testing.
struct CheatsStyleChangedEvent {};

// Measurements for analytics.
struct LoadTimeMeasuredEvent {
    std::string group, measure, value, extra;
};
struct ElapsedTimeEvent {
    std::string step;
    std::int64_t milliseconds = 0;
};
struct ServicesInitTimeoutEvent {
    std::string services;
};

}  // namespace Quenvel
