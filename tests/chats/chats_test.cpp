#include <SDL2/SDL_filesystem.h>
#include <gmock/gmock.h>

#include "chats/chats_onboarding_service.h"
#include "chats/content/chats_content_loader.h"
#include "chats/conversation/chat_window.h"
#include "chats/menu/chat_swiper_window.h"
#include "chats/menu/chats_list_window.h"
#include "core/config/remote_config_provider.h"
#include "core/game_core.h"
#include "core/time/game_time_service.h"
#include "economy/offers/per_unit_offer_window.h"
#include "economy/rewards/pack_reward_window.h"
#include "economy/shop/composed_shop_window.h"
#include "engine/net/url.h"
#include "engine/storage/files.h"
#include "library/menu/books_menu_window.h"
#include "tests/support/test_game.h"
#include "tests/ui/windows/every_window.h"
#include "ui/windows/messages/message_windows.h"
#include "ui/windows/screen_fader.h"
#include "userdata/events.h"
#include "userdata/local_settings.h"
#include "userdata/sections/chats_data.h"
#include "userdata/sections/currency_data.h"
#include "userdata/sections/engagement_data.h"
#include "userdata/sections/onboarding_data.h"
#include "userdata/sections/premium_data.h"
#include "userdata/sections/reader_data.h"
#include "userdata/user_data.h"

namespace Quenvel {
namespace {

namespace fs = std::filesystem;

using testing::Contains;
using testing::HasSubstr;
using testing::Not;

// It would come on the way home.
void TakeTodaysPresent() { UserData::Get().sevenDayData.receivedState.Set(true); }

class ChatsTest : public testing::Test {
  protected:
    TestGame game{0.25f};

    void SetUp() override { Begin(); }
    void Begin() {
        game.Start();
        TakeTodaysPresent();
        game.RunFor(1);
        for (int i = 0; i < 5 && !Stands<BooksMenuWindow>(1); ++i) game.Press(Key::Escape);  // what pops up
        ASSERT_TRUE(Stands<BooksMenuWindow>());
        Task<bool> loading = ChatsContentLoader::Get().Load("noah");
        ASSERT_TRUE(game.RunUntil([&loading] { return loading.IsDone(); }, 5));
    }
    static ChatsData& Data() { return UserData::Get().chatsData; }
    static Followed<int>& Diamonds() { return UserData::Get().currencyData.diamondsAmount; }

    template <class T>
    bool Stands(double seconds = 10) {
        return game.RunUntil(
            [] {
                const DefaultWindow* const top = WindowsManager::GetTopWindow();
                return top && typeid(*top) == typeid(T) && top->Root().IsInteractive();
            },
            seconds);
    }
    // From back to front, without the library.
    static std::string Windows() {
        std::string names;
        for (const DefaultWindow* const window : WindowsManager::GetOpenWindows())
            if (!dynamic_cast<const BooksMenuWindow*>(window))
                names += (names.empty() ? "" : " ") + ShortTypeName(typeid(*window));
        return names;
    }

    // --- A chat ---
    void OpenChat(const std::string& id) {
        ChatsMenu::Get().OpenChat(id);
        ASSERT_TRUE(Stands<ChatWindow>());
    }
    // As if this message had been the last one.
    static void SetLast(const std::string& id, int chapter, int message, const std::string& choice = "") {
        Data().GetChatDataById(id).ChatsMessagesData = {{.Id = message, .Chapter = chapter, .ChoiceId = choice}};
        Data().chatsHistory.Save();
    }
    Node* InChat(const char* name) {
        ChatWindow* const chat = WindowsManager::GetOpenWindow<ChatWindow>();
        Node* const found = chat ? chat->Root().FindNode(name) : nullptr;
        return found && found->IsActive() ? found : nullptr;
    }
    std::vector<Node*> Answers() {
        std::vector<Node*> answers;
        if (Node* const container = InChat("choicesContainer"); container && container->IsInteractive())
            for (Node* const choice : container->Nodes())
                if (choice->IsActive() && choice->IsInteractive())
                    for (const char* const face : {"free", "paid"})
                        if (Node* const button = choice->FindNode(face); button->IsActive()) answers.push_back(button);
        return answers;
    }
    // The player's turn, a sleep, or the end.
    std::string Wait() {
        std::string what = "nothing";
        game.RunUntil([&] {
            if (!Answers().empty()) what = "answers";
            if (InChat("waitingContainer")) what = "sleep";
            if (InChat("chatEndContainer")) what = "end";
            return what != "nothing";
        });
        game.RunFor(0.4);  // all answers stand
        return what;
    }
    void Answer(std::size_t index) {
        ASSERT_LT(index, Answers().size());
        game.Tap(*Answers()[index]);
    }
    std::vector<int> Heard(const std::string& id) {
        std::vector<int> ids;
        for (const ChatMessageData& message : Data().GetChatDataById(id).ChatsMessagesData) ids.push_back(message.Id);
        return ids;
    }

    // --- Cards ---
    void Swipe(float way, bool isLost = false) {
        Input& input = game->engine.stage.input;
        constexpr Vec start{540, 700};
        input.PointerDown(start);
        for (int i = 1; i <= 5; ++i) {
            input.PointerMove(start + Vec{way * static_cast<float>(i) / 5, 0});
            game.RunFor(0.03);
        }
        if (isLost)
            input.PointerCancel();
        else
            input.PointerUp(start + Vec{way, 0});
        game.RunFor(0.6);
    }
    std::string Card() {
        Node* const holder = game.Find("cardHolder");
        if (!holder) return "none";
        const Node* top = nullptr;
        for (const Node* const card : holder->Nodes())
            if (card->IsActive()) top = card;
        return top ? top->FindNode<Text>("nameText")->GetText() : "empty";
    }
};

// --- Chatting --------------------------------------------------------------------------------------------------------

TEST_F(ChatsTest, AllChaptersArePlayedToTheirEnd) {
    LocalSettings::ThisRun().chatsForTesters.fastMode = true;
    Data().startingDiamondsGiven.Set(true);
    Diamonds().Set(1000);
    for (const ChatData& character : ChatsContentLoader::Get().Characters()) {
        if (character.ChaptersCount < 1) continue;
        OpenChat(character.Id);
        std::string turn;
        for (std::size_t turns = 0; turns < 200 && turn != "end"; ++turns) {
            turn = Wait();
            if (turn == "answers") Answer(turns % Answers().size());
            if (turn == "sleep") game.Tap("wakeButton");
        }
        EXPECT_EQ(turn, "end") << character.Id;
        EXPECT_EQ(Data().GetChatDataById(character.Id).CurrentChapter, character.ChaptersCount);
        EXPECT_FALSE(Data().GetHasNewMessage(character.Id));
        EXPECT_THAT(game.Texts(), Contains("offline"));
    }
    game.Picture("chat_end");
    EXPECT_LT(Diamonds(), 1000);
}

TEST_F(ChatsTest, GoesOnWhereItWasKilled) {
    OpenChat("noah");
    game.RunFor(0.3);  // before the second message
    const auto restart = [&] {
        game.KillHere();
        game.Restart();
        Begin();
        OpenChat("noah");
        ASSERT_EQ(Wait(), "answers");
    };
    restart();
    EXPECT_EQ(Heard("noah"), std::vector{100});
    Answer(0);
    game.RunFor(1);  // while it is typed
    ASSERT_EQ(Heard("noah"), (std::vector{100, 200, 300}));
    restart();
    EXPECT_EQ(Heard("noah"), (std::vector{100, 200, 300}));
    EXPECT_THAT(game.Texts(), Contains("Good. What time is it, please?"));
    Answer(1);  // leads past the next message
    restart();
    EXPECT_EQ(Heard("noah")[4], 600);
}

// Else its questions would come again, and cost again.
TEST_F(ChatsTest, AChatThatWentOnWithAnotherPhoneIsLeft) {
    OpenChat("noah");
    ASSERT_EQ(Wait(), "answers");
    Data().AddMessage("noah", 1, 100 + Heard("noah").back(), 0, "", "");
    GameCore::Events().Publish(PlayerDataCameInEvent());
    EXPECT_TRUE(Stands<ChatsListWindow>());
}

TEST_F(ChatsTest, WhatPaysIsWhatTheAnswerSays) {
    const struct {
        const char* what;
        bool week;
        int expensive, twoTiers, diamonds;
        const char* label;
        bool isTaken;
        int expensiveLeft, twoTiersLeft, diamondsLeft;
    } cases[] = {
        {"nothing", false, 0, 0, 9, "10", false, 0, 0, 9},
        {"diamonds", false, 0, 0, 10, "10", true, 0, 0, 0},
        {"the two-tier membership", false, 0, 2, 10, "Free", true, 0, 1, 10},
        {"the expensive one first", false, 2, 2, 10, "Free 2/3", true, 1, 2, 10},
        {"the first week", true, 2, 2, 10, "Free", true, 2, 2, 10},
    };
    Data().startingDiamondsGiven.Set(true);
    PremiumData& premium = UserData::Get().premiumData;
    for (const auto& test : cases) {
        SCOPED_TRACE(test.what);
        SetLast("noah", 1, 1400);
        premium.isSubscriber.Set(test.week);
        premium.freeChoicesStartDateDate.Set(test.week ? GameTimeService::Now() : DateTime());
        UserData::Get().readerData.isPremiumUnlimitedReader.Set(test.expensive > 0);
        premium.expensiveVipDataHub.expensiveVipBought.Set(test.expensive > 0);
        premium.expensiveVipDataHub.freeChoicesAmount.Set(test.expensive);
        premium.vip2TiersDataHub.vip2TiersActive.Set(test.twoTiers > 0);
        premium.vip2TiersDataHub.freeChoicesAmount.Set(test.twoTiers);
        Diamonds().Set(test.diamonds);
        OpenChat("noah");
        ASSERT_EQ(Wait(), "answers");
        EXPECT_THAT(Answers()[2]->FindNode<Text>("price")->GetText(), HasSubstr(test.label));
        game.Tap(*Answers()[2]);
        EXPECT_EQ(Data().GetChatDataById("noah").ChatsMessagesData.back().ChoiceId == "dare", test.isTaken);
        EXPECT_EQ(premium.expensiveVipDataHub.freeChoicesAmount, test.expensiveLeft);
        EXPECT_EQ(premium.vip2TiersDataHub.freeChoicesAmount, test.twoTiersLeft);
        EXPECT_EQ(Diamonds(), test.diamondsLeft);
        WindowsManager::CloseAllWindows();
        game.RunFor(0.5);
    }
}

TEST_F(ChatsTest, APaidWakeHoldsUntilTheNextChapterHasBegun) {
    Data().startingDiamondsGiven.Set(true);
    Diamonds().Set(20);
    SetLast("mia", 1, 3700);
    OpenChat("mia");
    ASSERT_EQ(Wait(), "sleep");
    EXPECT_THAT(game.Texts(), Contains("asleep"));
    game.Picture("chat_sleep");
    game.Tap("wakeButton");
    EXPECT_EQ(Diamonds(), 12);
    for (int i = 0; i < 2; ++i) {
        ASSERT_EQ(Wait(), "answers");
        EXPECT_THAT(game.Texts(), Contains("Who sent it?"));
        game.KillHere();
        game.Restart();
        Begin();
        OpenChat("mia");
    }
    EXPECT_EQ(Diamonds(), 12);
}

TEST_F(ChatsTest, ASleepEndsByItself) {
    SetLast("mia", 1, 3700);
    OpenChat("mia");
    ASSERT_EQ(Wait(), "sleep");
    game->engine.loop.SetNow(GameTimeService::Now().PlusSeconds(30 * 60 - 2));
    game.RunFor(0.5);
    EXPECT_EQ(Wait(), "sleep");
    game.RunFor(3);
    EXPECT_EQ(Wait(), "answers");
}

TEST_F(ChatsTest, APhotoIsForSaleOnceItIsThereAndStaysPaid) {
    Data().startingDiamondsGiven.Set(true);
    Diamonds().Set(20);
    SetLast("noah", 1, 3100);
    Http::Get().SetReachable(false);
    OpenChat("noah");
    ASSERT_EQ(Wait(), "answers");
    const auto tap = [&] {
        game.Tap(*game.Find("photoMessage")->FindNode("button"));
        game.RunFor(1);
    };
    tap();
    EXPECT_EQ(Diamonds(), 20);
    Http::Get().SetReachable(true);
    tap();
    EXPECT_EQ(Diamonds(), 20);
    tap();
    EXPECT_EQ(Diamonds(), 5);
    EXPECT_FALSE(game.Find("blurContainer"));
    game.KillHere();
    game.Restart();
    Begin();
    OpenChat("noah");
    ASSERT_EQ(Wait(), "answers");
    EXPECT_FALSE(game.Find("blurContainer"));
    EXPECT_EQ(Diamonds(), 5);
}

TEST_F(ChatsTest, ThePresentComesOnceWithTheFirstThingThatCosts) {
    Diamonds().Set(0);
    SetLast("noah", 1, 3900);
    ChatsMenu::Get().OpenChat("noah");
    ASSERT_TRUE(Stands<PackRewardWindow>());
    EXPECT_EQ(Diamonds(), 20);
    game.KillHere();
    game.Restart();
    Begin();
    OpenChat("noah");
    ASSERT_EQ(Wait(), "answers");
    EXPECT_EQ(Diamonds(), 20);
    EXPECT_EQ(Windows(), "ChatWindow");
}

TEST_F(ChatsTest, AReactionIsChosenOnceAndKept) {
    Data().startingDiamondsGiven.Set(true);
    SetLast("noah", 1, 3800);
    OpenChat("noah");
    ASSERT_EQ(Wait(), "answers");
    game.Tap("emoji");
    const ChatMessageData& message = Data().GetChatDataById("noah").ChatsMessagesData.back();
    EXPECT_GE(message.EmojiIndex, 0);
    EXPECT_FALSE(message.ActiveEmojiIndexes);
    EXPECT_FALSE(game.Find("emoji"));
    EXPECT_TRUE(game.Find("emojiImage"));
}

// --- The way through the chats ---------------------------------------------------------------------------------------

TEST_F(ChatsTest, CardsAreLikedPassedAndComeBack) {
    game.Tap("chats");
    ASSERT_TRUE(Stands<ChatSwiperWindow>());
    game.Picture("swiper_tutorial");
    game.Tap("tutorialCloseButton");
    EXPECT_EQ(Card(), "Noah Bell");
    Swipe(249);
    EXPECT_EQ(Card(), "Noah Bell");
    Swipe(400, true);  // a call
    EXPECT_EQ(Card(), "Noah Bell");
    Swipe(-250);
    EXPECT_EQ(Card(), "Mia Park");
    Swipe(250);
    ASSERT_TRUE(Stands<ChatSwiperMatchWindow>());
    game.Tap("closeButton");
    ASSERT_TRUE(Stands<ChatSwiperWindow>());
    EXPECT_FALSE(InChat("tutorial"));
    EXPECT_EQ(Card(), "Noah Bell");
    const std::vector<ChatData>& all = ChatsContentLoader::Get().Characters();
    for (const ChatData& one : all) {
        if (one.Id == "mia") continue;
        EXPECT_EQ(Card(), one.FullName);
        Swipe(one.Id == "otto" ? 300 : -300);
    }
    ASSERT_TRUE(Stands<ChatSwiperRewindWindow>());
    game.Tap("rewindButton");
    ASSERT_TRUE(Stands<ChatSwiperWindow>());
    for (const ChatData& one : all) {
        if (one.Id == "mia" || one.Id == "otto" || one.ChaptersCount == 0) continue;  // who has nothing to say yet
        EXPECT_EQ(Card(), one.FullName);
        Swipe(-300);
    }
    std::vector<std::string> liked;
    for (const ChatData& chat : *Data().usedChats)
        if (chat.Accepted) liked.push_back(chat.Id);
    EXPECT_THAT(liked, testing::ElementsAre("mia", "otto"));
    game.Tap("onGoToLibraryButton");
    game.RunFor(1);
    EXPECT_EQ(Windows(), "");
}

TEST_F(ChatsTest, AMatchLeadsIntoTheChatAndFromThereToTheList) {
    game.Tap("chats");
    ASSERT_TRUE(Stands<ChatSwiperWindow>());
    game.Tap("tutorialCloseButton");
    Swipe(300);
    game.Tap("startChatButton");
    ASSERT_TRUE(Stands<ChatWindow>());
    EXPECT_EQ(Windows(), "ChatWindow");
    game.Tap("arrowBack");
    ASSERT_TRUE(Stands<ChatsListWindow>());
    EXPECT_THAT(game.Texts(), Contains("Awake, dear?"));
    EXPECT_EQ(Windows(), "ChatsListWindow");
}

TEST_F(ChatsTest, TabsLeadToOnePageAtATime) {
    ChatsMenu& menu = ChatsMenu::Get();
    const auto select = [&menu](ChatTabBarType tab) { return [&menu, tab] { menu.Select(tab); }; };
    const struct {
        std::vector<std::function<void()>> acts;
        const char* windows;
    } steps[] = {
        {{select(ChatTabBarType::Explore), select(ChatTabBarType::Explore)}, "ChatSwiperWindow"},
        {{[&] { game.Tap("tutorialCloseButton"); }, select(ChatTabBarType::Explore), select(ChatTabBarType::Chats)},
         "ChatsListWindow"},
        {{[&] { game.Tap("diamondsBadge"); }}, "ChatsListWindow ComposedShopWindow"},
        {{[&] { game.Press(Key::Escape); }}, "ChatsListWindow"},
        {{[&] { game.Tap("shopTab"); }}, "ChatsListWindow ComposedShopWindow"},
        {{[&] { game.Tap("exploreTab"); }}, "ChatSwiperWindow"},
        {{[&] { menu.OpenChat("noah"); }}, "ChatWindow"},
        {{[&] { game.Tap("diamondsBadge"); }}, "ChatWindow ComposedShopWindow"},
        {{[&] { game.Press(Key::Escape); }}, "ChatWindow"},
        {{[&] { game.Press(Key::Escape); }}, "ChatsListWindow"},
        {{[&] { game.Press(Key::Escape); }}, ""},
    };
    for (const auto& step : steps) {
        for (const auto& act : step.acts) act();
        game.RunFor(1);
        EXPECT_EQ(Windows(), step.windows) << &step - steps;
        EXPECT_FALSE(LoadingOverlay::IsShown());
    }
}

TEST_F(ChatsTest, TheListShowsWhoWrote) {
    Data().userChatsName.Set("Ann");
    for (const char* const id : {"noah", "mia", "leo", "otto", "adam", "ida"})
        Data().AddUsedChat(*std::ranges::find(ChatsContentLoader::Get().Characters(), id, &ChatData::Id), true);
    SetLast("leo", 2, 4300);
    Data().GetChatDataById("adam").HasNewMessage = true;
    SetLast("adam", 1, 100);
    game.RunFor(0.2);
    ChatsMenu::Get().Select(ChatTabBarType::Chats);
    ASSERT_TRUE(Stands<ChatsListWindow>());
    game.Picture("chats_list");
    std::string lines;
    for (Node* const line : game.Find("chatsContainer")->Nodes())
        if (line->IsActive())
            lines += fmt::format("{}{}{} ", line->FindNode<Text>("nameText")->GetText(),
                                 line->FindNode("onlineIcon")->IsActive() ? "+" : "",
                                 line->FindNode("newMessageIcon")->IsActive() ? "!" : "");
    EXPECT_EQ(lines, "Noah+! Mia+! Leo Adam+! ");
    EXPECT_THAT(game.Texts(), Contains("Awake, Ann?"));
    game.Tap("chatWithHeroPreview");
    ASSERT_TRUE(Stands<ChatWindow>());
}

TEST_F(ChatsTest, TheListPromisesNobodyWhenAllWereLiked) {
    for (const ChatData& character : ChatsContentLoader::Get().Characters()) Data().AddUsedChat(character, true);
    ChatsMenu::Get().Select(ChatTabBarType::Chats);
    ASSERT_TRUE(Stands<ChatsListWindow>());
    EXPECT_THAT(game.Texts(), Not(Contains("More people are waiting under Explore.")));
}

TEST_F(ChatsTest, TheLastFreeAnswerHasNoPriceWhileItLeaves) {
    PremiumData& premium = UserData::Get().premiumData;
    UserData::Get().readerData.isPremiumUnlimitedReader.Set(true);
    premium.expensiveVipDataHub.expensiveVipBought.Set(true);
    premium.expensiveVipDataHub.freeChoicesAmount.Set(1);
    SetLast("noah", 1, 1400);
    Data().startingDiamondsGiven.Set(true);
    OpenChat("noah");
    ASSERT_EQ(Wait(), "answers");
    Node* const stub = game.Find("stub");
    ASSERT_TRUE(stub);
    const Text& label = *stub->FindNode<Text>("price");
    ASSERT_EQ(label.GetText(), "Free 1/3");
    game.Tap(*stub);
    EXPECT_EQ(premium.expensiveVipDataHub.freeChoicesAmount, 0);
    EXPECT_EQ(label.GetText(), "Free 1/3");
}

TEST_F(ChatsTest, AnOfferNamesWhatThePlayerWanted) {
    Diamonds().Set(0);
    SetLast("mia", 1, 3700);
    OpenChat("mia");
    ASSERT_EQ(Wait(), "sleep");
    game.Tap("wakeButton");
    game.RunFor(1);
    ASSERT_TRUE(WindowsManager::IsWindowOpen<PerUnitOfferWindow>());
    EXPECT_THAT(game.Texts(), Contains("Wake up now"));
    EXPECT_THAT(game.Texts(), Not(Contains("An answer of your own")));
}

// The clock goes on between the question whether she sleeps and the countdown.
TEST_F(ChatsTest, ASleepEndsAlsoWhenItWasOpenedInItsLastSecond) {
    SetLast("mia", 1, 3700);
    OpenChat("mia");
    ASSERT_EQ(Wait(), "sleep");
    game->engine.loop.SetNow(GameTimeService::Now());
    game.Find("bottomPanel")->Find<ChatBottomPanel>()->Sleep(GameTimeService::Now().PlusSeconds(0.99), 8);
    game.RunFor(3);
    EXPECT_FALSE(InChat("waitingContainer"));
}

TEST_F(ChatsTest, AChatThatCannotBeHadSaysSo) {
    Data().AddUsedChat({.Id = "nobody", .Name = "Nobody", .Description = "A stranger", .ChaptersCount = 1}, true);
    ChatsMenu::Get().Select(ChatTabBarType::Chats);
    ASSERT_TRUE(Stands<ChatsListWindow>());
    EXPECT_THAT(game.Texts(), Contains("A stranger"));
    game.Tap("chatWithHeroPreview");
    ASSERT_TRUE(Stands<ErrorMessageWindow>());
    EXPECT_FALSE(LoadingOverlay::IsShown());
    game.Tap("okayButton");
    game.RunFor(0.5);
    EXPECT_EQ(Windows(), "ChatsListWindow");
    ChatsMenu::Get().OpenChat("");
    EXPECT_TRUE(Stands<ErrorMessageWindow>());
}

// --- Who begins with the chats ---------------------------------------------------------------------------------------

TEST_F(ChatsTest, SomeAdvertisementsLeadToTheChats) {
    RemoteConfigProvider& configuration = Game::The<RemoteConfigProvider>();
    const char* const campaign = R"({"CampaignNames": ["cr_chats"], "StartDelaySeconds": 3})";
    const struct {
        const char *isOn, *campaign, *creative;
        bool isMeant;
    } cases[] = {{"1", campaign, "cr_chats", true},
                 {"1", campaign, "CR_chats", false},
                 {"0", campaign, "cr_chats", false},
                 {"1", "{}", "cr_chats", false},
                 {"1", campaign, "", false}};
    for (const auto& [isOn, data, creative, isMeant] : cases) {
        configuration.Override(keys::EnableChats, isOn);
        configuration.Override(keys::ChatCampaignOnboardingData, data);
        LocalSettings::ThisRun().creativeId = creative;
        EXPECT_EQ(ChatsOnboardingService::FeatureEnabled(), isMeant) << isOn << data << creative;
    }
    configuration.Override(keys::ChatCampaignOnboardingData, campaign);
    LocalSettings::ThisRun().creativeId.clear();
    LocalSettings::ThisRun().attributionAnswered = false;
    UserData::Get().onboardingData.shown.Set(false);
    for (const bool isInTime : {true, false}) {
        Task<> waiting = ChatsOnboardingService::Initialize();
        game.RunFor(2);
        EXPECT_FALSE(waiting.IsDone());
        LocalSettings::ThisRun().creativeId = isInTime ? "cr_chats" : "";
        game.RunFor(1.1);
        EXPECT_TRUE(waiting.IsDone());
        EXPECT_EQ(UserData::Get().onboardingData.disableChatOnboarding, !isInTime);
        LocalSettings::ThisRun().creativeId.clear();
    }
}

// --- Looks -----------------------------------------------------------------------------------------------------------

template <class T>
EveryWindow Row(typename T::ParametersType parameters) {
    return {ShortTypeName(typeid(T)), [parameters] {
                TakeTodaysPresent();
                WindowsManager::OpenWindow<T>(parameters);
            }};
}
const EveryWindow windows[] = {
    {"ChatWindow", [] { ChatsMenu::Get().OpenChat("noah"); }},
    Row<ChatsListWindow>({{{"noah", "Noah", "Awake, Ann?", true, true}, {"mia", "Mia", "Hello", false, false}}}),
    Row<ChatSwiperMatchWindow>({.Id = "noah", .Name = "Noah", .FullName = "Noah Bell", .ChaptersCount = 2}),
    {"ChatSwiperWindow",
     [] {
         TakeTodaysPresent();
         LocalSettings::ThisRun().chatsSwiperTutorialShown = true;
         ChatsMenu::Get().ShowCardsAgain();
     }},
    {"ChatSwiperRewindWindow",
     [] {
         TakeTodaysPresent();
         ChatsMenu::Get().ShowRewind();
     }},
};

// --- What is missing -------------------------------------------------------------------------------------------------

// Chats from a folder in which something can be missing.
class ChatsServerTest : public ChatsTest {
  protected:
    void SetUp() override {
        char* const program = SDL_GetBasePath();
        fs::copy(fs::path(program) / "content_server", served, fs::copy_options::recursive);
        SDL_free(program);
        WriteFile(game->folders.config / "storage.json", fmt::format(R"({{"contentServer": "{}"}})", FileUrl(served)));
        Begin();
    }
    const fs::path served = game.folder / "served";
    const fs::path chats = served / "QuenvelChatsAssets";
};

TEST_F(ChatsServerTest, ALaterChapterThatIsBrokenLeavesTheOthers) {
    WriteFile(chats / "mia/mia_3.json", "{");
    SetLast("mia", 1, 100);
    OpenChat("mia");
    EXPECT_EQ(Wait(), "answers");
}

TEST_F(ChatsServerTest, AChapterThatCouldNotBeHadAtFirstComesWithTheNextVisit) {
    fs::rename(chats / "mia/mia_2.json", served / "kept");
    SetLast("mia", 1, 3700);
    OpenChat("mia");
    EXPECT_EQ(Wait(), "end");
    fs::rename(served / "kept", chats / "mia/mia_2.json");
    ChatsMenu::Get().Select(ChatTabBarType::Home);
    game.RunFor(1);
    OpenChat("mia");
    EXPECT_EQ(Wait(), "sleep");
}

TEST_F(ChatsServerTest, APhotoThatWasMissingComesWhileTheChatIsOpen) {
    fs::rename(chats / "leo/leo_cat.png", served / "kept");
    SetLast("leo", 1, 600);
    OpenChat("leo");
    Node* message = nullptr;
    ASSERT_TRUE(game.RunUntil([&] { return (message = game.Find("photoMessage")) != nullptr; }, 10));
    game.RunFor(1);
    fs::rename(served / "kept", chats / "leo/leo_cat.png");
    game.RunFor(60);
    EXPECT_TRUE(message->FindNode<Pic>("photo")->Shown());
}

}  // namespace
}  // namespace Quenvel
