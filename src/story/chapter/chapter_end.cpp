#include "analytics/analytics_sender.h"
#include "analytics/events/chapters.h"
#include "content/books_content_service.h"
#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "core/scenes/scenes_service.h"
#include "library/book_list_helper.h"
#include "library/books_service.h"
#include "library/early_access_book_check.h"
#include "story/chapter/chapter_finished_window.h"
#include "story/chapter/game_controller.h"
#include "story/dialogue/dialog_system.h"
#include "story/script/custom_lua_script.h"
#include "story/stage/custom_stage.h"
#include "ui/localization/localization.h"
#include "ui/sound/sound_manager.h"
#include "ui/windows/windows_manager.h"
#include "userdata/events.h"
#include "userdata/local_settings.h"
#include "userdata/sections/common_data.h"
#include "userdata/sections/reader_data.h"
#include "userdata/sections/small_sections.h"
#include "userdata/user_data.h"

// The part of `GameController` that leaves a chapter, at its end or earlier.
namespace Quenvel {

namespace {

// Marks the book as no longer being read, so that the game doesn't open it at the next start.
void EndProgression() {
    ProgressionData& data = UserData::Get().progressionData;
    if (!data.currentID->empty()) data.lastID.Set(*data.currentID);  // empty if the chapter has already ended
    data.currentID.Set("");
    data.spentDiamonds.Set(0);
}

}  // namespace

void GameController::ReportClosed(const char* reason) const {
    const BookChapterContent* const content = book.CurrentChapter();  // nullptr if another book has been opened
    AnalyticsSender::SendEvent(events::ChapterClosed2({.reason = reason,
                                                       .number = book.ChapterProgress() + 1,
                                                       .bookId = book.Id(),
                                                       .position = ToIntProgress(save.CurrentProgress()),
                                                       .language = content ? content->LanguageKey() : "",
                                                       .share = save.CurrentProgressPercent(),
                                                       .bookType = book.BookAnalyticsType()}));
}

void GameController::FinishChapter(EndContentType content, const std::string& path) {
    if (std::exchange(isFinished, true)) return;
    DialogSystem::Get().CloseTelephone();

    const int chapter = book.ChapterProgress();
    const std::string contentName = boost::describe::enum_to_string(content, "None");
    AnalyticsSender::SendEvent(
        events::ChapterEnded(book.BookAnalyticsCategory(), contentName, path, book.CurrentChapter()->LanguageKey()));
    EndProgression();
    const auto paid = save.chapterTotalPaidDialods->find(chapter);
    AnalyticsSender::SendEvent(events::ChapterFinished(book.Id(), book.BookAnalyticsType(), chapter + 1,
                                                       paid == save.chapterTotalPaidDialods->end() ? 0 : paid->second));
    ReportClosed("finished");
    ReaderData& reader = UserData::Get().readerData;
    if (chapter == 2 && !reader.thirdChapterAnalyticsSent) {
        AnalyticsSender::SendEvent(events::ThirdChapterReached(book.Id()));
        reader.thirdChapterAnalyticsSent.Set(true);
    }

    SoundManager& sounds = SoundManager::Get();
    sounds.StopChannel(SoundStopType::WithFades, AudioChannel::Music);
    sounds.StopChannel(SoundStopType::WithFades, AudioChannel::Ambient);
    DialogSystem::Get().RefreshRemBadge(false);
    save.SetCurrentProgressPercent(1, false);
    Run(EndChapter());
}

void GameController::FinishBook() {
    book.ResetSavesToChapter(book.ChapterCount() - 1);
    playedChapter = book.ChapterProgress();
    FinishChapter(EndContentType::None, "");
}

Task<> GameController::EndChapter() {
    co_await NextFrame();
    lua->Stop();  // a script that goes on after its end must not change the next chapter
    co_await DialogSystem::Get().UntilAnswered();
    co_await DialogSystem::UntilWindowsAreClosed();
    DialogSystem::Get().HideText();
    CustomStage::Get().FinishMotions();
    co_await Seconds(0.12);  // until the text has faded out: the next window captures the scene as its background
    if (book.ChapterProgress() != playedChapter) co_return ExitChapter(true);  // continued on another device
    // Between two rewards, no window covers the button that leads back to a missed answer.
    dynamic_cast<Node&>(Object()).SetInteractive(false);
    const Promise<bool> popUpsDone;
    popUps.ShowChapterEndPopUps([popUpsDone] { popUpsDone.Set(true); });
    AdvanceSaves();  // saved together with the rewards for this chapter, so that nobody gets them twice
    co_await popUpsDone;
    co_await Until([this] { return !isPaused; });

    if (book.IsEndBookProgress()) {
        EndBook();
    } else if (EarlyAccessBookCheck::IsLimitReached(book)) {
        ExitChapter(true);
    } else {
        Destroy();  // before the window opens, so that analytics report it with the next chapter's position
        WindowsManager::OpenWindow<ChapterFinishedWindow>(BookListHelper::FormatBookReadProgress(&book));
    }
}

void GameController::AdvanceSaves() {
    book.CurrentChapter()->lastLine = ToIntProgress(save.CurrentProgress());
    book.CompleteChapter();
    save.SetCurrentProgressPercent(0, false);
    EventsManager::Get().Publish(ChallengeActionEvent{ChallengeType::CompleteChapter});
    EventsManager::Get().Publish(ChallengeActionEvent{ChallengeType::ReadChapterInBooks, book.Id()});
    EventsManager::Get().Publish(ChapterSavesAdvancedEvent());
}

void GameController::EndBook() {
    UserData& data = UserData::Get();
    data.readerData.AddFinishedBook(book.Id());
    if (book.record.isFinished) {
        LocalSettings::ThisRun().canShowRecommendationsWindow = true;
        data.commonData.endFRForRecommendationBook.Set(book.Id());
        AnalyticsSender::SendEvent(events::BookFinished(book.Id(), book.BookAnalyticsType(), save.paidChoicesShown,
                                                        save.restartTimes, book.CurrentChapter()->LanguageKey()));
        AnalyticsSender::SendEvent(events::BookFinished2(book.Id(), book.BookAnalyticsType(), book.ChapterProgress(),
                                                         save.restartTimes, Localization::Current().name,
                                                         save.paidChoicesMade));
    }
    Run(ReturnToMenu());
}

void GameController::ExitChapter(bool toMenu) {
    if (std::exchange(isLeaving, true)) return;
    if (!isFinished) ReportClosed("left");
    SaveReadingPosition();
    EndProgression();
    if (toMenu)
        Run(ReturnToMenu());
    else
        Destroy();
}

Task<> GameController::ReturnToMenu() {
    BooksService& books = BooksService::Get();
    BooksContentService& content = BooksContentService::Get();
    if (books.IsLoading()) {
        content.ShowBookLoadingWindow(book.Id(), "menu", Place(), "");
        co_await Until([&books] { return !books.IsLoading(); });
    }
    content.CloseLoadingWindow("menu");
    ScenesService::Get().LoadMenuScene();
}

}  // namespace Quenvel
