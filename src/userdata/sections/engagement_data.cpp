#include "userdata/sections/engagement_data.h"

#include "core/config/user_segments.h"
#include "core/time/game_time_service.h"
#include "userdata/user_data.h"

namespace Quenvel {

void SevenDaysData::AdvanceDay() {
    dayCounter.Add(1);
    receivedState.Set(true);
}

void SevenDaysData::ResetProgress(bool alsoDay) {
    receivedState.Set(false);
    if (alsoDay) dayCounter.Set(0);
}

double DailySpinData::SecondsUntilNextSpin() const {
    return nextSpinTimestamp == DateTime() ? 0 : nextSpinTimestamp->SecondsSince(GameTimeService::Now());
}

void DailySpinData::MakeSpinAvailableNow() { nextSpinTimestamp.Set(GameTimeService::Now()); }

bool DailySpinData::TryMakeSpinAvailable() {
    if (GameTimeService::Now() < nextSpinTimestamp) return false;
    RefreshSpinDay();
    return true;
}

void DailySpinData::RefreshSpinDay() {
    if (firstSpinToday->PlusSeconds(24 * 3600) < GameTimeService::Now()) todaySpined.Set(0);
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
