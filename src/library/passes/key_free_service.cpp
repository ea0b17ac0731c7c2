#include "library/passes/key_free_service.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/currency.h"
#include "analytics/screen_path.h"
#include "core/config/remote_config_provider.h"
#include "core/events/events_manager.h"
#include "core/game_manager.h"
#include "core/time/game_time_service.h"
#include "core/time/timed_actions_service.h"
#include "library/game_book.h"
#include "library/passes/free_books.h"
#include "userdata/events.h"
#include "userdata/sections/currency_data.h"
#include "userdata/sections/reader_data.h"
#include "userdata/sections/retention_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

KeyFreeBooksDataContainer ReadConfig() {
    return RemoteConfigProvider::GetOrDefault<KeyFreeBooksDataContainer>(keys::KeyFreeBooksData);
}

}  // namespace

Task<bool> KeyFreeService::Start() {
    // The books may have changed during the pause. If the clock was set back, the next change has another date, too.
    GameManager::Get().PauseChanged.Connect(this, [this](bool isPaused) {
        if (!isPaused) PublishChange();
    });
    // The player may have started the first set on another device.
    EventsManager::Get().Subscribe<PlayerDataMergedEvent>(this,
                                                          [this](const PlayerDataMergedEvent&) { PublishChange(); });
    WaitForNextChange();
    co_return true;
}

// --- The sequence of sets --------------------------------------------------------------------------------------------

KeyFreeService::ActiveSet KeyFreeService::FindActiveSet(const std::vector<KeyFreeBookRecord>& sets, DateTime firstDay,
                                                        DateTime now) {
    if (firstDay == DateTime()) return {};
    DateTime end = firstDay.Midnight();
    for (int i = 0; i < static_cast<int>(sets.size()); ++i) {
        const KeyFreeBookRecord& set = sets[static_cast<std::size_t>(i)];
        end = end.PlusSeconds(3600.0 * set.setDurationInHours);
        if (now < end) return {i, end};
        end = end.PlusSeconds(3600.0 * set.cooldownInHours);
        if (now < end) return {-1, end};
    }
    return {};
}

// If the stored first day is in the future, the clock was set back, and the day is corrected.
KeyFreeService::ActiveSet KeyFreeService::GetActiveSet() const {
    if (!FeatureEnabled()) return {};
    const DateTime now = GameTimeService::Now();
    Stored<DateTime>& firstDay = UserData::Get().readerData.keyFreeBooksStartDay;
    if (*firstDay > now) firstDay.Set(now);
    return FindActiveSet(ReadConfig().Data, firstDay, now);
}

bool KeyFreeService::FeatureEnabled() const {
    return RemoteConfigProvider::IsEnabled(keys::EnableKeyFreeBooks) &&
           UserData::Get().retentionData.sessionCount >= ReadConfig().StartFromSessionNumber;
}

void KeyFreeService::StartFirstSet() {
    ReaderData& reader = UserData::Get().readerData;
    if (reader.keyFreeBooksStartDay != DateTime()) return;
    reader.keyFreeBooksLastSetIndex.Set(-1);  // the first set has still to be announced
    reader.keyFreeBooksStartDay.Set(GameTimeService::Now());
    PublishChange();
}

void KeyFreeService::PublishChange() {
    WaitForNextChange();
    EventsManager::Get().Publish(KeyFreeBooksChangedEvent{GetTodayBooks()});
}

void KeyFreeService::WaitForNextChange() {
    nextChange.Disconnect();
    auto* const actions = TimedActionsService::Find();
    if (const DateTime next = GetActiveSet().end; actions && next != DateTime())
        nextChange = actions->AddDateActions(this, next, [this] { PublishChange(); });
}

// --- The books -------------------------------------------------------------------------------------------------------

DateTime KeyFreeService::GetCurrentSetExpireDate() const {
    const ActiveSet active = GetActiveSet();
    return active.index < 0 ? DateTime() : active.end;
}

std::vector<GameBook*> KeyFreeService::GetTodayBooks() const {
    std::vector<GameBook*> books;
    const int today = GetTodayIndex();
    if (today < 0) return books;
    const KeyFreeBooksDataContainer data = ReadConfig();
    for (const std::string& id : data.Data[static_cast<std::size_t>(today)].booksId)
        if (GameBook* const book = FreeBooks::Find(id)) books.push_back(book);
    return books;
}

bool KeyFreeService::IsBookKeyFree(const std::string& bookId) const {
    return std::ranges::any_of(GetTodayBooks(), [&bookId](const GameBook* book) { return book->Id() == bookId; });
}

void KeyFreeService::OpenChapter(GameBook& book) const {
    if (book.ChapterProgress() < book.Saves().lastPaidChapterIndex) return;
    book.AdvanceLastPaidChapter();
    AnalyticsSender::SendEvent(
        events::BalanceSpent2({.currency = "key_free_book",
                               .itemType = "chapter",
                               .itemId = fmt::format("{}-{}", book.Id(), book.ChapterProgress() + 1),
                               .place = GetScreenPath(),
                               .balanceAfter = UserData::Get().currencyData.ticketsAmount}));
}

}  // namespace Quenvel
