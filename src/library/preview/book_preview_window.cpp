#include "library/preview/book_preview_window.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/books.h"
#include "analytics/events/messages.h"
#include "core/config/remote_config_provider.h"
#include "core/events/events_manager.h"
#include "core/game_manager.h"
#include "economy/ads/ads_service.h"
#include "economy/memberships/subscription_service.h"
#include "engine/motion/cross_fade.h"
#include "engine/render/text_block.h"
#include "library/books_service.h"
#include "library/likes_service.h"
#include "library/localized_pick.h"
#include "library/passes/free_books.h"
#include "library/preview/book_labels.h"
#include "ui/localization/language_windows.h"
#include "ui/windows/windows_manager.h"
#include "userdata/events.h"
#include "userdata/sections/common_data.h"
#include "userdata/sections/currency_data.h"
#include "userdata/sections/reader_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

void BookPreviewWindow::OnCreated() {
    play->Tapped.Connect(this, [this] {
        UsePass();
        Read();
    });
    keyFree->Tapped.Connect(this, [this] {
        UsePass();
        const BookSaveData& saves = model->book.Saves();
        if (saves.lastPaidChapterIndex == model->book.ChapterProgress()) model->OpenKeyFree();
        Read();
    });
    payAndPlay->Tapped.Connect(this, &BookPreviewWindow::PayAndRead);
    playForAd->Tapped.Connect(this, &BookPreviewWindow::ReadForAd);
    // If more chapters are to come, the player has to confirm, because restarting resets the story.
    restart->Tapped.Connect(this, [this] {
        if (model->book.record.isFinished)
            RestartBook();
        else
            ShowRestartPanel(true);
    });

    startOver->Tapped.Connect(this, [this] { ShowRestartPanel(true); });
    keepPlace->Tapped.Connect(this, [this] { ShowRestartPanel(false); });
    restartPanel->Tapped.Connect(this, [this] { ShowRestartPanel(false); });
    restartBook->Tapped.Connect(this, &BookPreviewWindow::RestartBook);
    restartBookForAd->Tapped.Connect(this, [this] { AfterAd("restart_book", &BookPreviewWindow::RestartBook); });
    restartChapter->Tapped.Connect(this, [this] {
        if (model->TryPayForRestart()) RestartChapter();
    });
    restartChapterForAd->Tapped.Connect(this,
                                        [this] { AfterAd("restart_chapter", &BookPreviewWindow::RestartChapter); });
    language->Tapped.Connect(this, &BookPreviewWindow::ChooseLanguage);
    rect->Hidden.Connect(this, [this] {
        Animate(Root(), {Property::Opacity, {}, 0}, [this] {
            closeWithoutAnimation = true;
            Close();
        });
    });
    closeTutorial->Tapped.Connect(this, [this] { tutorial->SetActive(false); });
    likeButton->Toggled.Connect(this, [this](bool isLiked) { model->ReportLike(isLiked); });
}

void BookPreviewWindow::HandleParameters() {
    GameBook& book = *parameters.book;
    analyticName += "_" + book.Id();
    model = std::make_unique<BookPreviewModel>(book, GetWindowPath());
    book.PreviewCover().RequestSprite(this, [this](const PicturePtr& picture) {
        artChange = CrossFade(*art, picture, BookCoverSprite::fadeSeconds);
    });
    book.Saves().ChapterProgressChanged.Connect(this, [this](const int&) { Refresh(); });
    GameManager::Get().LanguageChanged.Connect(this, &BookPreviewWindow::Refresh);
    BooksService::Get().CatalogChanged.Connect(this, &BookPreviewWindow::Refresh);
    FreeBooks::SubscribeToChanges(this, [this] { Refresh(); });
    // The chapter may have been paid for, or read, on another device.
    EventsManager::Get().Subscribe<PlayerDataMergedEvent>(this, &BookPreviewWindow::Refresh);
    // Free tickets may arrive, and memberships start or end, at any time. Everything else that unlocks the chapter is
    // bought in a window on top.
    UserData::Get().currencyData.TicketsAmountChanged.Connect(this,
                                                              [this](const int&) { ShowButton(model->ButtonState()); });
    SubscriptionService::Get().AccessChanged.Connect(this,
                                                     [this](AccessKind, bool) { ShowButton(model->ButtonState()); });
    WindowsManager::Get().TopWindowChanged.Connect(this, [this](DefaultWindow* top) {
        if (top == this) ShowButton(model->ButtonState());
    });
    likeButton->SetBook(book.Id(), GetWindowPath());
    Refresh();
    AnalyticsSender::SetUserProperty(properties::FirstBookSeen(book.Id()));
    AnalyticsSender::SendEvent(events::BookShown(book.Id(), source));
}

void BookPreviewWindow::OnBackKey() {
    if (restartPanel->IsActive())
        ShowRestartPanel(false);
    else
        DefaultAnimatedWindow::OnBackKey();
}

// --- Content ---------------------------------------------------------------------------------------------------------

void BookPreviewWindow::Refresh() {
    const GameBook& book = model->book;
    title->SetText(EscapeMarkup(GetLocalizedName(book.record)));
    description->SetText(EscapeMarkup(model->Description()));
    labels.Show(GetBookLabels(book), [this](Node& label, const BookLabel& shown) {
        label.SetPicture(shown.icon);
        label.SetText(EscapeMarkup(shown.text));
        label.SetInteractive(!shown.key.empty() && parameters.onLabelChosen);
        label.Tapped.DisconnectAll();
        label.Tapped.Connect(this, [this, key = shown.key] { ChooseLabel(key); });
    });
    freeLabel->SetUpReadingPass(book.Id());
    const std::int64_t viewCount = LikesService::Get().CountViews(book.Id());
    views->SetActive(viewCount > 0);
    views->SetText(Localization::Translate("TXT_VIEWS", {Localization::ShortNumber(viewCount)}));
    ShowButton(model->ButtonState());
    fader->SetActive((book.IsComingSoon() || model->IsCompleted()) && !book.record.isFinished);
    startOver->SetActive(book.Saves().IsBegun() && !model->IsCompleted());
    language->SetActive(book.ChapterCount() > 0);
}

void BookPreviewWindow::ShowButton(PlayButtonState wanted) {
    const GameBook& book = model->book;
    const std::pair<PlayButtonState, Node*> buttons[] = {
        {PlayButtonState::Play, &*play},           {PlayButtonState::PayAndPlay, &*payAndPlay},
        {PlayButtonState::PlayForAd, &*playForAd}, {PlayButtonState::KeyFree, &*keyFree},
        {PlayButtonState::Restart, &*restart},     {PlayButtonState::ComingSoon, &*comingSoon}};
    for (const auto& [state, button] : buttons) button->SetActive(state == wanted);

    if (wanted == PlayButtonState::PayAndPlay) {
        ticketBadge->SetActive(true);  // stays, so that the player sees what has changed
        ExplainTickets();
    }
    const bool isAtStart = book.Saves().CurrentProgress() == BookSaveData::StartOfChapter;
    const std::string text = Localization::Translate(isAtStart ? "TXT_BEGIN_CHAPTER" : "TXT_GO_ON_CHAPTER",
                                                     {std::to_string(model->ChapterNumber())});
    for (Button* const button : {&*play, &*payAndPlay, &*playForAd}) button->SetText(text);
    const bool isUnlimited = UserData::Get().readerData.IsAnyUnlimitedReader();
    restartChapter->SetEnabled(isUnlimited || UserData::Get().currencyData.ticketsAmount >= chapterPrice);
    restartChapter->FindNode("stub")->SetActive(!isUnlimited);
}

// Shown once, when a chapter costs a ticket for the first time.
void BookPreviewWindow::ExplainTickets() {
    if (!UserData::Get().commonData.previewTutorialWasShown.Set(true)) return;
    AnalyticsSender::SendEvent(
        events::MessageShown(tutorialText->GetText(), "preview_tutorial", source, model->book.Id()));
    tutorial->SetActive(true);
}

void BookPreviewWindow::ShowRestartPanel(bool isShown) {
    // Reading a book again from its end is always free.
    const bool isPaidWithAds = RemoteConfigProvider::IsEnabled(keys::EnableAdsAllIn) && !model->IsCompleted();
    // The player can't pay to restart a chapter that hasn't been started.
    const bool isChapterStarted = model->book.Saves().CurrentProgress() != BookSaveData::StartOfChapter;
    restartPanel->SetActive(isShown);
    restartBook->SetActive(!isPaidWithAds);
    restartBookForAd->SetActive(isPaidWithAds);
    restartChapter->SetActive(isChapterStarted && !isPaidWithAds);
    restartChapterForAd->SetActive(isChapterStarted && isPaidWithAds);
}

// --- Actions ---------------------------------------------------------------------------------------------------------

void BookPreviewWindow::Read() {
    AnalyticsSender::SendEvent(events::PreviewReadPressed());
    if (parameters.onRead) parameters.onRead(model->book, source);
    ReadStarted.Raise();
    closeWithoutAnimation = true;
    Close();
}

// The pass isn't used for a chapter that needs no ticket or that the player has already started, for example during
// unlimited reading.
void BookPreviewWindow::UsePass() {
    if (model->NeedsPayment() && model->book.Saves().CurrentProgressPercent() == 0) model->OpenWithPass();
}

void BookPreviewWindow::PayAndRead() {
    const ChapterData* const next = model->book.CurrentChapterData();
    if (next && model->TryPayForChapter(next->name))
        Read();
    else
        ShowButton(PlayButtonState::PlayForAd);
}

void BookPreviewWindow::AfterAd(const std::string& kind, void (BookPreviewWindow::*then)()) {
    const auto onWatched = [window = Ref<BookPreviewWindow>(this), then](bool watched) {
        if (!window) return;
        if (watched)
            std::invoke(then, window.Get());
        else
            window->ShowRestartPanel(false);
    };
    AdsService::Get().ShowRewardedAd(onWatched, GetWindowPath(), kind, AdPlacement::None);
}

// The ad unlocks the chapter even if the player has closed the window in the meantime.
void BookPreviewWindow::ReadForAd() {
    const auto onWatched = [window = Ref<BookPreviewWindow>(this), opened = *model](bool watched) {
        if (!watched) return;
        opened.OpenForAd();
        if (!window) return;
        if (window->parameters.onAdWatched) window->parameters.onAdWatched();
        window->Read();
    };
    AdsService::Get().ShowRewardedAd(onWatched, GetWindowPath(), "read_chapter", AdPlacement::Ticket);
}

void BookPreviewWindow::RestartBook() {
    model->RestartBook();
    ShowRestartPanel(false);
}

void BookPreviewWindow::RestartChapter() {
    model->RestartChapter();
    Read();
}

void BookPreviewWindow::ChooseLanguage() {
    const Book& record = model->book.record;
    BookLanguages languages{.bookId = record.id, .locales = record.locales};
    for (const ChapterData& chapter : record.chaptersData) languages.chapters.push_back(chapter.locales);
    WindowsManager::OpenWindow<ChooseLanguageWindow>(std::move(languages), GetWindowPath());
}

// The page with all books replaces the preview and the pop-up that has opened it. They close after the page has opened,
// because the next pop-up may follow.
void BookPreviewWindow::ChooseLabel(const std::string& key) {
    std::vector<Ref<DefaultWindow>> replaced;
    for (DefaultWindow* const window : WindowsManager::GetOpenWindows())
        if (dynamic_cast<IOverlayWindow*>(window)) replaced.emplace_back(window);
    parameters.onLabelChosen(key, analyticName);
    closeWithoutAnimation = true;
    for (const Ref<DefaultWindow>& window : replaced)
        if (window) window->Close();
}

}  // namespace Quenvel
