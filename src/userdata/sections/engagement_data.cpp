#include "userdata/sections/engagement_data.h"

#include "core/config/user_segments.h"
#include "core/time/game_time_service.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {
constexpr double longestWait = 24 * 3600;  // between two turns of the wheel
}

void SevenDaysData::AdvanceDay() {
    dayCounter.Add(1);
    receivedState.Set(true);
    receivedDate.Set(GameTimeService::Now());
}

void SevenDaysData::ResetProgress(bool alsoDay) {
    receivedState.Set(false);
    receivedDate.Set(DateTime());
    if (alsoDay) dayCounter.Set(0);
}

// After the clock was set back nobody waits longer than who turns now.
double DailySpinData::SecondsUntilNextSpin() const {
    if (nextSpinTimestamp == DateTime()) return 0;
    return std::min(longestWait, nextSpinTimestamp->SecondsSince(GameTimeService::Now()));
}

void DailySpinData::MakeSpinAvailableNow() { nextSpinTimestamp.Set(GameTimeService::Now()); }

bool DailySpinData::TryMakeSpinAvailable() {
    const DateTime latest = GameTimeService::Now().PlusSeconds(longestWait);
    if (nextSpinTimestamp > latest) nextSpinTimestamp.Set(latest);
    if (GameTimeService::Now() < nextSpinTimestamp) return false;
    RefreshSpinDay();
    return true;
}

void DailySpinData::RefreshSpinDay() {
    const DateTime now = GameTimeService::Now();
    if (firstSpinToday > now) firstSpinToday.Set(now);
    if (firstSpinToday->PlusSeconds(longestWait) < now) todaySpined.Set(0);
    watchedAd.Set(false);
}

void DailySpinData::RegisterSpin() {
    const DateTime now = GameTimeService::Now();
    const bool counts = todaySpined < UserSegments::GetDailySpinLimit(UserData::Get().currentSegment);
    if (counts) {
        if (todaySpined < 1) firstSpinToday.Set(now);
        todaySpined.Add(1);
    }
    nextSpinTimestamp.Set(now.PlusSeconds((counts ? 2 : 24) * 3600));
}

DailyTaskLootBoxDataProgress DailyTaskLootBoxData::Progress() const {
    const auto* const progress = dailyTaskLootBox.Find("LootBox");
    return progress ? *progress : DailyTaskLootBoxDataProgress();
}

}  // namespace Quenvel
