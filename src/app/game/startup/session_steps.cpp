#include "app/game/startup/session_steps.h"

#include "analytics/analytics_context.h"
#include "analytics/analytics_sender.h"
#include "analytics/events/session.h"
#include "analytics/session_trackers.h"
#include "core/config/user_segments.h"
#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "core/game_manager.h"
#include "core/memory_cleaner.h"
#include "core/time/game_time_service.h"
#include "core/time/timed_actions_service.h"
#include "economy/rewards/free_tickets_tracker.h"
#include "library/passes/running_passes.h"
#include "onboarding/links/deep_links.h"
#include "ui/reminders/notifications_service.h"
#include "ui/sound/sound_manager.h"
#include "userdata/cloud/cloud_platform_service.h"
#include "userdata/local_settings.h"
#include "userdata/sections/ads_data.h"
#include "userdata/sections/common_data.h"
#include "userdata/sections/currency_data.h"
#include "userdata/sections/engagement_data.h"
#include "userdata/sections/purchasing_data.h"
#include "userdata/sections/reader_data.h"
#include "userdata/sections/retention_data.h"
#include "userdata/sections/small_sections.h"
#include "userdata/user_data.h"

namespace Quenvel {

void AssignSegment(UserData& data) {
    const std::string forced =
        LocalSettings::controlSegmentation.Get() ? LocalSettings::testerSaveSegmentation.Get() : "";
    if (!forced.empty()) return data.ForceSegment(ConvertToSegmentEnum(forced));
    data.SetCurrentSegment(UserSegments::Choose(
        {.madePurchase = data.purchasingData.madePurchase, .sessionCount = data.retentionData.sessionCount}));
}

namespace {

void ReportSound(UserData&) {
    const SoundManager& sound = SoundManager::Get();
    const auto text = [](bool on) { return on ? "on" : "off"; };
    AnalyticsSender::SendEvent(events::SoundStatus(text(sound.AreSoundsOn()), text(sound.IsMusicOn()), "off"));
}

void ReportPauses(UserData&) {
    GameManager::Get().PauseChanged.Connect([](bool paused) {
        const AnalyticsContext& context = AnalyticsContext::Get();
        const std::optional<OpenBook> book = context.openBook ? context.openBook() : std::nullopt;
        AnalyticsSender::SendEvent(
            events::Pause(paused, book ? book->path : context.currentPlace,
                          NotificationsService::Get().AreNotificationsAllowed() ? "allowed" : "forbidden"));
    });
}

// Updates the login streak, and resets the daily limits if a new day has begun. Setting the clock back doesn't begin a
// new day, but the next midnight does.
void ResetDailyLimits(UserData& data) {
    const DateTime now = GameTimeService::Now();
    const DateTime last = data.retentionData.lastStartUpTime;
    spdlog::info("Today is {}, the last start was on {}", now.Format("yyyy-MM-dd"), last.Format("yyyy-MM-dd"));
    data.retentionData.SetLastStartUpTime(now);
    data.retentionData.UpdateLoginStreak(now);
    if (now.Midnight() <= last.Midnight()) return;
    data.adsData.currentAdsCooldownCount.Set(0);
    data.sevenDayData.receivedState.Set(false);
    data.commonData.darkRoomOpened.Set(false);
    data.commonData.spinShown.Set(false);
}

// The game may stay open for days. The date also changes when the player sets the clock. When the game returns from the
// background, this runs before the new session is counted.
void ResetDailyLimitsEveryDay(UserData& data) {
    ResetDailyLimits(data);
    const auto resetOnNewDay = [today = std::make_shared<DateTime>(GameTimeService::Now())] {
        if (today->IsSameDay(GameTimeService::Now())) return;
        *today = GameTimeService::Now();
        ResetDailyLimits(UserData::Get());
        EventsManager::Get().Publish(NewDayEvent());
    };
    TimedActionsService::Get().TickEvent.Connect(resetOnNewDay);
    GameManager::Get().PauseChanged.Connect([resetOnNewDay](bool paused) {
        if (!paused) resetOnNewDay();
    });
}

void EndFreeReading(UserData& data) {
    const DateTime now = GameTimeService::Now();
    ReaderData& reader = data.readerData;
    // If the clock was set back since the player received the last hours, the end moves back, too.
    const double ahead = reader.tempUnlimitedReaderExtendedAt->SecondsSince(now);
    if (reader.isTempUnlimitedReader && ahead > 0) {
        reader.tempUnlimitedReaderEndTime.Set(reader.tempUnlimitedReaderEndTime->PlusSeconds(-ahead));
        reader.tempUnlimitedReaderExtendedAt.Set(now);
    }
    if (reader.isTempUnlimitedReader && now > *reader.tempUnlimitedReaderEndTime) {
        reader.tempUnlimitedReaderEndTime.Set(DateTime());
        reader.isTempUnlimitedReader.Set(false);
    }
    if (reader.isFreeUnlimitedReader && now > *reader.freeTimeEndTimeStamp) {
        reader.isFreeUnlimitedReader.Set(false);
        reader.freeTimeEndTimeStamp.Set(DateTime());
        // The player keeps at least the tickets that were earned during free reading.
        const int earned = reader.freeTicketsEarned;
        reader.freeTicketsEarned.Set(0);
        data.currencyData.ticketsAmount.Set(std::max<int>(data.currencyData.ticketsAmount, earned));
    }
}

// The game may stay in the background for weeks, so free reading also ends when the player comes back.
void EndFreeReadingInTime(UserData& data) {
    EndFreeReading(data);
    GameManager::Get().PauseChanged.Connect([](bool paused) {
        if (!paused) EndFreeReading(UserData::Get());
    });
}

void OpenSession(UserData& data) {
    RetentionData& retention = data.retentionData;
    retention.appOpeningsCount.Add(1);
    Game::Make<ForegroundTimeTracker>(retention);
    Game::Make<SessionTimeTracker>(retention);
}

// If the last session ended inside a chapter, the main menu opens that book again, unless a link leads elsewhere.
void ResumeReading(UserData& data) {
    ProgressionData& progression = data.progressionData;
    const std::string reading = progression.currentID;  // "book|chapter"
    const LocalSettings::RunValues& run = LocalSettings::ThisRun();
    const bool isResumed = run.startingWindow.empty() && run.startingBookId.empty();
    GameManager::Get().PendingBookId = isResumed ? reading.substr(0, reading.rfind('|')) : "";
    if (reading.empty()) return;
    progression.lastID.Set(reading);
    progression.currentID.Set("");
    progression.spentDiamonds.Set(0);
}

// New accounts have no saves to transfer.
void MarkSavesTransferred(UserData& data) {
    if (!CloudPlatformService::Get().IsNewAccount() && data.configsSaveData.DataTransferAvailable())
        data.configsSaveData.MarkLocalSavesTransferred();
}

struct Step {
    const char* name;
    void (*run)(UserData&);
};
const Step steps[] = {
    {"pay segment", AssignSegment},
    {"memory cleaner", [](UserData&) { MemoryCleaner::Get().Start(); }},
    {"links", [](UserData&) { DeepLinks::Get().Apply(); }},
    {"timed actions", [](UserData&) { TimedActionsService::Get().StartLoop(); }},
    {"free tickets", [](UserData&) { Game::Make<FreeTicketsTracker>(); }},
    {"sound report", ReportSound},
    {"free reading", EndFreeReadingInTime},
    {"passes", [](UserData&) { RunningPasses::Get(); }},
    {"new day", ResetDailyLimitsEveryDay},
    {"session", OpenSession},         // its report contains the link's target
    {"pause reports", ReportPauses},  // after "session": a return after a long pause counts for the new one
    {"first launch", [](UserData&) { NotificationsService::Get().CheckFirstLaunchTime(); }},
    {"interrupted reading", ResumeReading},
    {"transfer of saves", MarkSavesTransferred},
};

}  // namespace

void RunSessionSteps() {
    for (const Step& step : steps) try {
            step.run(UserData::Get());
        } catch (const std::exception& error) {
            spdlog::error("Opening the session: {} failed: {}", step.name, error.what());
        }
}

}  // namespace Quenvel
