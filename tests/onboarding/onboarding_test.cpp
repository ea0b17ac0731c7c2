#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "chats/menu/chat_swiper_window.h"
#include "content/creative_onboarding.h"
#include "core/config/remote_config_provider.h"
#include "core/scenes/scenes_service.h"
#include "core/time/game_time_service.h"
#include "economy/memberships/onboarding_premium_window.h"
#include "economy/offers/subscription_upsell_windows.h"
#include "engagement/week/seven_days_window.h"
#include "engine/net/url.h"
#include "engine/storage/files.h"
#include "engine/view/text.h"
#include "engine/view/toggle.h"
#include "library/books_service.h"
#include "library/menu/books_menu_window.h"
#include "onboarding/book_choice.h"
#include "onboarding/links/web_integration.h"
#include "onboarding/steps/onboarding_steps.h"
#include "platform/product_analytics.h"
#include "tests/helpers/test_game.h"
#include "ui/loading/loading_window.h"
#include "ui/localization/localization.h"
#include "ui/windows/windows_manager.h"
#include "userdata/local_settings.h"
#include "userdata/sections/chats_data.h"
#include "userdata/sections/common_data.h"
#include "userdata/sections/onboarding_data.h"
#include "userdata/user_data.h"

namespace Quenvel {
namespace {

using testing::Contains;
using testing::ElementsAre;

class OnboardingTest : public testing::Test {
  protected:
    TestGame game{0.2f, TestGame::Player::New};

    static OnboardingData& Data() { return UserData::Get().onboardingData; }
    static void Override(RemoteKey key, const std::string& text) { RemoteConfigProvider::Get().Override(key, text); }

    // Waits until the node can be tapped, then taps it.
    void TapWhenReady(std::string_view name) {
        ASSERT_TRUE(game.RunUntil([&] {
            const Node* const node = game.Find(name);
            return node && node->IsInteractive();
        })) << name;
        game.Tap(name);
    }
    void Choose(const std::string& text) {
        ASSERT_TRUE(game.RunUntil([&] { return FindWith(text) && FindWith(text)->IsInteractive(); })) << text;
        game.Tap(*FindWith(text));
    }
    Toggle* FindWith(const std::string& text) {
        Toggle* found = nullptr;
        const std::function<void(Node&)> visit = [&](Node& node) {
            if (!node.IsActive()) return;
            if (Toggle* const toggle = dynamic_cast<Toggle*>(&node))
                if (const Text* const label = toggle->FirstOf<Text>(); label && label->GetText() == text)
                    found = toggle;
            for (Node* const inner : node.Nodes()) visit(*inner);
        };
        visit(game->engine.stage.Root());
        return found;
    }
    void StartAndSkipGreeting() {
        game.Start();
        SkipGreeting();
    }
    void SkipGreeting() {
        TapWhenReady("skipButton");
        game.RunFor(0.6);
        TapWhenReady("skipButton");
    }
    void Answer(const std::vector<std::string>& texts) {
        for (const std::string& text : texts) Choose(text);
        TapWhenReady("confirmButton");
        game.RunFor(0.1);
    }
    // Closes the offer of a membership that follows the search.
    void CloseOffer() {
        ASSERT_TRUE(game.RunUntil([] { return WindowsManager::GetTopWindow() != nullptr; }, 10));
        TapWhenReady("closeButton");
        game.RunFor(2);
    }
    void AnswerQuestions() {
        Answer({"A woman"});
        Answer({"Women"});
        Answer({"No"});
        Answer({"Trains at night", "Rain"});
        TapWhenReady("skipButton");
        CloseOffer();
    }
    void WaitForBook() {
        EXPECT_TRUE(game.RunUntil([] { return ScenesService::IsGameSceneActive(); }));
    }
};

TEST_F(OnboardingTest, AnswersLeadToTheFirstPageOfASuitableBook) {
    StartAndSkipGreeting();
    AnswerQuestions();
    Node* const card = game.Find("1");
    ASSERT_TRUE(card);
    game.RunFor(2);
    TapWhenReady("readButton");  // the card in front, which is the second one
    const std::string chosen = *Data().selectedBookId;
    EXPECT_THAT((std::vector<std::string>{"night_train", "rainy_street"}), Contains(chosen));
    EXPECT_TRUE(Data().passed && Data().shown);
    const LoadingWindow* const loading = WindowsManager::GetOpenWindow<LoadingWindow>();
    ASSERT_TRUE(loading) << "the catalog is loaded again";
    GameBook& book = *BooksService::Get().TryGetBook(chosen);
    EXPECT_EQ(loading->Root().FindNode<Pic>("background")->Shown(), book.PreviewCover().CurrentSprite());
    WaitForBook();
    EXPECT_EQ(BooksService::Get().SelectedBook()->Id(), chosen);

    EXPECT_EQ(*Data().selectedGender, "A woman");
    EXPECT_EQ(*Data().selectedPreferToDate, "Women");
    EXPECT_THAT(*Data().selectedGenres, ElementsAre("Trains at night", "Rain"));
    const CommonData& marks = UserData::Get().commonData;
    EXPECT_TRUE(marks.preferWomenSelected);
    EXPECT_FALSE(marks.havePlayedRomanceGamesBefore);
    EXPECT_FALSE(marks.menGenderSelected);

    game.Restart();
    game.Start();
    game.RunFor(1);
    EXPECT_FALSE(ScenesService::IsOnboardingSceneActive());
}

// Analytics must not get personal answers, only the fact that there is one.
TEST_F(OnboardingTest, ProfileIsSavedInEnglishAndPersonalAnswersAreNotReported) {
    Localization::SetLanguage("es");
    StartAndSkipGreeting();
    Answer({"Un hombre"});
    Answer({"Mujeres"});
    Answer({"Sí"});
    Answer({"El mar"});
    TapWhenReady("skipButton");
    EXPECT_EQ(*Data().selectedGender, "A man");
    EXPECT_TRUE(UserData::Get().commonData.menGenderSelected);
    EXPECT_TRUE(UserData::Get().commonData.havePlayedRomanceGamesBefore);
    EXPECT_THAT(*Data().selectedGenres, ElementsAre("El mar"));
    game.RunFor(12);  // events of the start are sent first, one in each frame
    EXPECT_THAT(game.EventValues("question_answered", "answer"),
                ElementsAre("[]", "given", "given", "given", R"(["The sea"])"));
}

TEST_F(OnboardingTest, ReportsHaveTheDisplayedTextsInEnglish) {
    game.Start();
    SubOnboardingDataNode question{
        .interests = true, .pointsKeys = {"TXT_YES", "TXT_UNKNOWN_HERE"}, .pointsTranslated = {"Of course", "Perhaps"}};
    const OnboardingAnswer both{question, {"TXT_YES", "TXT_UNKNOWN_HERE"}};
    EXPECT_EQ(ForReports(both), R"(["Of course","Perhaps"])");
    Localization::SetLanguage("es");
    EXPECT_EQ(ForReports(both), R"(["Yes","Perhaps"])");
    question.interests = false;
    EXPECT_EQ(ForReports({question, {"TXT_YES"}}), "given");
    EXPECT_EQ(ForReports({question, {}}), "[]");
}

TEST_F(OnboardingTest, OptionsCanBeChosenUpToTheLimit) {
    StartAndSkipGreeting();
    EXPECT_TRUE(game.Find("policyBlock"));
    // With a limit of one, the first choice is final.
    Choose("A woman");
    game.Tap(*FindWith("A man"));
    game.Tap(*FindWith("A woman"));
    EXPECT_TRUE(FindWith("A woman")->IsOn());
    EXPECT_FALSE(FindWith("A man")->IsOn());
    TapWhenReady("confirmButton");
    game.RunFor(1);
    EXPECT_FALSE(game.Find("policyBlock")) << "The first choice has accepted the terms";
    Answer({"Men"});
    Answer({"Yes"});
    game.RunFor(1);
    EXPECT_FALSE(game.Find("policyBlock")) << "nor do the tags show them again";
    // With a limit of three, a fourth option can only be chosen after another one is deselected.
    for (const char* const tag : {"Rain", "Music", "Theatre", "Secrets"}) Choose(tag);
    EXPECT_FALSE(FindWith("Secrets")->IsOn());
    EXPECT_THAT(game.Texts(), Contains("3 of 3"));
    for (const char* const tag : {"Rain", "Secrets"}) Choose(tag);
    EXPECT_TRUE(FindWith("Secrets")->IsOn());
    for (const char* const tag : {"Music", "Theatre", "Secrets"}) Choose(tag);
    game.RunFor(0.3);
    EXPECT_FALSE(game.Find("confirmButton"));
}

TEST_F(OnboardingTest, OnboardingRestartsAfterAKillUnlessTheBookIsChosen) {
    StartAndSkipGreeting();
    Answer({"A woman"});
    game.SimulateKill();
    game.Restart();
    game.Start();
    Override(keys::HardOnboardingBook, "old_theatre");
    Override(keys::OnboardingQuestionsData, "[]");
    SkipGreeting();
    TapWhenReady("skipButton");
    CloseOffer();
    EXPECT_TRUE(game.RunUntil([] { return *Data().passed; }));
    game.SimulateKill();
    game.Restart();
    game.Start();
    EXPECT_TRUE(ScenesService::IsMenuSceneActive());
    EXPECT_EQ(*Data().selectedBookId, "old_theatre");
}

// These players also enter their name for the chats.
TEST_F(OnboardingTest, PlayersFromAChatCampaignStartInTheChats) {
    game.SetRemoteValue("ChatCampaignOnboardingData", R"({"CampaignNames": ["chat_ad"], "StartDelaySeconds": 1})");
    LocalSettings::ThisRun().creativeId = "chat_ad";
    game.Start();
    SkipGreeting();
    ASSERT_TRUE(game.RunUntil([this] { return game.Find("inputField") != nullptr; }));
    game->engine.stage.input.TypeText("Ann");  // the field has the focus
    game.RunFor(0.3);
    Answer({});
    Answer({"A woman"});
    Answer({"Men"});
    Answer({"Yes"});
    game.RunFor(30);  // enough time to load everything that the chats need
    Answer({"Music"});
    TapWhenReady("skipButton");
    CloseOffer();
    EXPECT_TRUE(game.RunUntil([] { return ScenesService::IsMenuSceneActive(); }));
    EXPECT_EQ(*UserData::Get().chatsData.userChatsName, "Ann");
    EXPECT_TRUE(*Data().passed);
    EXPECT_EQ(*Data().selectedBookId, "");

    // Pop-ups of the library appear only when the player goes there.
    game.RunFor(1);
    const DefaultWindow* const page = WindowsManager::GetTopWindow();
    ASSERT_TRUE(dynamic_cast<const ChatSwiperWindow*>(page));
    TapWhenReady("tutorialCloseButton");
    game.RunFor(1);
    EXPECT_FALSE(WindowsManager::IsWindowOpen<SevenDaysWindow>());
    game.Tap("homeTab");
    game.RunFor(0.5);
    EXPECT_TRUE(WindowsManager::IsWindowOpen<SevenDaysWindow>());
}

TEST_F(OnboardingTest, WelcomeOfferCanHideItsCloseButton) {
    StartAndSkipGreeting();
    const auto hasCloseButton = [this] {
        WindowsManager::OpenWindow<OnboardingPremiumWindow>(
            {.config = {.ProductID = "premium_welcome"}, .expirationDate = GameTimeService::Now().PlusSeconds(1000)});
        game.RunFor(1);
        const bool isFound = game.Find("closeButton") != nullptr;
        game.Press(Key::Escape);
        EXPECT_TRUE(game.RunUntil([] { return !WindowsManager::IsWindowOpen<OnboardingPremiumWindow>(); }, 3));
        return isFound;
    };
    UserData::Get().commonData.menGenderSelected.Set(true);
    EXPECT_TRUE(hasCloseButton());
    Override(keys::EnableHardwallForMen, "1");
    EXPECT_FALSE(hasCloseButton());
}

// The campaign for the book may start before its first chapter is published.
TEST_F(OnboardingTest, CampaignBookWithoutChaptersIsIgnored) {
    WriteFile(game->folders.cloud / "conversion_data.json",
              R"({"af_status": "Non-organic", "campaign": "spring_bookid_harbour_lights"})");
    StartAndSkipGreeting();
    Override(keys::OnboardingQuestionsData, "[]");
    game.RunFor(1);
    EXPECT_TRUE(ScenesService::IsOnboardingSceneActive()) << "the librarian must look for another book";
}

// The attribution service may respond late, or not at all.
TEST_F(OnboardingTest, CampaignBookThatOnlyOurOwnServerKnowsOpensAtOnce) {
    WriteFile(game->folders.cloud / "push_api.json",
              R"([{"data": "{\"media_source\": \"paper\", \"campaign\": \"spring_bookid_night_train\"}"}])");
    game->Start();
    const auto hasStarted = [] {
        LocalSettings::ThisRun().isAttributionInFlight = true;
        return *Data().passed || ScenesService::IsOnboardingSceneActive();
    };
    ASSERT_TRUE(game.RunUntil([&] { return UserData::Find() && hasStarted(); }, 10));
    EXPECT_FALSE(ScenesService::IsOnboardingSceneActive());
    WaitForBook();
    EXPECT_EQ(BooksService::Get().SelectedBook()->Id(), "night_train");
    EXPECT_TRUE(ProductAnalytics::UserProperties().contains("started_campain_book_id"));
}

TEST_F(OnboardingTest, BookOfALateCampaignOpensAfterTheQuestions) {
    game.SetRemoteValue("OnboardingQuestionsData", "[]");
    game.Start();
    ASSERT_TRUE(game.RunUntil([this] { return game.Find("skipButton"); }));
    LocalSettings::ThisRun().campaignName = "spring_bookid_night_train";
    SkipGreeting();
    WaitForBook();
    EXPECT_EQ(BooksService::Get().SelectedBook()->Id(), "night_train");
    EXPECT_FALSE(ProductAnalytics::UserProperties().contains("started_campain_book_id")) << "only without questions";
}

// Loading the first chapter takes long, because nothing is on the device yet.
TEST_F(OnboardingTest, FirstBookIsKeptIfTheGameIsClosedWhileItLoads) {
    const auto firstBook = [this] {
        game.SimulateKill();
        game.Restart();
        game.Start();
        game.RunFor(3);
        const GameBook* const open = BooksService::Get().SelectedBook();
        const Node& page = WindowsManager::GetOpenWindow<BooksMenuWindow>()->Root();
        return open ? open->record.name : page.FindNode<Text>("title")->GetText();
    };
    const auto begin = [this](const std::string& conversionData) {
        game.Restart([this] { std::filesystem::remove_all(game.folder); });
        WriteFile(game->folders.cloud / "conversion_data.json", conversionData);
    };
    begin(R"({"af_status": "Non-organic", "campaign": "spring_bookid_night_train"})");
    game.Start();
    ASSERT_TRUE(ScenesService::IsBootSceneActive());
    EXPECT_EQ(firstBook(), "Until the Border") << "promised";

    begin("{}");
    game.SetRemoteValue("OnboardingQuestionsData", "[]");
    game.SetRemoteValue("HardOnboardingBook", "night_train");
    StartAndSkipGreeting();
    TapWhenReady("skipButton");
    TapWhenReady("closeButton");  // closes the offer after the search
    ASSERT_TRUE(game.RunUntil([] { return *Data().passed; }));
    ASSERT_FALSE(ScenesService::IsGameSceneActive());
    EXPECT_EQ(firstBook(), "Until the Border") << "chosen";

    begin(R"({"deep_link_value": "utm_source=web_funnel_quenvel&book_name=night_train&hero_name=Ann&body=b&hair=h&)"
          R"(love_interest_body=b&chapterOrder=2"})");
    game.SetRemoteValue(
        "WebIntegrationData",
        R"({"heroesData": {"night_train": {"mainhero_id": "hero_main", "secondhero_id": "hero_otto"}}})");
    game->Start();
    ASSERT_TRUE(game.RunUntil([] { return WindowsManager::IsWindowOpen<WebIntegrationInfoWindow>(); }));
    EXPECT_EQ(firstBook(), "Until the Border") << "begun on the web";
}

TEST_F(OnboardingTest, BookOpenedByACreativeIsReportedAsSuch) {
    for (const bool asksQuestions : {false, true}) {
        game.Restart([this] { std::filesystem::remove_all(game.folder); });
        game.SetRemoteValue("OnboardingQuestionsData", "[]");
        game.SetRemoteValue("EnableCreativeSpecificOnboarding", "1");
        game.SetRemoteValue("CreativeSpecificOnboardingData",
                            R"({"StartDelaySeconds": 3, "CreativeBasedContent": {
                                "rain": {"BookId": "rainy_street", "SkipSubscription": true},
                                "rain_direct": {"BookId": "rainy_street"}}})");
        WriteFile(game->folders.cloud / "conversion_data.json",
                  asksQuestions ? R"({"af_ad": "rain"})" : R"({"af_ad": "rain_direct"})");
        game.Start();
        if (asksQuestions) {
            SkipGreeting();
            TapWhenReady("skipButton");
        }
        WaitForBook();
        game.RunFor(12);  // events of the start are sent first, one in each frame
        EXPECT_THAT(game.EventValues("onboarding_selection_book", "source"), ElementsAre("creative"));
        EXPECT_THAT(game.EventValues("chapter_opened", "screen"), ElementsAre("Onboarding"));
    }
}

TEST_F(OnboardingTest, CreativeWithoutQuestionsShowsTheLibrariansName) {
    game.SetRemoteValue("EnableCreativeSpecificOnboarding", "1");
    game.SetRemoteValue("CreativeSpecificOnboardingData",
                        R"({"StartDelaySeconds": 3, "CreativeBasedContent": {"rain_direct": {}}})");
    WriteFile(game->folders.cloud / "conversion_data.json", R"({"af_ad": "rain_direct"})");
    Localization::SetLanguage("es");  // in which there are several books to offer
    game.Start();
    ASSERT_TRUE(game.RunUntil([this] { return game.Find("readButton"); }));
    EXPECT_THAT(game.Texts(), Contains(Localization::Translate("TXT_LIBRARIAN")));
}

// The name of the creative may arrive after the greeting.
TEST_F(OnboardingTest, LateCreativeDoesNotChangeTheLibrariansLines) {
    game.SetRemoteValue("EnableCreativeSpecificOnboarding", "1");
    game.Start();
    ASSERT_TRUE(game.RunUntil([this] { return game.Find("skipButton"); }));
    LocalSettings::ThisRun().creativeId = "cr_rain";
    ASSERT_TRUE(CreativeSpecificOnboardingService::Get().FeatureEnabled());
    TapWhenReady("skipButton");
    EXPECT_THAT(game.Texts(), Contains(Localization::Translate("TXT_LIBRARIAN_QUESTIONS")));
}

TEST_F(OnboardingTest, EndOfTheQuestionsIsNotReportedIfThereAreNone) {
    game.SetRemoteValue("OnboardingQuestionsData", "[]");
    StartAndSkipGreeting();
    game.RunFor(12);  // events of the start are sent first, one in each frame
    EXPECT_THAT(game.EventNames(), Contains("question_answered"));
    EXPECT_THAT(game.EventNames(), testing::Not(Contains("section_shown_2")));
}

TEST_F(OnboardingTest, TypedNameIsNotSavedAsGenre) {
    game.SetRemoteValue("OnboardingQuestionsData", R"([{"headerKey": "TXT_ASK_CHAT_NAME", "questionType": "open"}])");
    StartAndSkipGreeting();
    game.RunFor(0.6);
    TapWhenReady("inputField");
    game->engine.stage.input.TypeText("Ann");
    game.RunFor(0.3);
    Answer({});
    TapWhenReady("skipButton");
    EXPECT_THAT(*Data().selectedGenres, testing::IsEmpty());
}

TEST_F(OnboardingTest, NothingCoversTheOfferAfterAPurchase) {
    game.SetRemoteValue("EnablePremiumSubscription", "1");
    game.SetRemoteValue("OnboardingQuestionsData", "[]");
    game.SetRemoteValue("ChatCampaignOnboardingData", R"({"CampaignNames": ["chat_ad"]})");
    game.SetRemoteValue("ChatsOnboardingData", "[]");
    LocalSettings::ThisRun().creativeId = "chat_ad";
    StartAndSkipGreeting();
    for (const char* const button : {"skipButton", "buyButton", "applyButton"}) {
        TapWhenReady(button);
        game.RunFor(1);
    }
    ASSERT_TRUE(game.RunUntil([] { return WindowsManager::IsWindowOpen<VipUpsellWindow>(); }));
    game.RunFor(3);
    EXPECT_EQ(WindowsManager::GetTopWindow(), WindowsManager::GetOpenWindow<VipUpsellWindow>());
    WindowsManager::GetOpenWindow<VipUpsellWindow>()->Close();
    EXPECT_TRUE(game.RunUntil([] { return WindowsManager::IsWindowOpen<ChatSwiperWindow>(); }, 5));
}

TEST_F(OnboardingTest, FirstOfferedBookIsInThePlayersLanguage) {
    game.Start();
    const BooksService& library = BooksService::Get();
    ASSERT_TRUE(game.RunUntil([&library] { return library.IsLoaded(); }));
    Localization::SetLanguage("es");
    // The last answers lead to only one book in Spanish, which was removed.
    Override(keys::EnableRemoveContent, "1");
    Override(keys::RemoveContentData, R"(["two_letters"])");
    const std::vector<std::string> answers[] = {{"TXT_TAG_THEATRE"},
                                                {"TXT_TAG_SEA", "TXT_TAG_RAIN", "TXT_TAG_SECOND_CHANCES"},
                                                {"TXT_TAG_SEA", "TXT_TAG_LETTERS", "TXT_TAG_SECOND_CHANCES"}};
    for (const char* const byChoice : {"0", "1"}) {
        Override(keys::EnableRecommendationsByChoice, byChoice);
        for (const std::vector<std::string>& tags : answers) {
            const BookList offered =
                ChooseCandidates({{.question = {.headerKey = "TXT_ASK_INTERESTS"}, .keys = tags}}, library);
            ASSERT_FALSE(offered.empty());
            EXPECT_TRUE(offered.front()->IsAvailableInCurrentLanguage()) << tags.front() << " " << byChoice;
        }
    }
}

// This happens on a new device with a slow connection.
TEST_F(OnboardingTest, OnboardingEndsWhenDataOfAKnownPlayerArrives) {
    game.Start();
    TapWhenReady("skipButton");
    Data().passed.Set(true);
    game.RunFor(0.6);
    TapWhenReady("skipButton");
    EXPECT_TRUE(game.RunUntil([] { return ScenesService::IsMenuSceneActive(); }, 5)) << "during the greeting";

    game.Restart([this] { std::filesystem::remove_all(game.folder); });
    StartAndSkipGreeting();
    ASSERT_TRUE(game.RunUntil([this] { return FindWith("A woman") != nullptr; }));
    Data().passed.Set(true);
    Data().selectedGender.Set("A man");
    Answer({"A woman"});
    EXPECT_TRUE(game.RunUntil([] { return ScenesService::IsMenuSceneActive(); }, 5)) << "during a question";
    EXPECT_EQ(*Data().selectedGender, "A man");

    game.Restart([this] { std::filesystem::remove_all(game.folder); });
    game.SetRemoteValue("OnboardingQuestionsData", "[]");
    StartAndSkipGreeting();
    TapWhenReady("skipButton");
    Data().passed.Set(true);
    EXPECT_TRUE(game.RunUntil([] { return ScenesService::IsMenuSceneActive(); }, 15)) << "during the search";

    game.Restart([this] { std::filesystem::remove_all(game.folder); });
    StartAndSkipGreeting();
    AnswerQuestions();
    Data().passed.Set(true);
    Data().selectedBookId.Set("old_theatre");
    TapWhenReady("readButton");
    EXPECT_TRUE(game.RunUntil([] { return ScenesService::IsMenuSceneActive(); }, 5)) << "during the choice of a book";
    EXPECT_EQ(*Data().selectedBookId, "old_theatre");
}

// The link may arrive late, for example from the attribution service.
TEST_F(OnboardingTest, NewsOfABookFromTheWebsiteStaysUntilThePlayerContinues) {
    game.SetRemoteValue("OnboardingQuestionsData", "[]");
    StartAndSkipGreeting();
    TapWhenReady("skipButton");
    WebIntegration::Get().Import(
        ParseQuery("utm_source=web_funnel_quenvel&book_name=rainy_street&hero_name=Ann"
                   "&body=body_1&hair=hair_2.png&love_interest_body=body_3"));
    const auto isOpen = [] { return WindowsManager::IsWindowOpen<WebIntegrationInfoWindow>(); };
    ASSERT_TRUE(game.RunUntil(isOpen, 2));
    game.RunFor(15);  // the librarian's search has ended
    ASSERT_TRUE(isOpen());
    game.Tap("continueButton");
    WaitForBook();
    EXPECT_EQ(BooksService::Get().SelectedBook()->Id(), "rainy_street");
}

TEST_F(OnboardingTest, LayoutHasNoGapsOnALongScreen) {
    game.Start();
    ASSERT_TRUE(game.RunUntil([this] { return game.Find("skipButton") != nullptr; }));
    game->engine.screen.Resize({216, 504});
    game.RunFor(1);
    const Rect librarian = game.Find("image")->OnStage(), words = game.Find("dialog")->OnStage();
    EXPECT_GT(librarian.y + librarian.h, words.y);

    Stage& stage = game->engine.stage;
    Node& choice = Open<OnboardingStepWithSelectBook>(stage.Root(), "onboarding_step_with_select_book").Root();
    stage.LayOut();
    const std::vector<Node*>& ground = choice.Nodes().front()->Nodes();
    const Rect rising = ground.at(0)->OnStage(), full = ground.at(1)->OnStage();
    EXPECT_NEAR(rising.y + rising.h, full.y, 2) << "one shadow";
}

TEST_F(OnboardingTest, SurpriseBookIsInThePlayersLanguage) {
    Localization::SetLanguage("es");
    game.SetRemoteValue("OnboardingQuestionsData", "[]");
    StartAndSkipGreeting();
    TapWhenReady("skipButton");
    CloseOffer();
    game.RunFor(1);
    if (game.Find("readButton")) game.Tap("readButton");  // only if there are several books
    ASSERT_TRUE(game.RunUntil([] { return BooksService::Get().SelectedBook() != nullptr; }));
    EXPECT_TRUE(BooksService::Get().SelectedBook()->IsAvailableInCurrentLanguage());
}

}  // namespace
}  // namespace Quenvel
