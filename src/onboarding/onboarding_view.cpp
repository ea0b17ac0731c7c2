#include "onboarding/onboarding_view.h"

#include "analytics/analytics_context.h"
#include "analytics/analytics_sender.h"
#include "analytics/events/content.h"
#include "analytics/events/messages.h"
#include "analytics/events/onboarding.h"
#include "analytics/events/sections.h"
#include "analytics/events/settings.h"
#include "chats/chats_onboarding_service.h"
#include "content/creative_onboarding.h"
#include "core/game_manager.h"
#include "core/logging/load_timing.h"
#include "core/scenes/scenes_service.h"
#include "economy/memberships/subscription_service.h"
#include "economy/rewards/reward_service.h"
#include "engine/render/screen.h"
#include "library/books_service.h"
#include "library/menu/menu_controller.h"
#include "onboarding/attribution/push_api_service.h"
#include "onboarding/book_choice.h"
#include "onboarding/links/web_integration.h"
#include "ui/localization/localization.h"
#include "userdata/local_settings.h"
#include "userdata/sections/onboarding_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

constexpr std::string_view onboardingPlace = "Onboarding";
constexpr std::string_view creativeMark = "_creative";

BooksService& Library() { return BooksService::Get(); }
CreativeSpecificOnboardingService& Creative() { return CreativeSpecificOnboardingService::Get(); }
OnboardingData& Data() { return UserData::Get().onboardingData; }

}  // namespace

std::unique_ptr<SceneObject> MakeOnboardingScene() {
    std::unique_ptr<Node> scene = Layouts::Get().Build("onboarding_view");
    scene->Add<OnboardingView>();
    return scene;
}

void StartOnboarding() {
    AnalyticsContext::Get().currentPlace = onboardingPlace;
    Library().LoadBooks({.inBackground = true, .place = std::string(onboardingPlace)});
    const auto report = [](std::string_view status) {
        AnalyticsSender::SendEvent(events::Loader2(status, "library", onboardingPlace, "", -1));
    };
    report("started");
    ScenesService::Get().LoadOnboardingScene([report] {
        report("finished");
        GameManager::Get().CloseSplashWindow();
        GameManager::Get().StartupCompleted = true;
    });
}

void FinishOnboardingInChats() {
    MarkOnboardingPassed();
    LocalSettings::ThisRun().canShowDaySevenWindowAfterOnboarding = false;
    ScenesService::Get().LoadMenuScene([] { GameManager::Get().ChatsExploreRequested.Raise(); });
}

// --- The sequence of steps -------------------------------------------------------------------------------------------

void OnboardingView::OnStarted() {
    stepWithSelectionInterests->Scrolled.Connect(this, [this](bool isAway) { human->MoveAside(isAway); });
    StartupStopwatch::Stop("onboarding");
    Run(Start());
}

Task<> OnboardingView::Start() {
    try {
        co_await RunSteps();
    } catch (const std::exception& error) {
        Logger::LogError(*this, "onboarding failed: {}", error.what());
        ScenesService::Get().LoadMenuScene();
    }
}

Task<> OnboardingView::RunSteps() {
    if (LocalSettings::skipOnboarding.Get()) {
        co_await Skip();
        co_return;
    }
    place = onboardingPlace;
    const std::string customName = Creative().LibrarianName();
    const std::string name = customName.empty() ? Localization::Translate("TXT_LIBRARIAN") : customName;
    for (OnboardingStepView* const step : Steps()) step->SetSpeaker(name);
    if (Creative().SkipOnboarding() && Creative().TryGetContentDataForBookSelection()) {
        co_await ChooseBook();
        co_return;
    }
    co_await Greet();
    if (LeaveIfAlreadyPassed()) co_return;
    co_await AskQuestions();
    if (LeaveIfAlreadyPassed() || OpenCampaignBook()) co_return;
    SaveGenres();
    co_await Say(2);
    co_await SearchBook();
    if (LeaveIfAlreadyPassed()) co_return;
    if (ChatsOnboardingService::FeatureEnabled()) {
        FinishOnboardingInChats();
        co_return;
    }
    co_await ChooseBook();
}

// Ends the onboarding if the player turns out to be a known one, whose data has arrived late from the server, or has
// begun a book on the website. The window about that book leads to the library itself.
bool OnboardingView::LeaveIfAlreadyPassed() {
    if (Data().passed && !WindowsManager::IsWindowOpen<WebIntegrationInfoWindow>())
        ScenesService::Get().LoadMenuScene();
    return Data().passed;
}

Task<> OnboardingView::Greet() {
    if (Creative().FeatureEnabled()) place += creativeMark;
    if (const PicturePtr& picture = Creative().onboardingBackground) background->SetPicture(picture);
    if (const PicturePtr& picture = Creative().onboardingLibrarian) human->SetPicture(picture);

    PushAPIConversionDataService::Get().UpdateConversionData();
    human->SetPose(true);
    co_await human->MoveIn();
    co_await Say(0);
    Data().currentOnboardingStep.Set(1);
    co_await Say(1);
}

Task<> OnboardingView::Say(std::size_t line) {
    static constexpr const char* keys[] = {"TXT_LIBRARIAN_WELCOME", "TXT_LIBRARIAN_QUESTIONS",
                                           "TXT_LIBRARIAN_SEARCHES"};
    static constexpr const char* names[] = {"welcome", "announcement", "search"};
    // If the creative becomes known after the greeting, the librarian keeps to her usual lines.
    const std::string customText = IsCreative() ? Creative().DialogText(line) : "";
    const std::string text = customText.empty() ? Localization::Translate(keys[line]) : customText;
    HideSteps();
    BlockInput(0.5);
    ReportShown(names[line], text);
    human->SetPose(true);
    return stepWithSkip->Say(text);
}

// --- Questions -------------------------------------------------------------------------------------------------------

Task<> OnboardingView::AskQuestions() {
    BlockInput(0.5);
    ReportShown("questions", Localization::Translate("TXT_LIBRARIAN_QUESTIONS"));
    Data().currentOnboardingStep.Set(2);
    AnalyticsSender::SendEvent(events::QuestionAnswered({.id = "genres", .answer = "[]", .place = place}));
    const std::vector<SubOnboardingDataNode> questions = OnboardingQuestions();
    if (questions.empty()) co_return;
    for (const SubOnboardingDataNode& question : questions) {
        if (!question.IsOpen() && question.Options().empty()) continue;
        HideSteps();
        human->SetPose(false);
        ReportShown(
            IsCreative() ? "question" : "question_" + question.headerKey,
            Localization::HasText(question.headerKey) ? Localization::TranslateToEnglish(question.headerKey) : "");
        const std::vector<std::string> keys = co_await Ask(question);
        if (Data().passed) co_return;
        stepWithSelection->HideTerms();
        stepWithSelectionInterests->HideTerms();
        answers.push_back({question, keys});
        SaveAnswer(answers.back());
        AnalyticsSender::SendEvent(
            events::QuestionAnswered({.id = question.Id(), .answer = ForReports(answers.back()), .place = place}));
    }
    ReportShown("answered", Localization::TranslateToEnglish("TXT_LIBRARIAN_SEARCHES"));
    AnalyticsSender::SendEvent(events::SectionShown2(IsCreative() ? "creative_questions_end" : "questions_end", place));
}

Task<std::vector<std::string>> OnboardingView::Ask(SubOnboardingDataNode question) {
    const auto report = [this, question](const std::vector<std::string>& keys) {
        AnalyticsSender::SendEvent(events::SettingChangedShort(question.Id(), ForReports({question, keys}), place));
    };
    if (question.IsOpen()) {
        const std::string written = co_await stepWithSelection->AskOpen(question.Header());
        const std::vector<std::string> answer(1, written);
        report(answer);
        co_return answer;
    }
    OnboardingQuestionStep& step =
        question.interests ? static_cast<OnboardingQuestionStep&>(*stepWithSelectionInterests) : *stepWithSelection;
    co_return co_await step.Ask(question, report);
}

// Saves the answers to the last question as the player has read them. The text after a colon is only an explanation.
void OnboardingView::SaveGenres() {
    std::vector<std::string> genres;
    if (!answers.empty())
        for (const std::string& key : answers.back().keys)
            for (const OnboardingOption& option : answers.back().question.Options())
                if (option.key == key) genres.push_back(option.text.substr(0, option.text.find(':')));
    Data().selectedGenres.Set(genres);
    AnalyticsSender::SendEvent(events::SettingChangedShort("genres", "[]", place));
}

// --- The book --------------------------------------------------------------------------------------------------------

Task<> OnboardingView::SearchBook() {
    HideSteps();
    human->SetPose(false);
    PushAPIConversionDataService::Get().UpdateConversionData(6.5);
    co_await findingBook->Search();
    if (!Creative().SkipSubscription() && !Data().passed) {
        const Promise<bool> closed;
        SubscriptionService::Get().OpenSubscriptionWindow(SubscriptionPlacement::Onboarding, place,
                                                          [closed] { closed.Set(true); });
        co_await closed;
        // The next screen would cover the offer that may follow a purchase.
        co_await Until([] { return !RewardService::Get().IsShowing(); });
    }
    BlockInput(1);
}

Task<> OnboardingView::ChooseBook() {
    co_await LoadBooks(false);
    std::string chosen;
    const std::optional<OnboardingContentData> content = Creative().TryGetContentDataForBookSelection();
    if (content && !content->BookId.empty()) {
        chosen = content->BookId;
        Data().overrideBookCover.Set(content->NewBookCoverLink);  // the library loads the covers
        Data().overrideBookCoverMenu.Set(content->NewMenuBookCoverLink);
    } else {
        if (OpenCampaignBook()) co_return;  // the catalog may have arrived only now
        // For players from a creative with an onboarding of its own, each answer counts by itself.
        const BookList candidates = ChooseCandidates(answers, Library(), !content);
        if (const GameBook* const book = co_await Offer(candidates)) chosen = book->Id();
        if (LeaveIfAlreadyPassed()) co_return;
    }
    if (!chosen.empty()) {
        co_await StartBook(chosen);
    } else {
        MarkOnboardingPassed();
        OpenBook("");
    }
}

// If there is only one book, it is chosen without a question.
Task<GameBook*> OnboardingView::Offer(BookList books) {
    for (const GameBook* const book : books) AnalyticsSender::SendEvent(events::OnboardingView(book->Id(), place));
    if (books.size() < 2) co_return books.empty() ? nullptr : books.front();
    HideSteps();
    // The loading window will show one of the covers on the whole screen. Half that size looks sharp until the full one
    // has loaded, and is small enough to stay in memory while the player chooses.
    for (GameBook* const book : books)
        if (const PicturePtr& cover = book->PreviewCover().CurrentSprite()) cover->Prepare(Screen::Get().Size() * 0.5f);
    co_return co_await stepWithSelectBook->Offer(Localization::Translate("TXT_LIBRARIAN_FOUND"), books);
}

Task<> OnboardingView::StartBook(std::string bookId) {
    SaveChosenBook(bookId, Creative().FeatureEnabled() ? "creative" : "onboarding");
    GameBook* const book = Library().TryGetBook(bookId);
    co_await LoadBooks(true, book ? book->PreviewCover().CurrentSprite() : nullptr);
    OpenBook(bookId);
}

// Opens the library if the book can't be opened.
void OnboardingView::OpenBook(const std::string& id) {
    const GameBook* const book = Library().TryGetBook(id);
    if (!book || book->ChapterCount() == 0 || !MenuController::OpenBook(id, std::string(onboardingPlace)))
        ScenesService::Get().LoadMenuScene();
}

bool OnboardingView::OpenCampaignBook() {
    const std::string bookId = FindCampaignBook();
    if (bookId.empty()) return false;
    SaveCampaignBook(bookId, "campaign");
    OpenBook(bookId);
    return true;
}

Task<> OnboardingView::LoadBooks(bool refresh, PicturePtr picture) {
    const Promise<bool> loaded;
    Library().LoadBooks({.onComplete = [loaded] { loaded.Set(true); },
                         .place = std::string(onboardingPlace),
                         .refresh = refresh,
                         .background = std::move(picture)});
    co_await loaded;
}

// --- Skipping --------------------------------------------------------------------------------------------------------

void OnboardingView::SkipOnboarding() {
    CancelTasks();
    Run(Skip());
}

Task<> OnboardingView::Skip() {
    Data().currentOnboardingStep.Set(4);
    Data().selectedGenres.Set({"Romance"});
    MarkOnboardingPassed();
    co_await Seconds(1);
    co_await LoadBooks(false);
    if (const GameBook* const book = Library().GetRandomTrendingBook()) Data().selectedBookId.Set(book->Id());
    ScenesService::Get().LoadMenuScene();
}

// --- Helpers ---------------------------------------------------------------------------------------------------------

std::vector<OnboardingStepView*> OnboardingView::Steps() {
    return {&*stepWithSkip, &*stepWithSelection, &*stepWithSelectionInterests, &*stepWithSelectBook};
}

void OnboardingView::HideSteps() {
    for (OnboardingStepView* const step : Steps()) step->Hide();
    findingBook->Root().SetActive(false);
    human->MoveToMiddle();
}

// Ignores taps for a moment, because the player may have meant the previous step.
void OnboardingView::BlockInput(double seconds) {
    ++blocks;
    steps->SetInteractive(false);
    Run(AllowInputAfter(seconds));
}

Task<> OnboardingView::AllowInputAfter(double seconds) {
    co_await Seconds(seconds);
    if (--blocks == 0) steps->SetInteractive(true);
}

bool OnboardingView::IsCreative() const { return place.ends_with(creativeMark); }

void OnboardingView::ReportShown(const std::string& step, const std::string& text) const {
    AnalyticsSender::SendEvent(events::OnboardingShown((IsCreative() ? "creative_" : "") + step, text, place));
}

}  // namespace Quenvel
