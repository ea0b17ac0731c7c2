#include "library/preview/book_preview_model.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/books.h"
#include "analytics/screen_path.h"
#include "core/events/events_manager.h"
#include "core/time/game_time_service.h"
#include "library/likes_service.h"
#include "library/localized_pick.h"
#include "library/passes/key_free_service.h"
#include "library/passes/running_passes.h"
#include "library/rem_position_store.h"
#include "userdata/sections/book_pass_data.h"
#include "userdata/sections/currency_data.h"
#include "userdata/sections/reader_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

constexpr int hoursToNextFreeTicket = 5;

}  // namespace

bool BookPreviewModel::NeedsPayment() const {
    return book.Saves().lastPaidChapterIndex == book.ChapterProgress() &&
           !UserData::Get().readerData.IsAnyUnlimitedReader();
}

PlayButtonState BookPreviewModel::ButtonState() const {
    if (book.IsComingSoon()) return PlayButtonState::ComingSoon;
    if (IsCompleted()) return PlayButtonState::Restart;
    return ChoosePlayButton(KeyFreeService::Get().IsBookKeyFree(book.Id()),
                            UserData::Get().bookPassData.IsBookInPass(book.Id()), !NeedsPayment(),
                            UserData::Get().currencyData.ticketsAmount);
}

int BookPreviewModel::ChapterNumber() const { return std::min(book.ChapterProgress() + 1, book.ChapterCount()); }

std::string BookPreviewModel::Description() const {
    if (const ChapterData* const chapter = book.CurrentChapterData()) return GetLocalizedDescription(*chapter);
    if (book.IsComingSoon()) return GetLocalizedDescription(book.record);
    return Localization::Translate(book.record.isFinished ? "TXT_STORY_ENDED" : "TXT_STORY_GOES_ON_SOON");
}

bool BookPreviewModel::TryPayForChapter(const std::string& kind) const {
    const std::string chapter = fmt::format("{}-{}", book.Id(), book.ChapterProgress() + 1);
    if (!UserData::Get().currencyData.TrySpendTickets(
            chapterPrice, {.source = source, .itemName = "chapter", .itemDetail = chapter, .kind = kind}))
        return false;
    book.AdvanceLastPaidChapter();
    return true;
}

void BookPreviewModel::OpenWithPass() const {
    if (RunningPasses::UnlockChapter(book)) RunningPasses::ReportChapter(book, GetScreenPath());
}

void BookPreviewModel::OpenKeyFree() const { KeyFreeService::Get().OpenChapter(book); }

void BookPreviewModel::OpenForAd() const {
    UserData::Get().currencyData.nextTimeClaimTicket.Set(
        GameTimeService::Now().PlusSeconds(hoursToNextFreeTicket * 3600));
    book.AdvanceLastPaidChapter();
}

void BookPreviewModel::ReportLike(bool isLiked) const {
    if (isLiked) {
        const std::size_t count = LikesService::Get().GetLikedBooks().size();
        AnalyticsSender::SetUserProperty(properties::LikedBooksCount(static_cast<int>(count)));
    } else {
        AnalyticsSender::SendEvent(
            events::LikeCleared(book.Id(), book.ChapterProgress() + 1, book.BookAnalyticsType()));
    }
}

void BookPreviewModel::RestartBook() const {
    AnalyticsSender::SendEvent(
        events::RestartReading("book", book.ChapterProgress() + 1, book.Id(), source + "/restart"));
    ReaderData& reader = UserData::Get().readerData;
    if (reader.numberOfReadChapters > 0) reader.WriteReadChaptersCountMinusOne();
    RemPositionStore::DeleteBook(book);
    EventsManager::Get().Publish(ReadingRestartedEvent{book.Id()});
    book.RestartBook();
}

bool BookPreviewModel::TryPayForRestart() const {
    return UserData::Get().currencyData.TrySpendTickets(
        chapterPrice, {.source = source, .itemName = "restart", .itemDetail = book.Id()});
}

void BookPreviewModel::RestartChapter() const {
    AnalyticsSender::SendEvent(events::RestartReading("chapter", ChapterNumber(), book.Id(), source + "/restart"));
    AnalyticsSender::SendEvent(events::ChapterRestarted(book.Id(), book.ChapterProgress() + 1));
    book.RestartChapter();
    EventsManager::Get().Publish(ReadingRestartedEvent{book.Id()});
    RemPositionStore::Delete(book.Id(), book.ChapterProgress());
}

}  // namespace Quenvel
