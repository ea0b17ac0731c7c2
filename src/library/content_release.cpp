#include "library/content_release.h"

#include "core/config/remote_config_provider.h"
#include "core/time/game_time_service.h"
#include "library/game_book.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

constexpr int daysOfWeek = 7;

struct ContentReleases {
    int sessionNumber = 0;  // from which the calendar runs for a player
    std::vector<ContentReleaseRecord> data;
};
BOOST_DESCRIBE_STRUCT(ContentReleases, (), (sessionNumber, data))

// It is set when the calendar is first asked.
DateTime FirstDay(int sessionNumber) {
    UserData& data = UserData::Get();
    if (data.retentionData.sessionCount < sessionNumber) return GameTimeService::Now();
    Stored<DateTime>& day = data.contentReleaseUserData.contentReleaseStartDay;
    if (*day == DateTime()) day.Set(GameTimeService::Now());
    return day;
}

}  // namespace

std::string ContentReleaseRecord::JsonKey(std::string_view member) {
    std::string key;
    for (const char letter : member) {
        if (letter >= 'A' && letter <= 'Z') key += '_';
        key += letter;
    }
    return key;
}

std::optional<int> CountReleasedChapters(const ContentReleaseRecord& record, DateTime firstDay, DateTime now) {
    if (now < firstDay) return std::nullopt;
    int wait = (record.publishingFrequency - 1) % daysOfWeek;  // days to the first further chapters
    if (wait <= 0) wait += daysOfWeek;
    const auto days = static_cast<int>(std::chrono::floor<std::chrono::days>(now - firstDay).count());
    const int weeks = days < wait ? 0 : (days - wait) / daysOfWeek + 1;
    return record.startChapters + weeks * record.publishingChapters;
}

bool ApplyReleaseSchedule(GameBook& book) {
    if (!RemoteConfigProvider::IsEnabled(keys::EnableContentRelease)) return true;
    const auto releases = RemoteConfigProvider::GetOrDefault<ContentReleases>(keys::ContentReleaseData);
    const auto record = std::ranges::find(releases.data, book.Id(), &ContentReleaseRecord::bookId);
    if (record == releases.data.end()) return true;
    const DateTime firstDay = FirstDay(releases.sessionNumber);
    const std::optional<int> out = CountReleasedChapters(*record, firstDay, GameTimeService::Now());
    if (!out) return false;
    std::vector<ChapterData>& chapters = book.record.chaptersData;
    book.maxAmountOfChapters = book.ChapterCount();
    book.record.isFinished = *out >= book.ChapterCount();
    chapters.resize(std::min(chapters.size(), static_cast<std::size_t>(std::max(*out, 0))));
    return true;
}

}  // namespace Quenvel
