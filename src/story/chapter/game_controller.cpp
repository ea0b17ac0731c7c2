#include "story/chapter/game_controller.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/chapters.h"
#include "analytics/events/content.h"
#include "books/story_texts.h"
#include "content/books_content_service.h"
#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "core/game_manager.h"
#include "core/logging/load_timing.h"
#include "core/scenes/scenes_service.h"
#include "core/time/game_time_service.h"
#include "economy/memberships/subscription_service.h"
#include "economy/memberships/vip_daily_windows.h"
#include "economy/rewards/reward_service.h"
#include "library/book_list_helper.h"
#include "library/books_service.h"
#include "story/chapter/chapter_progress_canvas.h"
#include "story/chapter/new_art.h"
#include "story/commands/command_listener.h"
#include "story/customization/customization_window.h"
#include "story/customization/item_selection_window.h"
#include "story/dialogue/dialog_system.h"
#include "story/dialogue/go_back_window.h"
#include "story/script/custom_lua_script.h"
#include "ui/localization/localization.h"
#include "ui/sound/sound_manager.h"
#include "ui/windows/messages/message_windows.h"
#include "ui/windows/windows_manager.h"
#include "userdata/events.h"
#include "userdata/local_settings.h"
#include "userdata/sections/small_sections.h"
#include "userdata/user_data.h"

namespace Quenvel {

// Whether answers, clothes or items are on the screen, which may have prices.
static bool ArePricesShown() {
    return !DialogSystem::Get().ShownOptionTexts().empty() || WindowsManager::IsWindowOpen<CustomizationWindowV2>() ||
           WindowsManager::IsWindowOpen<ItemSelectionWindowV2>();
}

GameController::GameController()
    : book(*BooksService::Get().SelectedBook()),
      save(book.Saves()),
      changes(save),
      source(book.GetChapterTextAsset(Localization::Current().code)),
      script(std::make_unique<ScriptText>(source ? source->text : "")),
      commands(std::make_unique<CommandListener>(*this)),
      lua(std::make_unique<CustomLuaScript>(CommandListener::Commands(commands.get()))),
      playedChapter(book.ChapterProgress()),
      playedBlock(save.CurrentProgress()) {
    lua->Failed.Connect(this, &GameController::OnScriptFailed);
}

GameController::~GameController() = default;

std::string GameController::Place() const { return BookListHelper::FormatBookProgress(&book); }

void GameController::OnCreated() {
    UserData::Get().progressionData.lastBookID.Set(book.Id());
    save.lastOpenedDate.Set(GameTimeService::Now());
    LocalSettings::ThisRun().canShowRecommendationsWindow = false;
    AnalyticsSender::SetUserProperty(properties::LatestBookId(book.Id()));
    AnalyticsSender::SetUserProperty(properties::LatestBookName(book.record.name));
    AnalyticsSender::SetUserProperty(properties::LatestChapterId(book.ChapterProgress() + 1));

    // Must happen before any look is read.
    if (NewArt::ShouldAnnounce(book)) NewArt::ReAssignAssets(book);

    GameManager::Get().PauseChanged.Connect(this, [this](bool nowPaused) { isPaused = nowPaused; });
    GameManager::Get().SaveOnFocusLoss(this, [this] { SaveReadingPosition(); });
    SoundManager::Get().MusicToggled.Connect(this, &GameController::OnMusicToggled);
    EventsManager::Get().Subscribe<BookOpeningEvent>(this, [this](const BookOpeningEvent&) { ExitChapter(false); });
    EventsManager::Get().Subscribe<PlayerDataMergedEvent>(this, &GameController::OnPlayerDataMerged);
    EventsManager::Get().Subscribe<RemAddedEvent>(this, [this](const RemAddedEvent&) { changes.RecordRem(); });
    EventsManager::Get().Subscribe<SceneClosingEvent>(this, [this](const SceneClosingEvent&) { lua->Stop(); });
    SubscriptionService::Get().AccessChanged.Connect(this, [this](AccessKind kind, bool isActive) {
        if (kind == AccessKind::VipPass && isActive) Run(UpdatePrices());
    });
    EventsManager::Get().Subscribe<NewDayEvent>(this, [this](const NewDayEvent&) { Run(GiveChoicesOfNewDay()); });
}

void GameController::OnDisabled() {
    lua->Stop();
    if (BookChapterContent* const content = book.CurrentChapter()) content->lastLine.reset();
}

void GameController::OnStarted() {
    LocateBlock();
    const ChapterData* const chapter = book.CurrentChapterData();
    UserData::Get().progressionData.currentID.Set(book.Id() + "|" + (chapter ? chapter->name : ""));
    LocalSettings::ThisRun().storySceneWasOpened = true;
    AnalyticsSender::SetUserProperty(properties::FirstBook(book.Id()));
    commands->RestoreScene();
    Run(PlayChapter());
    StartupStopwatch::Stop("story");
}

// If the player has read on with another device, stops the story here and continues at the other device's position.
void GameController::OnPlayerDataMerged() {
    const bool isSamePosition = book.ChapterProgress() == playedChapter && save.CurrentProgress() == playedBlock;
    if (isFinished || isLeaving || isSamePosition) return;
    CancelTasks();
    lua->Stop();
    if (BookChapterContent* const content = book.CurrentChapter()) content->heroes.clear();  // their looks have changed
    Run(ReloadWhenIdle());
}

// Waits until no offer or reward is on the screen, so that the caller doesn't interrupt a purchase.
static Task<> UntilNothingIsSold() {
    co_await NextFrame();
    co_await Until([] {
        const auto sells = [](DefaultWindow* window) { return dynamic_cast<IOfferWindow*>(window) != nullptr; };
        return !RewardService::Get().IsShowing() && std::ranges::none_of(WindowsManager::GetOpenWindows(), sells);
    });
}

// If another device is in another chapter, returns to the library instead.
Task<> GameController::ReloadWhenIdle() {
    co_await UntilNothingIsSold();
    if (isFinished || isLeaving) co_return;
    if (book.ChapterProgress() == playedChapter)
        ReloadScene();
    else
        ExitChapter(true);
}

// Members get new free choices every day. The game may stay in a chapter overnight, and the membership may end then.
Task<> GameController::GiveChoicesOfNewDay() {
    using enum FreeChoices::Stock;
    co_await SubscriptionService::Get().Connect();
    co_await UntilNothingIsSold();
    if (isFinished || isLeaving || !(FreeChoices::IsRefillDue(Vip2Tiers) || FreeChoices::IsRefillDue(ExpensiveVip)))
        co_return;
    co_await GiveDailyChoices();
    co_await UpdatePrices();
}

// Reloads the scene if it shows prices. First waits for the window that leads back to a missed answer: the reload would
// close it, and the player may have bought the membership to go back.
Task<> GameController::UpdatePrices() {
    co_await Until([] { return !WindowsManager::IsWindowOpen<GoBackWindow>(); });
    if (ArePricesShown()) co_await ReloadWhenIdle();
}

Task<> GameController::SaveAndReload() {
    co_await NextFrame();
    SaveReadingPosition();
    if (ScenesService::IsChanging()) co_return;
    ScenesService::Get().LoadGameScene([] {
        if (GameController* const reloaded = Find()) reloaded->isReloaded = true;
    });
}

void GameController::LocateBlock() {
    const TextAssetPtr& main = book.CurrentChapter()->Chapter().lua;  // its variants have the same blocks
    if (!main) return;
    const ScriptText text(main->text);
    blockCount = std::max(static_cast<int>(text.Blocks().size()) - 1, 1);
    const ScriptBlock* const saved = text.Find(save.CurrentProgress());
    blockIndex = saved ? static_cast<int>(saved - text.Blocks().data()) : 0;
    ChapterProgressCanvas::Get().SetProgress(static_cast<float>(blockIndex) / static_cast<float>(blockCount));
}

// --- Playing ---------------------------------------------------------------------------------------------------------

Task<> GameController::PlayChapter() {
    BooksContentService& content = BooksContentService::Get();
    Task<bool> allLoaded = content.chapterAssetsLoader.WaitUntilLoaded();
    if (allLoaded.IsDone() && !allLoaded.Take()) co_return;  // the loader returns to the menu

    const bool isAtStart = save.CurrentProgress() == StoryTexts::startBlock;
    if (isAtStart && book.ChapterProgress() > 0) save.SaveHeroesAtChapterStart();
    if (isAtStart && book.ChapterProgress() == 0 && save.playerName->empty()) co_await commands->CreateHero();

    const ChapterData* const chapter = book.CurrentChapterData();
    if (content.chapterAssetsLoader.IsLoading())  // the loader closes the window when it is done
        content.ShowBookLoadingWindow(book.Id(), "chapter", Place(), chapter ? chapter->bundleName : "");
    if (!co_await allLoaded) co_return;
    const std::size_t next = static_cast<std::size_t>(book.ChapterProgress()) + 1;
    if (next < book.record.chaptersData.size())
        content.chapterAssetsLoader.PreloadNextChapter(book.record.chaptersData[next].bundleName);

    commands->StartGame();
    if (!save.currentBackgroundName->empty()) {
        const ScriptBlock* const block = script->Find(save.CurrentProgress());
        const bool isShownByBlock =
            block && std::ranges::count(block->calls, "ShowBackground", &ScriptCall::command) > 0;
        co_await commands->ShowBackground(save.currentBackgroundName, isReloaded || isShownByBlock);
    }
    if (isAtStart) commands->ShowAttention();
    if (!source) co_return OnScriptFailed("The chapter has no script");
    lua->Run(source->name, source->text, save.CurrentProgress());
    Run(WatchStory());
    AnalyticsSender::SendEvent(events::LuaStarted(source == book.CurrentChapter()->Chapter().lua ? 1 : 2));
    popUps.ShowChapterStartPopUps();
}

void GameController::RunClosure(ScriptClosure closure) { lua->RunClosure(std::move(closure)); }

// Offers the player a way back to the library. The position is saved, so a faulty script costs this chapter at most.
void GameController::OnScriptFailed(const std::string& problem) {
    Logger::LogError(*this, "{}", problem);
    AnalyticsSender::SendEvent(events::ContentError(problem));
    if (WindowsManager::IsWindowOpen<ErrorMessageWindow>()) return;
    WindowsManager::OpenWindow<ErrorMessageWindow>(Place()).SetContent(
        "TXT_CHAPTER_BROKEN", "TXT_CHAPTER_BROKEN_INFO", "TXT_TO_LIBRARY", WhileReading([this] { ExitChapter(true); }));
}

// Detects a story that is stuck, for whatever reason: it neither waits for the player nor continues by itself.
Task<> GameController::WatchStory() {
    constexpr double maxSecondsBetweenBlocks = 2;
    constexpr double maxSecondsPerCommand = 10;
    double idleSince = FrameLoop::Get().Time();
    for (co_await NextFrame(); !isFinished; co_await NextFrame()) {
        const double now = FrameLoop::Get().Time();
        if (!IsBeingRead() || commands->IsAdShown() || DialogSystem::Get().IsWaitingForPlayer()) idleSince = now;
        idleSince = std::max(idleSince, lua->LongCommandEndedAt());
        if (now - idleSince < (lua->IsRunning() ? maxSecondsPerCommand : maxSecondsBetweenBlocks)) continue;
        idleSince = now;
        OnScriptFailed(fmt::format("{} leads nowhere", save.CurrentProgress()));
    }
}

bool GameController::IsBeingRead() const { return IsRunning() && !isLeaving && !ScenesService::IsChanging(); }

void GameController::SaveProgress(const std::string& block) {
    changes.Enter(block);
    playedBlock = block;
    save.SetCurrentProgress(block, true);
    ++blockIndex;
    const float share = std::min(static_cast<float>(blockIndex) / static_cast<float>(blockCount), 1.0f);
    save.SetCurrentProgressPercent(share, true);
    ChapterProgressCanvas::Get().SetProgress(share);
}

void GameController::SaveReadingPosition() { save.SaveProgress(); }

void GameController::OnMusicToggled(bool isOn) {
    SoundManager& sounds = SoundManager::Get();
    const std::string& music = save.currentAudioClipName;
    if (!isOn || !BookListHelper::HasMarkedExtra(book) || music.empty() || sounds.IsPlaying(music)) return;
    sounds.Player.PlayMusic(music);
    if (!save.currentAmbientClipName->empty()) sounds.Player.PlayAmbient(*save.currentAmbientClipName);
}

void GameController::GiveReward(int diamonds, std::function<void()> done) {
    RewardService::Get().GrantRewards(
        {RewardFactory::CreateDiamonds(diamonds)},
        {.analytics = {"story", Place(), ""},
         .once = fmt::format("story {} {} {}", book.Id(), book.ChapterProgress(), save.CurrentProgress()),
         .showWindow = true,
         .done = std::move(done)});
}

}  // namespace Quenvel
