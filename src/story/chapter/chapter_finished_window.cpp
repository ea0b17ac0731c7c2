#include "story/chapter/chapter_finished_window.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/chapters.h"
#include "analytics/events/currency.h"
#include "analytics/events/settings.h"
#include "analytics/screen_path.h"
#include "core/events/events_manager.h"
#include "core/game_manager.h"
#include "core/scenes/scenes_service.h"
#include "economy/ads/ads_service.h"
#include "economy/memberships/subscription_service.h"
#include "economy/shop/shop_defaults.h"
#include "library/book_list_helper.h"
#include "library/books_service.h"
#include "library/localized_pick.h"
#include "library/passes/free_books.h"
#include "library/passes/key_free_service.h"
#include "library/preview/book_preview_model.h"
#include "ui/localization/localization.h"
#include "ui/windows/windows_manager.h"
#include "userdata/events.h"
#include "userdata/sections/book_pass_data.h"
#include "userdata/sections/common_data.h"
#include "userdata/sections/currency_data.h"
#include "userdata/sections/reader_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

void ChapterFinishedWindow::OnCreated() {
    book = BooksService::Get().SelectedBook();

    CommonData& common = UserData::Get().commonData;
    if (!common.autoPlayFirstAnalyticSend) {
        common.autoPlayFirstAnalyticSend.Set(true);
        common.autoPlayOn.Set(true);
        AnalyticsSender::SendEvent(events::SettingChanged("auto_play", "on", GetWindowPath()));
    }

    homeButton->Tapped.Connect(this, &ChapterFinishedWindow::GoHome);
    wallet->Tapped.Connect(this, [this] {
        ShopDefaults::OpenShop(std::string(ScenesService::Active()), [window = Ref<ChapterFinishedWindow>(this)] {
            if (window && window->book) window->ShowPlayOption();
        });
    });
    for (PlayOption* const option : {&play, &payAndPlay, &playForAd, &keyFree})
        option->button->Tapped.Connect(this, [this, option] { (this->*option->open)(); });

    FreeBooks::SubscribeToChanges(this, [this] {
        if (shown && !isLeaving) ShowPlayOption();
    });
    // A free ticket may arrive at any time.
    UserData::Get().currencyData.TicketsAmountChanged.Connect(this, [this](const int& tickets) {
        if (shown == &playForAd && tickets >= chapterPrice && !isLeaving) ShowPlayOption();
    });
    // The chapter may have been paid for, or read, on another device.
    EventsManager::Get().Subscribe<PlayerDataMergedEvent>(this, [this](const PlayerDataMergedEvent&) {
        if (shown && !isLeaving) OnStarted();
    });
    GameManager::Get().PauseChanged.Connect(this, [this](bool isPaused) {
        if (isPaused && book) ReportClosed("paused");
    });
    ReaderData& reader = UserData::Get().readerData;
    for (auto* const changed : {&reader.UnlimitedReaderStateChanged, &reader.FreeUnlimitedReaderStateChanged,
                                &reader.TempUnlimitedReaderStateChanged})
        changed->Connect(this, &ChapterFinishedWindow::OnAccessChanged);
    SubscriptionService::Get().AccessChanged.Connect(this, [this](AccessKind kind, bool active) {
        if (kind == AccessKind::VipPass) OnAccessChanged(active);
    });
}

void ChapterFinishedWindow::OnStarted() {
    if (!book || !book->CurrentChapterData()) {
        isLeaving = true;
        ScenesService::Get().LoadMenuScene();
        return;
    }
    ShowChapter();
    ShowPlayOption();
}

void ChapterFinishedWindow::ShowChapter() {
    const ChapterData& next = *book->CurrentChapterData();
    book->PreviewCover().RequestSprite(this, [this](const PicturePtr& picture) { background->SetPicture(picture); });
    progress->SetText(Localization::Translate("TXT_CHAPTER_OF", {std::to_string(book->ChapterProgress() + 1),
                                                                 std::to_string(book->record.chaptersData.size())}));
    name->SetText(EscapeMarkup(GetLocalizedName(next)));
    description->SetText(EscapeMarkup(GetLocalizedDescription(next)));
}

bool ChapterFinishedWindow::IsPaid() const {
    return book->ChapterProgress() < book->Saves().lastPaidChapterIndex ||
           UserData::Get().readerData.IsAnyUnlimitedReader();
}

void ChapterFinishedWindow::ShowPlayOption() {
    const UserData& data = UserData::Get();
    const PlayButtonState state =
        ChoosePlayButton(KeyFreeService::Get().IsBookKeyFree(book->Id()), data.bookPassData.IsBookInPass(book->Id()),
                         IsPaid(), data.currencyData.ticketsAmount);
    PlayOption* const selected = state == PlayButtonState::KeyFree      ? &keyFree
                                 : state == PlayButtonState::Play       ? &play
                                 : state == PlayButtonState::PayAndPlay ? &payAndPlay
                                                                        : &playForAd;
    // When the button changes, the countdown starts again, so that the player has time to notice a price.
    if (std::exchange(shown, selected) != selected) timeSlider->StartFill([this] { (this->*shown->open)(); });
    freeLabel->SetUpReadingPass(book->Id());
    for (PlayOption* const option : {&play, &payAndPlay, &playForAd, &keyFree})
        option->button->SetActive(option == shown);
    countdown->SetActive(isCountingDown && shown->isAutomatic);
    wallet->SetActive(!IsPaid());
}

void ChapterFinishedWindow::OnAccessChanged(const bool& active) {
    const UserData& data = UserData::Get();
    if (!active || !shown) return;
    if (data.currencyData.ticketsAmount >= chapterPrice || data.readerData.IsAnyUnlimitedReader()) ShowPlayOption();
}

void ChapterFinishedWindow::OnUpdate(double) {
    timeSlider->SetPaused(isLeaving || !WindowsManager::IsVisibleToPlayer(this));
}

// --- Opening the next chapter ----------------------------------------------------------------------------------------

// Chapters are opened in the same way as from the book's preview.
BookPreviewModel ChapterFinishedWindow::NextChapter() const { return {*book, GetWindowPath()}; }

void ChapterFinishedWindow::UsePass() {
    NextChapter().OpenWithPass();
    LoadNextChapter();
}

// If the chapter doesn't open, the player continues with a tap.
void ChapterFinishedWindow::StopCountdown() {
    isCountingDown = false;
    countdown->SetActive(false);
}

void ChapterFinishedWindow::SpendTicket() {
    StopCountdown();
    if (NextChapter().TryPayForChapter()) LoadNextChapter();
}

void ChapterFinishedWindow::WatchAd() {
    StopCountdown();
    const auto onWatched = [window = Ref<ChapterFinishedWindow>(this), next = NextChapter()](bool watched) {
        if (!watched) return;
        next.OpenForAd();
        if (!window) return;
        CurrencyData& currency = UserData::Get().currencyData;
        const std::string& place = window->source;
        AnalyticsSender::SendEvent(events::TicketsReceived(chapterPrice, place));
        AnalyticsSender::SendEvent(events::RewardClaimed2({.amount = chapterPrice,
                                                           .type = "ticket",
                                                           .balanceAfter = currency.ticketsAmount,
                                                           .source = "advertisement",
                                                           .detail = "chapter_end",
                                                           .place = place}));
        window->watchedAd = true;
        AnalyticsSender::SendEvent(
            events::SpentTicketsOnChapter(chapterPrice, window->book->CurrentChapterData()->name));
        AnalyticsSender::SendEvent(events::BalanceSpent2({.amount = chapterPrice,
                                                          .currency = "ticket",
                                                          .itemType = "chapter",
                                                          .itemId = "advertisement",
                                                          .place = place,
                                                          .balanceAfter = currency.ticketsAmount}));
        window->LoadNextChapter();
    };
    AdsService::Get().ShowRewardedAd(onWatched, GetWindowPath(), "next_chapter", AdPlacement::Ticket);
}

void ChapterFinishedWindow::ReadFree() {
    NextChapter().OpenKeyFree();
    LoadNextChapter();
}

void ChapterFinishedWindow::LoadNextChapter() {
    isLeaving = true;
    book->UnloadChapterHeroBundles();
    BooksService::Get().LoadBookCurrentChapter(*book, BookListHelper::FormatBookProgress(book), "next");
    AdsService& ads = AdsService::Get();
    if (!watchedAd && ads.CanShowInterstitial())
        ads.ShowInterstitial({}, GetWindowPath(), "chapter_end", AdPlacement::Interstitial);
    Close();
}

void ChapterFinishedWindow::GoHome() {
    isLeaving = true;
    if (book) ReportClosed("home");
    ScenesService::Get().LoadMenuScene();
}

void ChapterFinishedWindow::ReportClosed(const char* reason) const {
    const BookChapterContent* const content = book->CurrentChapter();
    AnalyticsSender::SendEvent(events::ChapterClosed2({.reason = reason,
                                                       .number = book->ChapterProgress() + 1,
                                                       .bookId = book->Id(),
                                                       .language = content ? content->LanguageKey() : "",
                                                       .share = book->Saves().CurrentProgressPercent(),
                                                       .bookType = book->BookAnalyticsType()}));
}

}  // namespace Quenvel
