#include <SDL2/SDL_filesystem.h>
#include <gmock/gmock.h>

#include "chats/chats_onboarding_service.h"
#include "chats/content/chats_content_loader.h"
#include "chats/conversation/chat_window.h"
#include "chats/menu/chat_swiper_window.h"
#include "chats/menu/chats_list_window.h"
#include "core/config/remote_config_provider.h"
#include "core/events/events_manager.h"
#include "core/scenes/scenes_service.h"
#include "core/time/game_time_service.h"
#include "economy/memberships/vip_daily_windows.h"
#include "economy/offers/per_unit_offer_window.h"
#include "economy/rewards/pack_reward_window.h"
#include "economy/shop/composed_shop_window.h"
#include "engine/net/url.h"
#include "engine/storage/files.h"
#include "library/menu/books_menu_window.h"
#include "tests/helpers/test_game.h"
#include "tests/ui/windows/every_window.h"
#include "ui/windows/loading_overlay.h"
#include "ui/windows/messages/message_windows.h"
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

// Otherwise it would pop up on the way back to the library.
void ClaimTodaysReward() { UserData::Get().sevenDayData.receivedState.Set(true); }

class ChatsTest : public testing::Test {
  protected:
    TestGame game{0.25f};

    void SetUp() override { StartInLibrary(); }
    void StartInLibrary() {
        game.Start();
        ClaimTodaysReward();
        game.RunFor(1);
        for (int i = 0; i < 5 && !WaitForWindow<BooksMenuWindow>(1); ++i) game.Press(Key::Escape);  // closes pop-ups
        ASSERT_TRUE(WaitForWindow<BooksMenuWindow>());
        Task<bool> loading = ChatsContentLoader::Get().Load("noah");
        ASSERT_TRUE(game.RunUntil([&loading] { return loading.IsDone(); }, 5));
    }
    static ChatsData& Data() { return UserData::Get().chatsData; }
    static Followed<int>& Diamonds() { return UserData::Get().currencyData.diamondsAmount; }

    template <class T>
    bool WaitForWindow(double seconds = 10) {
        return game.RunUntil(
            [] {
                const DefaultWindow* const top = WindowsManager::GetTopWindow();
                return top && typeid(*top) == typeid(T) && top->Root().IsInteractive();
            },
            seconds);
    }
    // The open windows from back to front, without the library.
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
        ASSERT_TRUE(WaitForWindow<ChatWindow>());
    }
    // Makes this message the last one of the history.
    static void SetLastMessage(const std::string& id, int chapter, int message, const std::string& choice = "") {
        Data().GetChatDataById(id).ChatsMessagesData = {{.Id = message, .Chapter = chapter, .ChoiceId = choice}};
        Data().chatsHistory.Save();
    }
    Node* FindInChat(const char* name) {
        ChatWindow* const chat = WindowsManager::GetOpenWindow<ChatWindow>();
        Node* const found = chat ? chat->Root().FindNode(name) : nullptr;
        return found && found->IsActive() ? found : nullptr;
    }
    std::vector<Node*> Answers() {
        std::vector<Node*> answers;
        if (Node* const container = FindInChat("choicesContainer"); container && container->IsInteractive())
            for (Node* const choice : container->Nodes())
                if (choice->IsActive() && choice->IsInteractive())
                    for (const char* const face : {"free", "paid"})
                        if (Node* const button = choice->FindNode(face); button->IsActive()) answers.push_back(button);
        return answers;
    }
    // Waits for the player's turn, a sleep or the end, and returns which one came.
    std::string WaitForTurn() {
        std::string what = "nothing";
        game.RunUntil([&] {
            if (!Answers().empty()) what = "answers";
            if (FindInChat("waitingContainer")) what = "sleep";
            if (FindInChat("chatEndContainer")) what = "end";
            return what != "nothing";
        });
        game.RunFor(0.4);  // until all answers have appeared
        return what;
    }
    void Answer(std::size_t index) {
        ASSERT_LT(index, Answers().size());
        game.Tap(*Answers()[index]);
    }
    std::vector<int> MessageIds(const std::string& id) {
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
    std::string TopCardName() {
        Node* const holder = game.Find("cardHolder");
        if (!holder) return "none";
        const Node* top = nullptr;
        for (const Node* const card : holder->Nodes())
            if (card->IsActive()) top = card;
        return top ? top->FindNode<Text>("nameText")->GetText() : "empty";
    }
};

// --- Chatting --------------------------------------------------------------------------------------------------------

TEST_F(ChatsTest, AllChaptersCanBePlayedToTheEnd) {
    LocalSettings::ThisRun().chatsForTesters.fastMode = true;
    Data().startingDiamondsGiven.Set(true);
    Diamonds().Set(1000);
    for (const ChatData& character : ChatsContentLoader::Get().Characters()) {
        if (character.ChaptersCount < 1) continue;
        OpenChat(character.Id);
        std::string turn;
        for (std::size_t turns = 0; turns < 200 && turn != "end"; ++turns) {
            turn = WaitForTurn();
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

TEST_F(ChatsTest, ChatContinuesAfterTheGameWasKilled) {
    OpenChat("noah");
    game.RunFor(0.3);  // before the second message
    const auto restart = [&] {
        game.SimulateKill();
        game.Restart();
        StartInLibrary();
        OpenChat("noah");
        ASSERT_EQ(WaitForTurn(), "answers");
    };
    restart();
    EXPECT_EQ(MessageIds("noah"), std::vector{100});
    Answer(0);
    game.RunFor(1);  // while it is typed
    ASSERT_EQ(MessageIds("noah"), (std::vector{100, 200, 300}));
    restart();
    EXPECT_EQ(MessageIds("noah"), (std::vector{100, 200, 300}));
    EXPECT_THAT(game.Texts(), Contains("Good. What time is it, please?"));
    Answer(1);  // leads past the next message
    restart();
    EXPECT_EQ(MessageIds("noah")[4], 600);
}

TEST_F(ChatsTest, OpenChatContinuesWhereAnotherDeviceHasStopped) {
    const auto merge = [this](std::vector<ChatMessageData> messages) {
        Data().GetChatDataById("noah").ChatsMessagesData = std::move(messages);
        Data().LoadChanges(boost::json::object(), boost::json::object());
        game.RunFor(0.1);
    };
    Data().startingDiamondsGiven.Set(true);
    SetLastMessage("noah", 1, 3000);
    OpenChat("noah");
    ASSERT_EQ(WaitForTurn(), "answers");
    ASSERT_EQ(MessageIds("noah"), (std::vector{3000, 3100, 3200, 3300}));
    ASSERT_TRUE(game.Find("blurContainer"));

    // A paid answer from one device, a free one from the other, and a photo that was bought there.
    merge({{.Id = 1500, .Chapter = 1, .ChoiceId = "dare", .Price = 10},
           {.Id = 1900, .Chapter = 1},
           {.Id = 1500, .Chapter = 1, .ChoiceId = "kettle"},
           {.Id = 3200, .Chapter = 1, .Price = 15, .ResourceId = "noah_tower", .Unblured = true}});
    EXPECT_FALSE(game.Find("blurContainer"));
    for (const char* const answer :
         {"Then ask me what you’d never dare ask.", "Then I’ll go first. I talk to my kettle."})
        EXPECT_THAT(game.Texts(), Contains(answer));
    ASSERT_EQ(WaitForTurn(), "answers");
    EXPECT_EQ(MessageIds("noah"), (std::vector{1500, 1900, 1500, 3200, 3300}));

    Answer(2);
    game.RunFor(1);  // while the next message is typed
    merge({{.Id = 3300, .Chapter = 1}});
    EXPECT_EQ(WaitForTurn(), "answers");
    EXPECT_EQ(MessageIds("noah"), std::vector{3300});
}

TEST_F(ChatsTest, PaymentMatchesTheLabelOfTheAnswer) {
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
        {"the expensive one", false, 2, 0, 10, "Free 2/3", true, 1, 0, 10},
        {"the two-tier one first", false, 2, 2, 10, "Free", true, 2, 1, 10},
        {"the first week", true, 2, 2, 10, "Free", true, 2, 2, 10},
    };
    Data().startingDiamondsGiven.Set(true);
    PremiumData& premium = UserData::Get().premiumData;
    premium.expensiveVipDataHub.freeChoicesAmountLastRefreshDate.Set(GameTimeService::Now());
    for (const auto& test : cases) {
        SCOPED_TRACE(test.what);
        SetLastMessage("noah", 1, 1400);
        premium.isSubscriber.Set(test.week);
        premium.freeChoicesStartDateDate.Set(test.week ? GameTimeService::Now() : DateTime());
        UserData::Get().readerData.isPremiumUnlimitedReader.Set(test.expensive + test.twoTiers > 0);
        premium.expensiveVipDataHub.expensiveVipBought.Set(test.expensive > 0);
        premium.expensiveVipDataHub.freeChoicesAmount.Set(test.expensive);
        premium.vip2TiersDataHub.vip2TiersActive.Set(test.twoTiers > 0);
        premium.vip2TiersDataHub.freeChoicesAmount.Set(test.twoTiers);
        Diamonds().Set(test.diamonds);
        OpenChat("noah");
        ASSERT_EQ(WaitForTurn(), "answers");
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

TEST_F(ChatsTest, SeasonTicketBoughtOnAnotherDevicePaysForAnOpenAnswer) {
    Data().startingDiamondsGiven.Set(true);
    SetLastMessage("noah", 1, 1400);
    OpenChat("noah");
    ASSERT_EQ(WaitForTurn(), "answers");
    const Text& label = *Answers()[2]->FindNode<Text>("price");
    ASSERT_EQ(label.GetText(), "10");
    UserData::Get().readerData.isPremiumUnlimitedReader.Set(true);
    ExpensiveVipDataHub& pass = UserData::Get().premiumData.expensiveVipDataHub;
    pass.expensiveVipBought.Set(true);
    pass.freeChoicesAmount.Set(2);
    pass.freeChoicesAmountLastRefreshDate.Set(GameTimeService::Now());
    EventsManager::Get().Publish(PlayerDataMergedEvent());
    EXPECT_EQ(label.GetText(), "Free 2/3");
    game->engine.loop.SetNow(GameTimeService::Now().PlusDays(1));
    ASSERT_TRUE(WaitForWindow<ExpensiveVipDailyRewardWindow>());
    game.Tap("closeButton");
    game.RunFor(1);
    EXPECT_EQ(label.GetText(), "Free 3/3");
}

TEST_F(ChatsTest, FreeChoicesOfANewDayPayForTheNextAnswer) {
    Data().startingDiamondsGiven.Set(true);
    SetLastMessage("noah", 1, 1400);
    UserData::Get().readerData.isPremiumUnlimitedReader.Set(true);
    ExpensiveVipDataHub& choices = UserData::Get().premiumData.expensiveVipDataHub;
    choices.expensiveVipBought.Set(true);
    choices.freeChoicesAmountLastRefreshDate.Set(GameTimeService::Now().PlusDays(-1));  // all used up yesterday
    ChatsMenu::Get().OpenChat("noah");
    ASSERT_TRUE(WaitForWindow<ExpensiveVipDailyRewardWindow>());
    game.Tap("closeButton");
    ASSERT_EQ(WaitForTurn(), "answers");
    EXPECT_EQ(Answers()[2]->FindNode<Text>("price")->GetText(), "Free 3/3");
}

TEST_F(ChatsTest, PaidWakeUpIsKeptAfterRestart) {
    Data().startingDiamondsGiven.Set(true);
    Diamonds().Set(20);
    SetLastMessage("mia", 1, 3700);
    OpenChat("mia");
    ASSERT_EQ(WaitForTurn(), "sleep");
    EXPECT_THAT(game.Texts(), Contains("asleep"));
    game.Picture("chat_sleep");
    game.Tap("wakeButton");
    EXPECT_EQ(Diamonds(), 12);
    for (int i = 0; i < 2; ++i) {
        ASSERT_EQ(WaitForTurn(), "answers");
        EXPECT_THAT(game.Texts(), Contains("Who sent it?"));
        game.SimulateKill();
        game.Restart();
        StartInLibrary();
        OpenChat("mia");
    }
    EXPECT_EQ(Diamonds(), 12);
}

TEST_F(ChatsTest, SleepEndsWhenItsTimeIsUp) {
    SetLastMessage("mia", 1, 3700);
    OpenChat("mia");
    ASSERT_EQ(WaitForTurn(), "sleep");
    game->engine.loop.SetNow(GameTimeService::Now().PlusSeconds(30 * 60 - 2));
    game.RunFor(0.5);
    EXPECT_EQ(WaitForTurn(), "sleep");
    game.RunFor(3);
    EXPECT_EQ(WaitForTurn(), "answers");
}

TEST_F(ChatsTest, PhotoCanBeBoughtOnceLoadedAndStaysUnlocked) {
    Data().startingDiamondsGiven.Set(true);
    Diamonds().Set(20);
    SetLastMessage("noah", 1, 3100);
    Http::Get().SetReachable(false);
    OpenChat("noah");
    ASSERT_EQ(WaitForTurn(), "answers");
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
    game.SimulateKill();
    game.Restart();
    StartInLibrary();
    OpenChat("noah");
    ASSERT_EQ(WaitForTurn(), "answers");
    EXPECT_FALSE(game.Find("blurContainer"));
    EXPECT_EQ(Diamonds(), 5);
}

TEST_F(ChatsTest, AnswersDoNotCoverABoughtPhoto) {
    Data().startingDiamondsGiven.Set(true);
    Diamonds().Set(20);
    SetLastMessage("leo", 1, 2900);
    OpenChat("leo");
    ASSERT_EQ(WaitForTurn(), "answers");
    const Node& photo = *game.Find("photoMessage");
    game.Tap(*photo.FindNode("button"));
    game.RunFor(1);
    game.Picture("chat_photo");
    EXPECT_LE(photo.OnStage().y + photo.OnStage().h, game.Find("bottomPanel")->OnStage().y);
}

TEST_F(ChatsTest, StartingDiamondsAreGivenOnceWithTheFirstPrice) {
    Diamonds().Set(0);
    SetLastMessage("noah", 1, 3900);
    ChatsMenu::Get().OpenChat("noah");
    ASSERT_TRUE(WaitForWindow<PackRewardWindow>());
    EXPECT_EQ(Diamonds(), 20);
    game.SimulateKill();
    game.Restart();
    StartInLibrary();
    OpenChat("noah");
    ASSERT_EQ(WaitForTurn(), "answers");
    EXPECT_EQ(Diamonds(), 20);
    EXPECT_EQ(Windows(), "ChatWindow");
}

TEST_F(ChatsTest, ReactionIsChosenOnceAndSaved) {
    Data().startingDiamondsGiven.Set(true);
    SetLastMessage("noah", 1, 3800);
    OpenChat("noah");
    ASSERT_EQ(WaitForTurn(), "answers");
    game.Tap("emoji");
    const ChatMessageData& message = Data().GetChatDataById("noah").ChatsMessagesData.back();
    EXPECT_GE(message.EmojiIndex, 0);
    EXPECT_FALSE(message.ActiveEmojiIndexes);
    EXPECT_FALSE(game.Find("emoji"));
    EXPECT_TRUE(game.Find("emojiImage"));
}

// --- Navigation ------------------------------------------------------------------------------------------------------

TEST_F(ChatsTest, PassedCharactersComeBackAfterTheLastCard) {
    game.Tap("chats");
    ASSERT_TRUE(WaitForWindow<ChatSwiperWindow>());
    game.Picture("swiper_tutorial");
    game.Press(Key::Escape);  // closes only the tutorial
    const std::vector<ChatData>& all = ChatsContentLoader::Get().Characters();
    const ChatData &first = all[0], &second = all[1];
    EXPECT_EQ(TopCardName(), first.FullName);
    Swipe(249);
    EXPECT_EQ(TopCardName(), first.FullName);
    Swipe(400, true);  // interrupted, for example by a phone call
    EXPECT_EQ(TopCardName(), first.FullName);
    Swipe(-250);
    EXPECT_EQ(TopCardName(), second.FullName);
    Swipe(250);
    ASSERT_TRUE(WaitForWindow<ChatSwiperMatchWindow>());
    game.Tap("closeButton");
    ASSERT_TRUE(WaitForWindow<ChatSwiperWindow>());
    EXPECT_FALSE(FindInChat("tutorial"));
    EXPECT_EQ(TopCardName(), first.FullName);
    for (const ChatData& one : all) {
        if (one.Id == second.Id) continue;
        EXPECT_EQ(TopCardName(), one.FullName);
        Swipe(one.Id == "otto" ? 300 : -300);
    }
    ASSERT_TRUE(WaitForWindow<ChatSwiperRewindWindow>());
    game.Tap("rewindButton");
    ASSERT_TRUE(WaitForWindow<ChatSwiperWindow>());
    for (const ChatData& one : all) {
        if (one.Id == second.Id || one.Id == "otto" || one.ChaptersCount == 0) continue;  // liked, or without chapters
        EXPECT_EQ(TopCardName(), one.FullName);
        Swipe(-300);
    }
    std::vector<std::string> liked;
    for (const ChatData& chat : *Data().usedChats)
        if (chat.Accepted) liked.push_back(chat.Id);
    EXPECT_THAT(liked, testing::ElementsAre(second.Id, "otto"));
    game.Tap("onGoToLibraryButton");
    game.RunFor(1);
    EXPECT_EQ(Windows(), "");
}

TEST_F(ChatsTest, CardsAndTheirEndAreReportedWithTheirOwnScreens) {
    LocalSettings::ThisRun().chatsSwiperTutorialShown = true;
    game.Tap("chats");
    ASSERT_TRUE(WaitForWindow<ChatSwiperWindow>());
    const std::size_t count = ChatsContentLoader::Get().Characters().size();
    for (std::size_t i = 0; i < count; ++i) Swipe(-300);
    ASSERT_TRUE(WaitForWindow<ChatSwiperRewindWindow>());
    game.Tap("rewindButton");
    ASSERT_TRUE(WaitForWindow<ChatSwiperWindow>());
    game.RunFor(10);
    std::vector<std::string> screens(count, "SwiperCard");
    screens.insert(screens.end(), {"ChatEndOfCardsScreen", "SwiperCard"});
    EXPECT_EQ(game.EventValues("message_shown", "screen2"), screens);
}

TEST_F(ChatsTest, MatchOpensTheChatAndBackOpensTheList) {
    game.Tap("chats");
    ASSERT_TRUE(WaitForWindow<ChatSwiperWindow>());
    game.Tap("tutorialCloseButton");
    Swipe(300);
    game.Tap("startChatButton");
    ASSERT_TRUE(WaitForWindow<ChatWindow>());
    EXPECT_EQ(Windows(), "ChatWindow");
    game.Tap("arrowBack");
    ASSERT_TRUE(WaitForWindow<ChatsListWindow>());
    EXPECT_THAT(game.Texts(), Contains("Awake, dear?"));
    EXPECT_EQ(Windows(), "ChatsListWindow");
}

TEST_F(ChatsTest, OnlyOnePageIsOpenAtATime) {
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
        {{[&] { game.Tap("closeButton"); }}, "ChatWindow"},
        {{[&] { game.Press(Key::Escape); }}, "ChatsListWindow"},
        {{[&] { game.Press(Key::Escape); }}, ""},
    };
    for (const auto& step : steps) {
        for (const auto& act : step.acts) act();
        game.RunFor(1);
        EXPECT_EQ(Windows(), step.windows) << "step " << &step - steps;
        EXPECT_FALSE(LoadingOverlay::IsShown());
    }
}

TEST_F(ChatsTest, ListShowsOnlineStatusAndNewMessages) {
    Data().userChatsName.Set("Ann");
    for (const char* const id : {"noah", "mia", "leo", "otto", "adam", "ida"})
        Data().AddUsedChat(*std::ranges::find(ChatsContentLoader::Get().Characters(), id, &ChatData::Id), true);
    SetLastMessage("leo", 2, 4300);
    Data().GetChatDataById("adam").HasNewMessage = true;
    SetLastMessage("adam", 1, 100);
    game.RunFor(0.2);
    ChatsMenu::Get().Select(ChatTabBarType::Chats);
    ASSERT_TRUE(WaitForWindow<ChatsListWindow>());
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
    ASSERT_TRUE(WaitForWindow<ChatWindow>());
}

TEST_F(ChatsTest, ListDoesNotPromiseMorePeopleWhenAllWereLiked) {
    for (const ChatData& character : ChatsContentLoader::Get().Characters()) Data().AddUsedChat(character, true);
    ChatsMenu::Get().Select(ChatTabBarType::Chats);
    ASSERT_TRUE(WaitForWindow<ChatsListWindow>());
    EXPECT_THAT(game.Texts(), Not(Contains("Somebody’s waiting under Explore.")));
}

TEST_F(ChatsTest, LastFreeAnswerKeepsItsLabelWhileItDisappears) {
    PremiumData& premium = UserData::Get().premiumData;
    UserData::Get().readerData.isPremiumUnlimitedReader.Set(true);
    premium.expensiveVipDataHub.expensiveVipBought.Set(true);
    premium.expensiveVipDataHub.freeChoicesAmount.Set(1);
    premium.expensiveVipDataHub.freeChoicesAmountLastRefreshDate.Set(GameTimeService::Now());
    SetLastMessage("noah", 1, 1400);
    Data().startingDiamondsGiven.Set(true);
    OpenChat("noah");
    ASSERT_EQ(WaitForTurn(), "answers");
    Node* const stub = game.Find("stub");
    ASSERT_TRUE(stub);
    const Text& label = *stub->FindNode<Text>("price");
    ASSERT_EQ(label.GetText(), "Free 1/3");
    game.Tap(*stub);
    EXPECT_EQ(premium.expensiveVipDataHub.freeChoicesAmount, 0);
    EXPECT_EQ(label.GetText(), "Free 1/3");
}

TEST_F(ChatsTest, DiamondOfferNamesWhatThePlayerTapped) {
    Diamonds().Set(0);
    SetLastMessage("mia", 1, 3700);
    OpenChat("mia");
    ASSERT_EQ(WaitForTurn(), "sleep");
    game.Tap("wakeButton");
    game.RunFor(1);
    ASSERT_TRUE(WindowsManager::IsWindowOpen<PerUnitOfferWindow>());
    EXPECT_THAT(game.Texts(), Contains("Wake-up call"));
    EXPECT_THAT(game.Texts(), Not(Contains("A choice of your own")));
}

// Time passes between the check whether she sleeps and the start of the countdown, so less than a second may be left.
TEST_F(ChatsTest, SleepOpenedInItsLastSecondEnds) {
    SetLastMessage("mia", 1, 3700);
    OpenChat("mia");
    ASSERT_EQ(WaitForTurn(), "sleep");
    game->engine.loop.SetNow(GameTimeService::Now());
    game.Find("bottomPanel")->Find<ChatBottomPanel>()->Sleep(GameTimeService::Now().PlusSeconds(0.99), 8);
    game.RunFor(3);
    EXPECT_FALSE(FindInChat("waitingContainer"));
}

TEST_F(ChatsTest, ChatWithoutScriptsShowsAnError) {
    Data().AddUsedChat({.Id = "nobody", .Name = "Nobody", .ChaptersCount = 1}, true);
    ChatsMenu::Get().Select(ChatTabBarType::Chats);
    ASSERT_TRUE(WaitForWindow<ChatsListWindow>());
    EXPECT_FALSE(game.Find("chatWithHeroPreview"));
    ChatsMenu::Get().OpenChat("nobody");
    ASSERT_TRUE(WaitForWindow<ErrorMessageWindow>());
    EXPECT_FALSE(LoadingOverlay::IsShown());
    game.Tap("okayButton");
    game.RunFor(0.5);
    EXPECT_EQ(Windows(), "ChatsListWindow");
    ChatsMenu::Get().OpenChat("");
    EXPECT_TRUE(WaitForWindow<ErrorMessageWindow>());
}

TEST_F(ChatsTest, PicturesAreOnlyLoadedAheadInTheLibrary) {
    const fs::path card = game.folder / "device/files/Chats/noah/noah_card_organic.png";
    ScenesService::Get().LoadOnboardingScene();
    game.RunFor(25);
    EXPECT_FALSE(fs::exists(card));
    ScenesService::Get().LoadMenuScene();
    EXPECT_TRUE(game.RunUntil([&card] { return fs::exists(card); }, 10));
}

// --- Campaigns that start in the chats -------------------------------------------------------------------------------

TEST_F(ChatsTest, ConfiguredCampaignsStartInTheChats) {
    RemoteConfigProvider& configuration = RemoteConfigProvider::Get();
    const char* const campaign = R"({"CampaignNames": ["cr_chats"], "StartDelaySeconds": 3})";
    const struct {
        const char *isOn, *campaign, *creative;
        bool startsInChats;
    } cases[] = {{"1", campaign, "cr_chats", true},
                 {"1", campaign, "CR_chats", false},
                 {"0", campaign, "cr_chats", false},
                 {"1", "{}", "cr_chats", false},
                 {"1", campaign, "", false}};
    for (const auto& [isOn, data, creative, startsInChats] : cases) {
        configuration.Override(keys::EnableChats, isOn);
        configuration.Override(keys::ChatCampaignOnboardingData, data);
        LocalSettings::ThisRun().creativeId = creative;
        EXPECT_EQ(ChatsOnboardingService::FeatureEnabled(), startsInChats) << isOn << " " << data << " " << creative;
    }
    configuration.Override(keys::ChatCampaignOnboardingData, campaign);
    LocalSettings::ThisRun().creativeId.clear();
    LocalSettings::ThisRun().isAttributionInFlight = true;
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

// --- Every window ----------------------------------------------------------------------------------------------------

template <class T>
EveryWindow Row(typename T::ParametersType parameters) {
    return {ShortTypeName(typeid(T)), [parameters] {
                ClaimTodaysReward();
                WindowsManager::OpenWindow<T>(parameters);
            }};
}
const EveryWindow windows[] = {
    {"ChatWindow", [] { ChatsMenu::Get().OpenChat("noah"); }},
    Row<ChatsListWindow>({{{"noah", "Noah", "Awake, Ann?", true, true}, {"mia", "Mia", "Hello", false, false}}}),
    Row<ChatSwiperMatchWindow>({.Id = "noah", .Name = "Noah", .FullName = "Noah Bell", .ChaptersCount = 2}),
    {"ChatSwiperWindow",
     [] {
         ClaimTodaysReward();
         LocalSettings::ThisRun().chatsSwiperTutorialShown = true;
         ChatsMenu::Get().ShowCardsAgain("menu");
     }},
    {"ChatSwiperRewindWindow",
     [] {
         ClaimTodaysReward();
         ChatsMenu::ShowRewind("menu");
     }},
};

// --- Missing files ---------------------------------------------------------------------------------------------------

// Loads the chats from a copy of the server's folder, from which tests can remove files.
class ChatsServerTest : public ChatsTest {
  protected:
    void SetUp() override {
        char* const program = SDL_GetBasePath();
        fs::copy(fs::path(program) / "content_server", served, fs::copy_options::recursive);
        SDL_free(program);
        WriteFile(game->folders.config / "storage.json", fmt::format(R"({{"contentServer": "{}"}})", FileUrl(served)));
        StartInLibrary();
    }
    const fs::path served = game.folder / "served";
    const fs::path chats = served / "QuenvelChatsAssets";
};

TEST_F(ChatsServerTest, BrokenLaterChapterDoesNotBlockTheOthers) {
    WriteFile(chats / "mia/mia_3.json", "{");
    SetLastMessage("mia", 1, 100);
    OpenChat("mia");
    EXPECT_EQ(WaitForTurn(), "answers");
}

TEST_F(ChatsServerTest, OnlyTheFirstMessageOfAChapterIsNotTyped) {
    WriteFile(chats / "mia/mia_1.json", R"({"main": {"100": {"type": 2, "chat_type": 1, "content": "One"},
        "200": {"type": 2, "chat_type": 1, "content": "Two"}, "300": {"chat_type": 7}}})");
    WriteFile(chats / "mia/mia_2.json", R"({"main": {"100": {"type": 2, "chat_type": 1, "content": "Three"},
        "200": {"type": 2, "chat_type": 1, "content": "Four"}}})");
    ChatsMenu::Get().OpenChat("mia");
    std::string typed;
    for (std::size_t last = 0; typed.size() < 4 && game.RunUntil([&] { return MessageIds("mia").size() > last; }, 5);) {
        last = MessageIds("mia").size();
        game.RunFor(0.1);
        typed += game.Find("typing") ? "t" : "-";
    }
    EXPECT_EQ(typed, "-t-t");
}

TEST_F(ChatsServerTest, MissingChapterIsRetriedAtTheNextVisit) {
    fs::rename(chats / "mia/mia_2.json", served / "kept");
    SetLastMessage("mia", 1, 3700);
    OpenChat("mia");
    EXPECT_EQ(WaitForTurn(), "end");
    fs::rename(served / "kept", chats / "mia/mia_2.json");
    ChatsMenu::Get().Select(ChatTabBarType::Home);
    game.RunFor(1);
    OpenChat("mia");
    EXPECT_EQ(WaitForTurn(), "sleep");
}

TEST_F(ChatsServerTest, MissingPhotoIsRetriedWhileTheChatIsOpen) {
    fs::rename(chats / "leo/leo_cat.png", served / "kept");
    SetLastMessage("leo", 1, 600);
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
