#include "userdata/sections/engagement_data.h"

#include "core/config/user_segments.h"
#include "core/time/game_time_service.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {
constexpr double maxWait = 24 * 3600;  // seconds between two spins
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

// Limits the wait, because the stored time can be far ahead after the clock was set back.
double DailySpinData::SecondsUntilNextSpin() const {
    if (nextSpinTimestamp == DateTime()) return 0;
    return std::min(maxWait, nextSpinTimestamp->SecondsSince(GameTimeService::Now()));
}

void DailySpinData::MakeSpinAvailableNow() { nextSpinTimestamp.Set(GameTimeService::Now()); }

bool DailySpinData::TryMakeSpinAvailable() {
    const DateTime latest = GameTimeService::Now().PlusSeconds(maxWait);
    if (nextSpinTimestamp > latest) nextSpinTimestamp.Set(latest);
    if (GameTimeService::Now() < nextSpinTimestamp) return false;
    RefreshSpinDay();
    return true;
}

void DailySpinData::RefreshSpinDay() {
    const DateTime now = GameTimeService::Now();
    if (firstSpinToday > now) firstSpinToday.Set(now);
    if (firstSpinToday->PlusSeconds(maxWait) < now) todaySpined.Set(0);
    watchedAd.Set(false);
}

void DailySpinData::RegisterSpin() {
    RefreshSpinDay();  // the wheel may have been open since yesterday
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
