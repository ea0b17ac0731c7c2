#include "library/passes/running_passes.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/currency.h"
#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "core/game_manager.h"
#include "core/time/game_time_service.h"
#include "core/time/timed_actions_service.h"
#include "library/game_book.h"
#include "library/passes/binge_reading_pass_manager.h"
#include "library/passes/book_pass_services.h"
#include "userdata/events.h"
#include "userdata/sections/book_pass_data.h"
#include "userdata/sections/reader_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

// Return the active passes of each feature, in order of priority.
FreeBooks::EndTimes (*const passSources[])() = {BookPassV8Service::GetRunning, BookPassV7Service::GetRunning,
                                                BingeReadingPassManager::GetRunning};

std::string_view KindForReports() {
    return BookPassV8Service::FeatureEnabled()        ? "BookPass8"
           : !BookPassV7Service::GetRunning().empty() ? "BookPass7"
                                                      : "book_pass";
}

}  // namespace

RunningPasses::RunningPasses() {
    for (const auto getRunning : passSources)
        UserData::Get().bookPassData.passes.push_back([getRunning](const std::string& bookId) {
            const FreeBooks::EndTimes running = getRunning();
            const auto found = running.find(bookId);
            return found == running.end() ? DateTime() : found->second;
        });
    // A pass may have ended during the pause. If the clock was set back, the next end has another date, too.
    GameManager::Get().PauseChanged.Connect(this, [this](bool isPaused) {
        if (!isPaused) PublishChange({});
    });
    // The player may have got a pass on another device.
    EventsManager::Get().Subscribe<PlayerDataMergedEvent>(this,
                                                          [this](const PlayerDataMergedEvent&) { PublishChange({}); });
    WaitForNextEnd();
}

std::vector<std::string> RunningPasses::GetRecommendedBooks() {
    std::vector<std::string> books;
    for (const auto getRunning : passSources) {
        for (const auto& [id, end] : getRunning()) books.push_back(id);
        if (!books.empty()) break;
    }
    return books;
}

std::string RunningPasses::GetPromotedBook() {
    const BookPassSaves& saves = UserData::Get().bookPassData;
    return saves.IsBookInPass(saves.lastShownBook) ? *saves.lastShownBook : "";
}

bool RunningPasses::HasPass(const std::string& bookId) { return UserData::Get().bookPassData.IsBookInPass(bookId); }

void RunningPasses::PublishChange(const std::string& bookId) {
    WaitForNextEnd();
    EventsManager::Get().Publish(BingeReadingPassStatusChanged{bookId});
}

void RunningPasses::WaitForNextEnd() {
    nextEnd.Disconnect();
    std::optional<DateTime> next;
    for (const auto getRunning : passSources)
        for (const auto& [id, end] : getRunning()) next = std::min(end, next.value_or(end));
    if (next) nextEnd = TimedActionsService::Get().AddDateActions(this, *next, [this] { PublishChange({}); });
}

bool RunningPasses::UnlockChapter(GameBook& book) {
    const UserData& data = UserData::Get();
    const bool isOpen =
        book.ChapterProgress() < book.Saves().lastPaidChapterIndex || data.readerData.IsAnyUnlimitedReader();
    if (isOpen || !HasPass(book.Id())) return false;
    book.AdvanceLastPaidChapter();
    return true;
}

void RunningPasses::ReportChapter(const GameBook& book, const std::string& place) {
    AnalyticsSender::SendEvent(events::BalanceSpent2({.currency = "book_pass",
                                                      .itemType = "chapter",
                                                      .itemId = "chapter",
                                                      .place = place,
                                                      .balanceAfter = 1,
                                                      .kind = KindForReports(),
                                                      .book = book.AnalyticsInfo()}));
}

}  // namespace Quenvel
