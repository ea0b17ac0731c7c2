#include "analytics/session_trackers.h"

#include <cmath>
#include <numeric>

#include "analytics/analytics_sender.h"
#include "analytics/events/session.h"
#include "core/game_manager.h"
#include "core/time/date_time_utils.h"
#include "core/time/game_time_service.h"
#include "userdata/sections/retention_data.h"

namespace Quenvel {

namespace {

constexpr double maxPauseSeconds = 5 * 60;
constexpr double secondsPerDay = 24 * 60 * 60;

int WholeSeconds(DateTime from, DateTime to) { return static_cast<int>(DateTimeUtils::SecondsBetween(from, to)); }

// Saves the player's first day, and reports a player who returns after 1, 7 or 30 days.
void TrackRetention(RetentionData& data) {
    const DateTime now = GameTimeService::Now();
    const auto report = [&data](int reached, std::string_view name) {
        data.daysFromRetention.Set(reached);
        AnalyticsSender::SendEvent(events::Retention(name));
    };
    if (*data.dateOfRetention == DateTime()) {
        data.dateOfRetention.Set(now);
        AnalyticsSender::SetUserProperty(properties::RetentionDate(now));
    } else {
        const double days = DateTimeUtils::SecondsBetween(data.dateOfRetention, now) / secondsPerDay;
        if (days >= 1 && days <= 2 && data.daysFromRetention < 1) {
            report(1, "d1_next_day_retention");
            const std::vector<int>& lengths = data.sessionLengthInSeconds;
            AnalyticsSender::SetUserProperty(
                properties::FirstDaySessionTime(std::accumulate(lengths.begin(), lengths.end(), 0, Sum<int>)));
        } else if (days >= 7 && data.daysFromRetention < 7) {
            report(7, "retention_d7");
        } else if (days >= 30 && data.daysFromRetention < 30) {
            report(30, "retention_d30");
        }
    }

    if (std::floor(DateTimeUtils::SecondsBetween(data.lastUniqStartTime, now)) > secondsPerDay) {
        data.lastUniqStartTime.Set(now);
        AnalyticsSender::SetUserProperty(properties::UniqueStart());
    }
    AnalyticsSender::SetUserProperty(properties::DaysAfterInstall(
        static_cast<int>(DateTimeUtils::SecondsBetween(data.dateOfRetention, now) / secondsPerDay)));
}

}  // namespace

ForegroundTimeTracker::ForegroundTimeTracker(RetentionData& retention)
    : data(retention), periodStart(GameTimeService::Now()) {
    GameManager::Get().PauseChanged.Connect(this, &ForegroundTimeTracker::OnPauseChanged);
}

void ForegroundTimeTracker::OnPauseChanged(bool paused) {
    const DateTime now = GameTimeService::Now();
    if (paused) data.retentionTimeInSeconds.Add(WholeSeconds(periodStart, now));
    periodStart = now;
}

SessionTimeTracker::SessionTimeTracker(RetentionData& retention) : data(retention) {
    GameManager::Get().PauseChanged.Connect(this, &SessionTimeTracker::SetPaused);
    const bool wasPaused = *data.pauseSessionTime != DateTime();
    if (*data.startSessionTime != DateTime() && wasPaused)
        Resume();
    else
        StartNewSession();
}

void SessionTimeTracker::StartNewSession() {
    data.RegisterNewSession();  // reports the length of the last session, so its times must still be there
    data.startSessionTime.Set(GameTimeService::Now());
    if (*data.pauseSessionTime != DateTime()) data.pauseSessionTime.Set(DateTime());
    TrackRetention(data);
}

void SessionTimeTracker::SetPaused(bool paused) {
    if (!paused) {
        Resume();
        return;
    }
    data.pauseSessionTime.Set(GameTimeService::Now());
    data.RecordSessionLength(WholeSeconds(data.startSessionTime, data.pauseSessionTime));
}

void SessionTimeTracker::Resume() {
    if (*data.pauseSessionTime == DateTime()) return;
    if (DateTimeUtils::SecondsBetween(data.pauseSessionTime, GameTimeService::Now()) >= maxPauseSeconds)
        StartNewSession();
    else
        data.pauseSessionTime.Set(DateTime());
}

}  // namespace Quenvel
