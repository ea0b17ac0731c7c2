#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "chats/menu/chat_swiper_window.h"
#include "core/config/remote_config_provider.h"
#include "core/game_core.h"
#include "core/scenes/scenes_service.h"
#include "core/time/game_time_service.h"
#include "economy/memberships/onboarding_premium_window.h"
#include "economy/offers/subscription_upsell_windows.h"
#include "engagement/week/seven_days_window.h"
#include "engine/storage/files.h"
#include "engine/view/text.h"
#include "engine/view/toggle.h"
#include "library/books_service.h"
#include "library/menu/books_menu_window.h"
#include "onboarding/book_choice.h"
#include "onboarding/links/web_integration.h"
#include "onboarding/steps/onboarding_steps.h"
#include "story/customization/customization_window.h"
#include "tests/support/test_game.h"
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

class FirstRun : public testing::Test {
  protected:
    TestGame game{0.2f, TestGame::Player::New};

    static OnboardingData& Data() { return UserData::Get().onboardingData; }
    static void Override(RemoteKey key, const std::string& text) {
        Game::The<RemoteConfigProvider>().Override(key, text);
    }

    // As soon as it can be tapped.
    void TapWhenThere(std::string_view name) {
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
    void Greet() {
        game.Start();
        Listen();
    }
    void Listen() {
        TapWhenThere("skipButton");
        game.RunFor(0.6);
        TapWhenThere("skipButton");
    }
    void Answer(const std::vector<std::string>& texts) {
        for (const std::string& text : texts) Choose(text);
        TapWhenThere("confirmButton");
        game.RunFor(0.1);
    }
    // Of a membership, after the search.
    void LeaveOffer() {
        ASSERT_TRUE(game.RunUntil([] { return WindowsManager::GetTopWindow() != nullptr; }, 10));
        TapWhenThere("closeButton");
        game.RunFor(2);
    }
    void WaitForBook() {
        EXPECT_TRUE(game.RunUntil([] { return ScenesService::IsGameSceneActive(); }));
    }
};

TEST_F(FirstRun, LeadsFromTheGreetingToTheFirstPageOfABookThatSuitsTheAnswers) {
    Greet();
    Answer({"A woman"});
    Answer({"Women"});
    Answer({"No"});
    Answer({"Trains at night", "Rain"});
    TapWhenThere("skipButton");
    LeaveOffer();
    Node* const card = game.Find("1");
    ASSERT_TRUE(card);
    game.RunFor(2);
    TapWhenThere("readButton");  // the one in front: the second
    const std::string chosen = *Data().selectedBookId;
    EXPECT_THAT((std::vector<std::string>{"night_train", "rainy_street"}), Contains(chosen));
    EXPECT_TRUE(Data().passed && Data().shown);
    WaitForBook();
    EXPECT_EQ(GameServices::Get<BooksService>().SelectedBook()->Id(), chosen);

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

// What is personal stays with the player: those who count only hear that there is an answer.
TEST_F(FirstRun, AnswersInAnotherLanguageCountAsInEnglishAndStayPrivate) {
    Localization::SetLanguage("es");
    Greet();
    Answer({"Un hombre"});
    Answer({"Mujeres"});
    Answer({"Sí"});
    Answer({"El mar"});
    TapWhenThere("skipButton");
    EXPECT_EQ(*Data().selectedGender, "A man");
    EXPECT_TRUE(UserData::Get().commonData.menGenderSelected);
    EXPECT_TRUE(UserData::Get().commonData.havePlayedRomanceGamesBefore);
    EXPECT_THAT(*Data().selectedGenres, ElementsAre("The sea"));
    game.RunFor(12);  // reports of the start go first, one with each frame
    std::vector<std::string> answers;
    for (const boost::json::object& event : game.Events())
        if (event.at("event") == "question_answered")
            answers.emplace_back(event.at("parameters").at("answer").as_string());
    EXPECT_THAT(answers, ElementsAre("[]", "given", "given", "given", R"(["The sea"])"));
}

TEST_F(FirstRun, LimitsHowManyOptionsCanBeChosen) {
    Greet();
    // One of them: it stands, and locks the others.
    Choose("A woman");
    game.Tap(*FindWith("A man"));
    game.Tap(*FindWith("A woman"));
    EXPECT_TRUE(FindWith("A woman")->IsOn());
    EXPECT_FALSE(FindWith("A man")->IsOn());
    TapWhenThere("confirmButton");
    Answer({"Men"});
    Answer({"Yes"});
    // Three of them: a fourth has to wait until one is given back.
    for (const char* const tag : {"Rain", "Music", "Theatre", "Secrets"}) Choose(tag);
    EXPECT_FALSE(FindWith("Secrets")->IsOn());
    EXPECT_THAT(game.Texts(), Contains("3 of 3"));
    for (const char* const tag : {"Rain", "Secrets"}) Choose(tag);
    EXPECT_TRUE(FindWith("Secrets")->IsOn());
    for (const char* const tag : {"Music", "Theatre", "Secrets"}) Choose(tag);
    EXPECT_FALSE(game.Find("confirmButton"));
}

TEST_F(FirstRun, KilledInItBeginsAnewAndAfterTheChoiceAsksNothingMore) {
    Greet();
    Answer({"A woman"});
    game.KillHere();
    game.Restart();
    game.Start();
    Override(keys::HardOnboardingBook, "old_theatre");
    Override(keys::OnboardingQuestionsData, "[]");
    Listen();
    TapWhenThere("skipButton");
    LeaveOffer();
    EXPECT_TRUE(game.RunUntil([] { return *Data().passed; }));
    game.KillHere();
    game.Restart();
    game.Start();
    EXPECT_TRUE(ScenesService::IsMenuSceneActive());
    EXPECT_EQ(*Data().selectedBookId, "old_theatre");
}

// Whom a chat's advertisement brought gives a name and finds somebody to write to.
TEST_F(FirstRun, LeadsToTheChatsWhomTheyBrought) {
    game.SetRemote("ChatCampaignOnboardingData", R"({"CampaignNames": ["chat_ad"], "StartDelaySeconds": 1})");
    LocalSettings::ThisRun().creativeId = "chat_ad";
    game.Start();
    Listen();
    ASSERT_TRUE(game.RunUntil([this] { return game.Find("inputField") != nullptr; }));
    game.RunFor(0.5);
    game.Tap("inputField");
    game->engine.stage.input.TypeText("Ann");
    game.RunFor(0.3);
    Answer({});
    Answer({"A woman"});
    Answer({"Men"});
    Answer({"Yes"});
    game.RunFor(30);  // people take their time: all that the chats need has come
    Answer({"Music"});
    TapWhenThere("skipButton");
    LeaveOffer();
    EXPECT_TRUE(game.RunUntil([] { return ScenesService::IsMenuSceneActive(); }));
    EXPECT_EQ(*UserData::Get().chatsData.userChatsName, "Ann");
    EXPECT_TRUE(*Data().passed);
    EXPECT_EQ(*Data().selectedBookId, "");

    // What waits in the library comes when the player does.
    game.RunFor(1);
    const DefaultWindow* const page = WindowsManager::GetTopWindow();
    ASSERT_TRUE(dynamic_cast<const ChatSwiperWindow*>(page));
    TapWhenThere("tutorialCloseButton");
    game.RunFor(1);
    EXPECT_FALSE(WindowsManager::IsWindowOpen<SevenDaysWindow>());
    game.Tap("homeTab");
    game.RunFor(0.5);
    EXPECT_TRUE(WindowsManager::IsWindowOpen<SevenDaysWindow>());
}

TEST_F(FirstRun, TheWelcomeOfferCanBeWithoutACloseButton) {
    Greet();
    const auto hasCloseButton = [this] {
        WindowsManager::OpenWindow<OnboardingPremiumWindow>(
            {.config = {.ProductID = "premium_welcome"}, .expirationDate = GameTimeService::Now().PlusSeconds(1000)});
        game.RunFor(1);
        const bool isThere = game.Find("closeButton") != nullptr;
        game.Press(Key::Escape);
        EXPECT_TRUE(game.RunUntil([] { return !WindowsManager::IsWindowOpen<OnboardingPremiumWindow>(); }, 3));
        return isThere;
    };
    UserData::Get().commonData.menGenderSelected.Set(true);
    EXPECT_TRUE(hasCloseButton());
    Override(keys::EnableHardwallForMen, "1");
    EXPECT_FALSE(hasCloseButton());
}

// Its advertisement came before its first chapter.
TEST_F(FirstRun, FindsAnotherBookWhenThePromisedOneHasNoChapterYet) {
    WriteFile(game->folders.cloud / "conversion_data.json",
              R"({"af_status": "Non-organic", "campaign": "spring_bookid_harbour_lights"})");
    Greet();
    Override(keys::OnboardingQuestionsData, "[]");
    game.RunFor(1);
    EXPECT_TRUE(ScenesService::IsOnboardingSceneActive()) << "the librarian looks for one";
}

// The first chapter of a new player takes the longest: nothing is on the phone yet.
TEST_F(FirstRun, WhoClosesTheGameWhileTheFirstBookLoadsFindsItAgain) {
    const auto firstBook = [this] {
        game.KillHere();
        game.Restart();
        game.Start();
        game.RunFor(3);
        const GameBook* const open = GameServices::Get<BooksService>().SelectedBook();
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
    game.SetRemote("OnboardingQuestionsData", "[]");
    game.SetRemote("HardOnboardingBook", "night_train");
    Greet();
    TapWhenThere("skipButton");
    TapWhenThere("closeButton");  // of the offer after the search
    ASSERT_TRUE(game.RunUntil([] { return *Data().passed; }));
    ASSERT_FALSE(ScenesService::IsGameSceneActive());
    EXPECT_EQ(firstBook(), "Until the Border") << "chosen";

    begin(R"({"deep_link_value": "utm_source=web_funnel_quenvel&book_name=night_train&hero_name=Ann&body=b&hair=h&)"
          R"(love_interest_body=b&chapterOrder=2"})");
    game.SetRemote("WebIntegrationData",
                   R"({"heroesData": {"night_train": {"mainhero_id": "hero_main", "secondhero_id": "hero_otto"}}})");
    game->Start();
    ASSERT_TRUE(game.RunUntil([] { return WindowsManager::IsWindowOpen<WebIntegrationInfoWindow>(); }));
    EXPECT_EQ(firstBook(), "Until the Border") << "begun on the web";
}

TEST_F(FirstRun, WhomACreativeLeadsStraightToItsBookIsReportedAsItsReader) {
    game.SetRemote("EnableCreativeSpecificOnboarding", "1");
    game.SetRemote("CreativeSpecificOnboardingData",
                   R"({"StartDelaySeconds": 3, "CreativeBasedContent": {"rain_direct": {"BookId": "rainy_street"}}})");
    WriteFile(game->folders.cloud / "conversion_data.json", R"({"af_status": "Non-organic", "af_ad": "rain_direct"})");
    game.Start();
    WaitForBook();
    game.RunFor(12);  // reports of the start go first, one with each frame
    std::string source;
    for (const boost::json::object& event : game.Events())
        if (event.at("event") == "onboarding_selection_book") source = event.at("parameters").at("source").as_string();
    EXPECT_EQ(source, "creative");
}

TEST_F(FirstRun, ANameIsNoGenre) {
    game.SetRemote("OnboardingQuestionsData", R"([{"headerKey": "TXT_ASK_CHAT_NAME", "questionType": "open"}])");
    Greet();
    game.RunFor(0.6);
    TapWhenThere("inputField");
    game->engine.stage.input.TypeText("Ann");
    game.RunFor(0.3);
    Answer({});
    TapWhenThere("skipButton");
    EXPECT_THAT(*Data().selectedGenres, testing::IsEmpty());
}

TEST_F(FirstRun, WhoBecameAMemberSeesNoOfferThroughTheWardrobe) {
    game.SetRemote("EnablePremiumSubscription", "1");
    game.SetRemote("OnboardingQuestionsData", "[]");
    game.SetRemote("HardOnboardingBook", "rainy_street");
    Greet();
    for (const char* const button : {"skipButton", "buyButton", "applyButton"}) {
        TapWhenThere(button);
        game.RunFor(1);
    }
    ASSERT_TRUE(game.RunUntil([] { return WindowsManager::IsWindowOpen<VipUpsellWindow>(); }));
    game.RunFor(3);
    EXPECT_EQ(WindowsManager::GetTopWindow(), WindowsManager::GetOpenWindow<VipUpsellWindow>());
    WindowsManager::GetOpenWindow<VipUpsellWindow>()->Close();
    EXPECT_TRUE(game.RunUntil([] { return WindowsManager::IsWindowOpen<CustomizationWindowV2>(); }, 5));
}

TEST_F(FirstRun, OffersABookInThePlayersLanguageWhateverTheAnswers) {
    game.Start();
    const BooksService& library = GameServices::Get<BooksService>();
    ASSERT_TRUE(game.RunUntil([&library] { return library.IsLoaded(); }));
    Localization::SetLanguage("es");
    const std::vector<std::string> answers[] = {{"TXT_TAG_THEATRE"},
                                                {"TXT_TAG_SEA", "TXT_TAG_RAIN", "TXT_TAG_SECOND_CHANCES"},
                                                {"TXT_TAG_SEA", "TXT_TAG_LETTERS", "TXT_TAG_SECOND_CHANCES"}};
    for (const std::vector<std::string>& tags : answers) {
        const BookList offered =
            ChooseCandidates({{.question = {.headerKey = "TXT_ASK_INTERESTS"}, .keys = tags}}, library);
        ASSERT_FALSE(offered.empty());
        EXPECT_TRUE(offered.front()->IsAvailableInCurrentLanguage()) << tags.front();
    }
}

// Whoever has a new phone, and a slow line.
TEST_F(FirstRun, EndsWhenTheDataOfAKnownPlayerCome) {
    Greet();
    Data().passed.Set(true);
    Data().selectedGender.Set("A man");
    Answer({"A woman"});
    EXPECT_TRUE(game.RunUntil([] { return ScenesService::IsMenuSceneActive(); }, 5));
    EXPECT_EQ(*Data().selectedGender, "A man");
}

TEST_F(FirstRun, HangsTogetherOnALongScreen) {
    game.Start();
    ASSERT_TRUE(game.RunUntil([this] { return game.Find("skipButton") != nullptr; }));
    game->engine.screen.Resize({216, 504});
    game.RunFor(1);
    const Rect librarian = game.Find("image")->OnStage(), words = game.Find("dialog")->OnStage();
    EXPECT_GT(librarian.y + librarian.h, words.y);

    Stage& stage = game->engine.stage;
    Node& choice = Open<OnboardingStepWithSelectBook>(stage.Root(), "onboarding_step_with_select_book").Root();
    stage.LayOut();
    const Rect rising = choice.Nodes().at(0)->OnStage(), full = choice.Nodes().at(1)->OnStage();
    EXPECT_NEAR(rising.y + rising.h, full.y, 2) << "one shadow";
}

TEST_F(FirstRun, WhoWantsASurpriseCanReadIt) {
    Localization::SetLanguage("es");
    game.SetRemote("OnboardingQuestionsData", "[]");
    Greet();
    TapWhenThere("skipButton");
    LeaveOffer();
    game.RunFor(1);
    if (game.Find("readButton")) game.Tap("readButton");  // there may be a choice
    ASSERT_TRUE(game.RunUntil([] { return GameServices::Get<BooksService>().SelectedBook() != nullptr; }));
    EXPECT_TRUE(GameServices::Get<BooksService>().SelectedBook()->IsAvailableInCurrentLanguage());
}

}  // namespace
}  // namespace Quenvel
