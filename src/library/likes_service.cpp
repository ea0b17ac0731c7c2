#include "library/likes_service.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/books.h"
#include "core/events/events_manager.h"
#include "core/game_config.h"
#include "core/utils/random.h"
#include "userdata/events.h"
#include "userdata/sections/common_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

// The ranges of a book's initial number and of each increase.
struct MinimumMaximumData {
    std::string id;
    std::int64_t startMin = 0;
    std::int64_t startMax = 0;
    std::int64_t minAtTime = 0;
    std::int64_t maxAtTime = 0;
};
BOOST_DESCRIBE_STRUCT(MinimumMaximumData, (), (id, startMin, startMax, minAtTime, maxAtTime))

struct LikeConfig {
    static constexpr std::string_view file = "likes.json";
    std::vector<MinimumMaximumData> likes;
    std::vector<MinimumMaximumData> views;
    MinimumMaximumData defaultLikesData;
    MinimumMaximumData defaultLikesDataForFr;  // fantasy books
    MinimumMaximumData defaultViewsData;
    MinimumMaximumData defaultViewsDataForFr;
};
BOOST_DESCRIBE_STRUCT(LikeConfig, (),
                      (likes, views, defaultLikesData, defaultLikesDataForFr, defaultViewsData, defaultViewsDataForFr))

struct Counter {
    Stored<std::vector<LikeSave>, AsJsonText> CommonData::*saves;
    std::vector<MinimumMaximumData> LikeConfig::*ranges;
    MinimumMaximumData LikeConfig::*defaultRange;
    MinimumMaximumData LikeConfig::*fantasyRange;

    auto& Saves() const { return UserData::Get().commonData.*saves; }
    const MinimumMaximumData& RangeOf(const std::string& bookId) const {
        const LikeConfig& config = Config<LikeConfig>();
        for (const MinimumMaximumData& own : config.*ranges)
            if (own.id == bookId) return own;
        return config.*(bookId.find("fantasy_") != bookId.npos ? fantasyRange : defaultRange);
    }
};
constexpr Counter likes{&CommonData::likeSaves, &LikeConfig::likes, &LikeConfig::defaultLikesData,
                        &LikeConfig::defaultLikesDataForFr};
constexpr Counter views{&CommonData::viewSaves, &LikeConfig::views, &LikeConfig::defaultViewsData,
                        &LikeConfig::defaultViewsDataForFr};

std::int64_t RandomNumber(std::int64_t min, std::int64_t max) {
    return static_cast<std::int64_t>(Random::Between(static_cast<double>(min), static_cast<double>(max)));
}
LikeSave CreateSave(const Counter& counter, const std::string& bookId) {
    const MinimumMaximumData& range = counter.RangeOf(bookId);
    return {.id = bookId, .amount = RandomNumber(range.startMin, range.startMax)};
}

// Creates and stores the book's number if there is none yet.
LikeSave& SaveOf(const Counter& counter, const std::string& bookId) {
    std::vector<LikeSave>& all = counter.Saves().Edit();
    const auto known = std::ranges::find(all, bookId, &LikeSave::id);
    if (known != all.end()) return *known;
    all.push_back(CreateSave(counter, bookId));
    counter.Saves().Save();
    return all.back();
}

void GrowAll(const Counter& counter) {
    std::vector<LikeSave> all = counter.Saves();
    for (LikeSave& one : all) {
        const MinimumMaximumData& range = counter.RangeOf(one.id);
        one.amount += RandomNumber(range.minAtTime, range.maxAtTime);
    }
    counter.Saves().Set(std::move(all));
}

}  // namespace

Task<bool> LikesService::Start() {
    for (const Counter& counter : {likes, views}) {
        if (!counter.Saves()->empty()) {
            GrowAll(counter);
            continue;
        }
        std::vector<LikeSave> all;
        for (const MinimumMaximumData& range : Config<LikeConfig>().*counter.ranges)
            all.push_back(CreateSave(counter, range.id));
        counter.Saves().Set(std::move(all));
    }
    // The player may have liked other books on another device.
    EventsManager::Get().Subscribe<PlayerDataMergedEvent>(this, [this](const PlayerDataMergedEvent&) {
        for (const LikeSave& save : std::vector<LikeSave>(*likes.Saves())) LikeChanged.Raise(save.id, save.liked);
    });
    co_return true;
}

bool LikesService::IsLiked(const std::string& bookId) const {
    const std::vector<std::string> liked = GetLikedBooks();
    return std::ranges::find(liked, bookId) != liked.end();
}

std::vector<std::string> LikesService::GetLikedBooks() const {
    std::vector<std::string> liked;
    for (const LikeSave& save : *likes.Saves())
        if (save.liked) liked.push_back(save.id);
    return liked;
}

bool LikesService::ToggleLike(const std::string& bookId, const std::string& place) {
    LikeSave& save = SaveOf(likes, bookId);
    const bool isLiked = save.liked = !save.liked;
    save.amount += isLiked ? 1 : -1;
    likes.Saves().Save();
    AnalyticsSender::SendEvent(events::BookLike(isLiked, bookId, place));
    LikeChanged.Raise(bookId, isLiked);
    return isLiked;
}

std::int64_t LikesService::CountLikes(const std::string& bookId) { return SaveOf(likes, bookId).amount; }
std::int64_t LikesService::CountViews(const std::string& bookId) { return SaveOf(views, bookId).amount; }

void LikesService::Grow() {
    for (const Counter& counter : {likes, views}) GrowAll(counter);
}

}  // namespace Quenvel
