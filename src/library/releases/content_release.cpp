#include "library/releases/content_release.h"

#include "core/config/remote_config_provider.h"
#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "core/time/game_time_service.h"
#include "library/books_service.h"
#include "userdata/local_settings.h"
#include "userdata/sections/retention_data.h"
#include "userdata/sections/small_sections.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

constexpr int daysOfWeek = 7;
const LocalSetting<DateTime> lastDismissedDay{"NEW_RELEASES_PULSE_ANIMATION_SEEN"};

struct ReleaseConfig {
    int sessionNumber = 0;  // the player's session in which the calendar starts
    std::vector<ContentReleaseRecord> data;
};
BOOST_DESCRIBE_STRUCT(ReleaseConfig, (), (sessionNumber, data))

// Returns no records if the feature is off.
ReleaseConfig ReadConfig() {
    if (!RemoteConfigProvider::IsEnabled(keys::EnableContentRelease)) return {};
    return RemoteConfigProvider::GetOrDefault<ReleaseConfig>(keys::ContentReleaseData);
}
bool HasStarted(const ReleaseConfig& config) {
    return UserData::Get().retentionData.sessionCount >= config.sessionNumber;
}

// The player's first day is stored by the first call, and again if it turns out to be in the future because the clock
// was wrong.
DateTime FirstDay(const ReleaseConfig& config) {
    const DateTime now = GameTimeService::Now();
    if (!HasStarted(config)) return now;
    Stored<DateTime>& day = UserData::Get().contentReleaseUserData.contentReleaseStartDay;
    if (*day == DateTime() || *day > now) day.Set(now);
    return day;
}

}  // namespace

// --- Calculations ----------------------------------------------------------------------------------------------------

int WeekDayOf(DateTime day) { return static_cast<int>(day.WeekDay().iso_encoding()) - 1; }

int PublishingDay(const ContentReleaseRecord& record, DateTime firstDay) {
    const int day = (record.publishingFrequency + WeekDayOf(firstDay) - 1) % daysOfWeek;
    return day < 0 ? day + daysOfWeek : day;
}

std::optional<int> CountReleasedChapters(const ContentReleaseRecord& record, DateTime firstDay, DateTime now) {
    if (now < firstDay) return std::nullopt;
    int wait = (record.publishingFrequency - 1) % daysOfWeek;  // days until the first new chapters
    if (wait <= 0) wait += daysOfWeek;
    const auto days = static_cast<int>(std::chrono::floor<std::chrono::days>(now - firstDay).count());
    const int weeks = days < wait ? 0 : (days - wait) / daysOfWeek + 1;
    return record.startChapters + weeks * record.publishingChapters;
}

WeeklyChapters ChaptersOfTheWeek(const ContentReleaseRecord& record, DateTime firstDay, DateTime now,
                                 int releasedChapters, int allChapters) {
    const double hour = firstDay.SecondsSince(firstDay.Midnight());
    const int day = PublishingDay(record, firstDay) - WeekDayOf(now);
    const int count = record.publishingChapters;
    if (now >= now.Midnight().PlusDays(day).PlusSeconds(hour))
        return {true, std::clamp(releasedChapters - count + 1, 1, std::max(releasedChapters, 1)), releasedChapters};
    return {false, releasedChapters + 1,
            std::clamp(releasedChapters + count, releasedChapters + 1, std::max(allChapters, releasedChapters + 1))};
}

// Looks no further than the Sunday after `from`.
std::optional<DateTime> FindMarkedDay(DateTime from, std::optional<DateTime> dismissed,
                                      const std::function<bool(int weekDay)>& hasReleases) {
    constexpr int daysAhead = 5;
    for (int i = 0; i < daysAhead; ++i) {
        const DateTime day = from.PlusDays(i);
        if (dismissed && dismissed->DayOfYear() == day.DayOfYear()) return std::nullopt;
        if (hasReleases(WeekDayOf(day))) return day;
        if (WeekDayOf(day.PlusDays(1)) == 0) return std::nullopt;
    }
    return std::nullopt;
}

// --- The calendar of this player -------------------------------------------------------------------------------------

bool ContentReleases::AreShown() { return HasStarted(ReadConfig()) && !OfTheWeek().empty(); }

std::vector<GameBook*> ContentReleases::OnDay(int weekDay) {
    const ReleaseConfig config = ReadConfig();
    const BooksService& library = BooksService::Get();
    std::vector<GameBook*> books;
    for (const ContentReleaseRecord& record : config.data) {
        GameBook* const book = library.TryGetBook(record.bookId);
        if (book && !library.IsBookHidden(*book) && !book->record.isFinished &&
            PublishingDay(record, FirstDay(config)) == weekDay)
            books.push_back(book);
    }
    return books;
}

std::vector<GameBook*> ContentReleases::OfTheWeek() {
    const int yesterday = WeekDayOf(GameTimeService::Now().PlusDays(-1));
    std::vector<GameBook*> all;
    for (int i = 0; i < daysOfWeek; ++i) {
        const std::vector<GameBook*> books = OnDay((yesterday + i) % daysOfWeek);
        all.insert(all.end(), books.begin(), books.end());
    }
    return all;
}

WeeklyChapters ContentReleases::ChaptersOf(const GameBook& book) {
    const ReleaseConfig config = ReadConfig();
    const auto record = std::ranges::find(config.data, book.Id(), &ContentReleaseRecord::bookId);
    if (record == config.data.end()) return {true, 1, book.ChapterCount()};
    return ChaptersOfTheWeek(*record, FirstDay(config), GameTimeService::Now(), book.ChapterCount(),
                             book.MaxAmountOfChapters());
}

std::optional<DateTime> ContentReleases::MarkedDay() {
    const DateTime dismissed = lastDismissedDay.Get();
    return FindMarkedDay(GameTimeService::Now().PlusDays(1),
                         dismissed == DateTime() ? std::nullopt : std::optional(dismissed),
                         [](int weekDay) { return !OnDay(weekDay).empty(); });
}

void ContentReleases::DismissMarkedDay(DateTime day) {
    lastDismissedDay.Set(day);
    EventsManager::Get().Publish(NewReleasesPulseOffEvent());
}

bool ContentReleases::Apply(const std::vector<GameBook*>& books) {
    const ReleaseConfig config = ReadConfig();
    bool hasNewChapters = false;
    for (GameBook* const book : books) {
        const auto record = std::ranges::find(config.data, book->Id(), &ContentReleaseRecord::bookId);
        if (record == config.data.end()) continue;
        const bool isInChapter = book->Saves().CurrentProgress() != BookSaveData::StartOfChapter;
        // Not `ChapterProgress()`: the player may have read further on another device.
        const int progress = std::min<int>(book->Saves().currentChapterProgress, book->MaxAmountOfChapters());
        const int started = progress + (isInChapter ? 1 : 0);
        const int released = CountReleasedChapters(*record, FirstDay(config), GameTimeService::Now()).value_or(0);
        const int available = std::max(released, started);
        const int before = book->ChapterCount();
        if (!book->HasCalendar() || available > before) book->ReleaseChapters(available);
        hasNewChapters = hasNewChapters || book->ChapterCount() > before;
    }
    return hasNewChapters;
}

}  // namespace Quenvel
