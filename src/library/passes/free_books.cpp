#include "library/passes/free_books.h"

#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "core/time/date_time_utils.h"
#include "core/time/game_time_service.h"
#include "library/books_service.h"
#include "library/passes/key_free_service.h"
#include "userdata/sections/book_pass_data.h"
#include "userdata/user_data.h"

namespace Quenvel::FreeBooks {

GameBook* Find(const std::string& id) {
    const BooksService& books = BooksService::Get();
    GameBook* const book = books.TryGetBook(id);
    const bool needsTickets = book && book->ChapterCount() > 1;  // the first chapter is always free
    return needsTickets && !book->IsComingSoon() && !books.IsBookHidden(*book) ? book : nullptr;
}

GameBook* FindToLend(const std::string& id) {
    GameBook* const book = Find(id);
    const bool needsTickets = book && book->ChapterCount() > book->Saves().lastPaidChapterIndex;
    return needsTickets && GetEnd(id) == DateTime() ? book : nullptr;
}

DateTime EndAfterHours(int hours) {
    return DateTimeUtils::TruncateToSeconds(GameTimeService::Now().PlusSeconds(3600.0 * hours));
}

DateTime GetEnd(const std::string& bookId) {
    const KeyFreeService& keyFree = KeyFreeService::Get();
    return keyFree.IsBookKeyFree(bookId) ? keyFree.GetCurrentSetExpireDate()
                                         : UserData::Get().bookPassData.GetExpireTime(bookId);
}

void SubscribeToChanges(Owner* owner, std::function<void()> callback) {
    EventsManager::Get().Subscribe<BingeReadingPassStatusChanged>(
        owner, [callback](const BingeReadingPassStatusChanged&) { callback(); });
    EventsManager::Get().Subscribe<KeyFreeBooksChangedEvent>(
        owner, [callback](const KeyFreeBooksChangedEvent&) { callback(); });
}

}  // namespace Quenvel::FreeBooks
