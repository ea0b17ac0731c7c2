#include <gmock/gmock.h>

#include "core/events/events_manager.h"
#include "economy/memberships/subscription_service.h"
#include "engine/net/json_lines.h"
#include "engine/text/strings.h"
#include "story/customization/customization_window.h"
#include "story/customization/hero_cloth_selection_scanner.h"
#include "story/customization/item_selection_window.h"
#include "story/customization/name_windows.h"
#include "tests/story/chapter/reader.h"
#include "tests/story/story_test.h"
#include "tests/ui/windows/every_window.h"
#include "ui/localization/localization.h"
#include "userdata/events.h"
#include "userdata/sections/onboarding_data.h"
#include "userdata/sections/premium_data.h"

namespace Quenvel {
namespace {

// For windows that open without a book.
BookHeroStatePtr SomeHero(const char* key = "MAINHERO") {
    const auto hero = std::make_shared<ChapterHero>();
    hero->id = "hero_main";
    hero->names = {key};
    for (const char* const name : {"white", "latino"}) {
        ChapterHeroBody& body = hero->bodies.emplace_back();
        body.item = LoadPicture(fmt::format("hero_main/main_female_{}", name));
        body.emotions = {LoadPicture(fmt::format("hero_main/main_{}_smile", name))};
    }
    for (const char* const name : {"waves", "updo"})
        hero->hairs.push_back({.front = LoadPicture(fmt::format("hero_main/front_main_{}", name)),
                               .back = LoadPicture(fmt::format("hero_main/back_main_{}", name))});
    hero->clothes.emplace_back().item = LoadPicture("hero_main/main_dress_red");
    return std::make_shared<BookHeroState>(hero);
}

const EveryWindow windows[] = {
    {"CustomizationWindowV2",
     [] { CustomizationWindowsOpener::OpenCustomizationWindow(SomeHero(), "").SelectBodyAndHair([](bool) {}); }, false},
    {"NameInputWindowV2",
     [] { CustomizationWindowsOpener::OpenNameInputWindow(SomeHero(), "", [](const std::string&) {}); }, false},
    {"ChangeNameInputWindow",
     [] { WindowsManager::OpenWindow<ChangeNameInputWindow>({.heroKey = "Ida", .hero = SomeHero()}); }},
    {"ItemSelectionWindowV2",
     [] {
         ItemOffer box;
         box.id = box.name = "Music box";
         box.description = "Hasn't made a sound for years.";
         box.image = LoadPicture("two_letters_items/music_box");
         ItemOffer fork = box;
         fork.name = "Grandfather's tuning fork";
         fork.image = LoadPicture("two_letters_items/tuning_fork");
         box.price = 12;
         CustomizationWindowsOpener::OpenItemSelectionWindow({box, fork}, "", [](const ItemOffer*) {});
     },
     false},
};

std::string Worn(const char* hero = "MAINHERO") {
    GameBook& book = GameController::Get().Book();
    return book.FindHeroByKey(hero)->Clothes()->Name();
}

std::vector<Node*> Cells(TestGame& game) {
    std::vector<Node*> cells;
    for (Node* const node : game.Find("cells")->Nodes())
        if (node->FindNode("thing")) cells.push_back(node);
    return cells;
}

TEST(NewBook, BeginsWithTheChoiceOfLookAndName) {
    StoryGame game;
    Reader reader(game);
    reader.Open("rainy_street", 0);
    ASSERT_TRUE(game.RunUntil([] { return WindowsManager::IsWindowOpen<CustomizationWindowV2>(); }));
    game.RunFor(2);
    game.Picture("wardrobe_body");
    const auto pause = [&game](const std::string& where) {
        game.Press(Key::Escape);
        game.RunFor(0.5);
        EXPECT_TRUE(game.Find("exitButton")) << where;
        game.Tap("settingsButton");
        game.RunFor(0.5);
        EXPECT_FALSE(game.Find("exitButton")) << where;
    };
    pause("wardrobe");
    const auto choose = [&game](std::size_t cell) {
        game.Tap(*Cells(game).at(cell));
        game.RunFor(1);
    };
    choose(1);
    game.Tap("fold");
    game.RunFor(1);
    game.Picture("wardrobe_folded");
    game.Tap("title");  // all that is left of the sheet opens it
    game.RunFor(1);
    game.Tap("confirmFree");
    game.RunFor(3);
    choose(3);
    game.Picture("wardrobe_hair");
    game.Tap("confirmFree");
    game.RunFor(0.8);
    game.Picture("wardrobe_chosen");
    game.RunFor(2.2);
    ASSERT_TRUE(WindowsManager::IsWindowOpen<NameInputWindowV2>());
    game.Picture("wardrobe_name");
    game.Tap("inputField");
    game->engine.stage.input.TypeText("Amn");  // instead of the suggested name
    game.Tap("inputField");                    // now places the caret behind the last letter
    for (int i = 0; i < 2; ++i) game.Press(Key::Backspace);
    game->engine.stage.input.TypeText("nn");
    game.Press(Key::Escape);  // takes the focus from the text field
    pause("name");
    game.Tap("confirm");
    game.RunFor(4);
    game.Picture("wardrobe_stage");
    EXPECT_EQ(Worn(), "main_casual") << "the story chooses the clothes";
    const auto hero = GameController::Get().Book().FindHeroByKey("MAINHERO");
    EXPECT_EQ(hero->Body()->Name(), "main_female_latino");
    EXPECT_EQ(hero->Hair()->Name(), "front_main_braid");
    EXPECT_EQ(*GameController::Get().Book().Saves().playerName, "Ann");

    game.Restart();
    game.Begin();
    const auto& looks = *StoryGame::Book("rainy_street").Saves().heroSavedDatas;
    ASSERT_NE(looks.find("hero_main"), looks.end());
    EXPECT_EQ(looks.find("hero_main")->second.HairName, "front_main_braid");

    std::vector<std::string> shownItems;
    for (const json::value& line : ReadJsonLines(game->folders.cloud / "outbox" / "cloud_analytics.jsonl"))
        if (line.at("event") == "wardrobe_item_shown_2")
            shownItems.emplace_back(line.at("parameters").at(1).at(1).as_string());
    EXPECT_THAT(shownItems, testing::ElementsAre("main_female_white", "main_female_latino", "front_main_bob",
                                                 "front_main_braid", testing::_))
        << "each one once, and a name";
}

// Selections in the middle of a story, after the hero's body has been chosen.
class Selections : public StoryTest {
  protected:
    bool IsFirstLineShown() const override {
        return !Line().empty() || WindowsManager::IsWindowOpen<CustomizationWindowV2>();
    }
    void ReadOn(const std::vector<std::string>& blocks) {
        Read(blocks);
        GameController::Get().Book().FindHeroByKey("MAINHERO")->SelectBody(0);
        GoOn();
    }
    void GoOn() {
        game.RunFor(2);
        game.Tap("tapArea");
        game.RunFor(1);
    }
};

constexpr const char* clothes =
    R"(await(dialogs.HeroClothBranch("MAINHERO", {
        { name="current", desc="As you are", price=0, nextBlock=showDialog3 },
        { name="main_evening_emerald", desc="For an evening", price=20, nextBlock=showDialog4, rem="emerald" } })))";
constexpr const char* hello = R"(await(dialogs.ShowDialog("Hello.", "Adam", "smile", "Right")) return showDialog2())";
std::string Say(const char* text) {
    return fmt::format(R"(await(dialogs.ShowDialog("{}", "Adam", "smile", "Right")))", text);
}

TEST_F(Selections, PaidDressIsChargedOnceAndContinuesThePaidPath) {
    ReadOn({hello, clothes, Say("Free"), Say("Paid")});
    Currency().diamondsAmount.Set(10);
    CustomizationWindowV2* const window = WindowsManager::GetOpenWindow<CustomizationWindowV2>();
    ASSERT_TRUE(window);
    game.Tap(*Cells(game).at(1));
    game.RunFor(1);
    game.Picture("wardrobe_clothes_paid");
    game.Tap("confirmPaid");
    game.RunFor(3);
    EXPECT_THAT(game.Texts(), testing::Not(testing::Contains("A choice of your own")));
    LeaveShop();
    EXPECT_TRUE(WindowsManager::IsWindowOpen<CustomizationWindowV2>()) << "too few diamonds: the window stays open";
    Currency().diamondsAmount.Set(50);
    game.RunFor(0.1);
    game.Tap("confirmPaid");
    game.RunFor(4);
    EXPECT_FALSE(WindowsManager::IsWindowOpen<CustomizationWindowV2>());
    EXPECT_EQ(Line(), "Paid");
    EXPECT_EQ(*Currency().diamondsAmount, 30);
    EXPECT_EQ(Worn(), "main_evening_emerald");
    GameBook& book = GameController::Get().Book();
    EXPECT_TRUE(book.HasRemData("emerald"));
    EXPECT_TRUE(book.IsPaidChoiceBought(0, "showDialog2", PaidChoiceKind::Cloth, "1"));
}

TEST_F(Selections, BoughtDressContinuesThePaidPathAfterARestart) {
    const std::vector<std::string> blocks{
        hello,
        R"(await(dialogs.HeroClothSelection("MAINHERO", { "current", "main_evening_emerald" }, showDialog3, showDialog4)))",
        Say("Free"), Say("Paid")};
    ReadOn(blocks);
    Currency().diamondsAmount.Set(50);
    GameBook& book = GameController::Get().Book();
    book.SaveHeroState(*book.FindHeroByKey("MAINHERO"));
    struct : Owner {
    } counter;
    int paidChoices = 0;
    EventsManager::Get().Subscribe<ChallengeActionEvent>(&counter, [&](const ChallengeActionEvent& event) {
        paidChoices += event.action == ChallengeType::MakePremiumChoice;
    });
    game.Tap(*Cells(game).at(1));
    game.RunFor(1);
    game.Tap("confirmPaid");
    game.RunFor(0.5);
    const int diamonds = Currency().diamondsAmount;
    EXPECT_LT(diamonds, 50);

    OpenScene();     // the player left before the story continued
    game.RunFor(4);  // the background is shown first
    game.Tap(*Cells(game).at(1));
    game.RunFor(1);
    game.Tap("confirmFree");
    game.RunFor(2);
    game.Tap("yes");
    game.RunFor(0.15);
    EXPECT_FALSE(game.Find("character")) << "the hero is still visible in the wardrobe";
    game.RunFor(1.85);
    EXPECT_EQ(Line(), "Paid");
    EXPECT_EQ(Currency().diamondsAmount, diamonds);
    EXPECT_EQ(paidChoices, 1);
}

// The window stays open between the selection of clothes and that of hair.
TEST_F(Selections, ConsecutiveSelectionsShareOneWindow) {
    ReadOn({hello,
            R"(await(dialogs.HeroClothBranch("MAINHERO", { { name="current", nextBlock=showDialog3 },
                { name="main_evening_emerald", nextBlock=showDialog3 } })))",
            R"(await(dialogs.HeroHairSelection("MAINHERO", { { name="current", nextBlock=showDialog4 },
                { name="front_main_bob", price=5, nextBlock=showDialog4 } })))",
            Say("Done")});
    UserData::Get().onboardingData.rewardReceived.Set(false);
    const Ref<CustomizationWindowV2> window(WindowsManager::GetOpenWindow<CustomizationWindowV2>());
    game.Press(Key::Enter);
    game.RunFor(2.2);
    EXPECT_FALSE(game.Find("yes")) << "the key that continues the story must not choose";
    for (const char* const answer : {"no", "yes"}) {
        game.Tap("confirmFree");
        game.RunFor(2.2);
        game.Tap(answer);
    }
    for (int frame = 0; frame < 40; ++frame) {
        game.RunFor(0.02);
        ASSERT_TRUE(window);
        EXPECT_EQ(window->Root().GetPose().opacity, 1) << frame;
    }
    EXPECT_FALSE(window->IsFinished());
    EXPECT_EQ(WindowsManager::GetTopWindow(), window.Get()) << "the tutorial is only for clothes and answers";
    game.Picture("wardrobe_in_a_row");
    game.Tap("confirmFree");
    game.RunFor(4);
    EXPECT_FALSE(window);
    EXPECT_EQ(Line(), "Done");
}

TEST_F(Selections, EverySelectionContinuesTheStory) {
    struct Case {
        const char* command;
        const char* line;
    };
    std::vector<std::string> blocks{hello};
    const std::vector<Case> cases{
        {R"(await(dialogs.HeroClothBranch("MAINHERO", { { name="no_such_dress", nextBlock=%s } })))",
         "an unknown item"},
        {R"(await(dialogs.HeroClothBranch("MAINHERO", { { name="main_casual", nextBlock=%s } })))", "a single dress"},
        {R"(await(dialogs.HeroHairSelection("MAINHERO", { { name="front_main_bob" } })) return %s())", "no next block"},
        {R"(await(dialogs.HeroLayerSelection("MAINHERO", -1, { { name="main_hat", nextBlock=%s } })))", "put on"},
        {R"(await(dialogs.HeroClothSelection("Adam", {"adam_coat_camel"}, %s, %s)))", "somebody else"},
        {R"(await(dialogs.HeroBasicSelection("Adam", "adam_shirt_white")) return %s())", "a hero on the stage"},
        {R"(await(dialogs.ShowHeroSelection("MAINHERO", {1}, {2}, 0, %s, %s, false)))", "a look by numbers"},
        {R"(await(dialogs.ShowItemSelection({ { id="glove", nextBlock=%s } })))", "a single item"},
    };
    for (const Case& row : cases) {
        const std::string next = fmt::format("showDialog{}", blocks.size() + 2);
        blocks.push_back(ReplaceAll(row.command, "%s", next));
        blocks.push_back(
            fmt::format(R"(await(dialogs.ShowDialog("{}", "Adam", "smile", "Right")) return showDialog{}())", row.line,
                        blocks.size() + 2));
    }
    ReadOn(blocks);
    struct : Owner {
    } counter;
    int outfits = 0;
    EventsManager::Get().Subscribe<ChallengeActionEvent>(
        &counter, [&](const ChallengeActionEvent& event) { outfits += event.action == ChallengeType::ChangeOutfit; });
    for (const Case& row : cases) {
        ASSERT_TRUE(game.RunUntil([&] { return Line() == row.line; }, 10)) << row.line << " after " << Line();
        GoOn();
    }
    EXPECT_EQ(Worn("Adam"), "adam_coat_camel");
    EXPECT_EQ(Worn(), "main_coat_grey");
    const auto& extras = GameController::Get().Book().FindHeroByKey("MAINHERO")->ExtraItems();
    ASSERT_EQ(extras.size(), 1U);
    EXPECT_EQ(extras.front()->layer, -1) << "behind the hero";
    EXPECT_EQ(outfits, 0) << "the player hasn't chosen any";
}

// The child's body follows from the parent's, but the player hasn't chosen the child's hair yet.
TEST_F(Selections, ChildWithAParentsRaceIsAskedForTheHairBeforeTheClothes) {
    Read({hello, clothes, Say("Free"), Say("Paid")});
    GameBook& book = GameController::Get().Book();
    const BookHeroStatePtr child = book.FindHeroByKey("MAINHERO"), parent = book.FindHeroByKey("Adam");
    child->Wardrobe().parentId = parent->Id();
    parent->Wardrobe().bodies.front().item = child->Wardrobe().bodies.at(2).item;
    parent->SelectBody(0);
    GoOn();
    EXPECT_EQ(child->Body()->Name(), parent->Body()->Name());
    EXPECT_FALSE(game.Find("bodyStep"));
    EXPECT_TRUE(game.Find("hairStep"));
    EXPECT_TRUE(game.Find("clothesStep"));
    EXPECT_EQ(Cells(game).size(), 4U) << "the hairs come first";
}

TEST_F(Selections, HeroWhoIsAlreadyDressedSkipsTheFirstClothes) {
    Read({Say("Hello.") +
              R"(await(dialogs.HeroClothSelection("MAINHERO", { "main_casual", "main_dress_red" }, showDialog2)))",
          Say("Free")});
    Save().heroSavedDatas.Put("hero_main", {.ID = "hero_main", .NeedSkipFirstClothesSelection = true});
    GoOn();
    EXPECT_EQ(Line(), "Free");
}

TEST_F(Selections, HeroWithoutBodiesIsNotDressed) {
    Read({hello, clothes, Say("Free"), Say("Paid")});
    GameController::Get().Book().FindHeroByKey("MAINHERO")->Wardrobe().bodies.clear();
    GoOn();
    game.RunFor(1);
    EXPECT_EQ(Line(), "Free");
}

TEST_F(Selections, ClosingWithoutAChoiceContinuesTheStory) {
    ReadOn({hello, std::string(clothes) + " return showDialog3()", Say("On")});
    ASSERT_TRUE(WindowsManager::IsWindowOpen<CustomizationWindowV2>());
    WindowsManager::GetOpenWindow<CustomizationWindowV2>()->Close();
    game.RunFor(2);
    EXPECT_EQ(Line(), "On");
}

TEST_F(Selections, PlayerWhoLeavesReturnsToTheChoice) {
    ReadOn({hello, clothes, Say("Free"), Say("Paid")});
    ASSERT_TRUE(WindowsManager::IsWindowOpen<CustomizationWindowV2>());
    ScenesService::Get().LoadMenuScene();
    game.RunFor(2);
    EXPECT_FALSE(WindowsManager::IsWindowOpen<CustomizationWindowV2>());
    EXPECT_EQ(StoryGame::Book("rainy_street").Saves().CurrentProgress(), "showDialog2");
}

TEST_F(Selections, MembersGetPaidClothesForFree) {
    ReadOn({hello, clothes, Say("Free"), Say("Paid")});
    Vip2TiersDataHub& vip = UserData::Get().premiumData.vip2TiersDataHub;
    vip.vip2TiersActive.Set(true);
    vip.benefits.Set(Vip2TiersBenefits{.PremiumCustomization = true});
    vip.freeChoicesAmount.Set(2);
    const int diamonds = Currency().diamondsAmount;
    game.Tap(*Cells(game).at(1));
    game.RunFor(1);
    const auto price = [&game = game] { return game.Find("confirmPaid")->FindNode<Text>("price")->GetText(); };
    EXPECT_EQ(price(), "2/0");
    vip.vip2TiersActive.Set(false);
    SubscriptionService::Get().AccessChanged.Raise(AccessKind::VipPass, false);
    EXPECT_EQ(price(), "20") << "the membership has ended";
    vip.vip2TiersActive.Set(true);
    game.Tap("confirmPaid");
    game.RunFor(4);
    EXPECT_EQ(Line(), "Paid");
    EXPECT_EQ(*Currency().diamondsAmount, diamonds);
    EXPECT_EQ(*vip.freeChoicesAmount, 1);
}

TEST_F(Selections, FreeItemForAMemberIsReportedAsSpendingZero) {
    ReadOn(
        {hello,
         R"(await(dialogs.ShowItemSelection({ { id="opera_glasses", nextBlock=showDialog3 }, { id="glove", nextBlock=showDialog3 } })))",
         Say("On")});
    Vip2TiersDataHub& vip = UserData::Get().premiumData.vip2TiersDataHub;
    vip.vip2TiersActive.Set(true);
    vip.benefits.Set(Vip2TiersBenefits{.UnlimitedCustomization = true});
    const int diamonds = Currency().diamondsAmount;
    game.RunFor(1);
    game.Tap("confirmPaid");
    game.RunFor(2);
    EXPECT_EQ(Line(), "On");
    EXPECT_EQ(*Currency().diamondsAmount, diamonds);
    const std::vector<std::string> names = game.EventNames();
    EXPECT_EQ(std::ranges::count(names, "balance_spent_2"), 1);
}

TEST_F(Selections, BoughtItemIsStoredByItsIndex) {
    ReadOn(
        {hello,
         R"(await(dialogs.ShowItemSelection({ { id="glove", nextBlock=showDialog3 }, { id="timetable", nextBlock=showDialog3 },
                { id="opera_glasses", nextBlock=showDialog4, rem="glasses" } })))",
         Say("Free"), Say("Paid")});
    Currency().diamondsAmount.Set(20);
    game.RunFor(1);
    game.Picture("items_free");
    game.Tap("rightArrow");
    game.RunFor(0.5);
    game.Tap("rightArrow");
    game.RunFor(1);
    game.Picture("items_paid");
    game.Tap("confirmPaid");
    game.RunFor(2);
    EXPECT_EQ(Line(), "Paid");
    EXPECT_EQ(*Currency().diamondsAmount, 8);
    EXPECT_TRUE(GameController::Get().Book().IsPaidChoiceBought(0, "showDialog2", PaidChoiceKind::Item, "2"));

    // The game ended before the story continued.
    Save().SetCurrentProgress("showDialog1", false);
    OpenScene();
    GoOn();
    game.RunFor(1);
    game.Tap("rightArrow");
    game.RunFor(0.5);
    game.Tap("rightArrow");
    game.RunFor(1);
    game.Tap("confirmFree");
    game.RunFor(2);
    EXPECT_EQ(Line(), "Paid");
    EXPECT_EQ(*Currency().diamondsAmount, 8);
}

TEST_F(Selections, SingleItemIsFree) {
    ReadOn(
        {hello, R"(await(dialogs.ShowItemSelection({ { id="opera_glasses", nextBlock=showDialog3 } })))", Say("On")});
    Currency().diamondsAmount.Set(50);
    ASSERT_TRUE(WindowsManager::IsWindowOpen<ItemSelectionWindowV2>());
    game.Picture("item_handed_over");
    EXPECT_FALSE(game.Find("confirmPaid"));
    EXPECT_FALSE(game.Find("wallet"));
    game.RunFor(2);
    EXPECT_EQ(Line(), "On");
    EXPECT_EQ(*Currency().diamondsAmount, 50);
}

TEST_F(Selections, OtherCharacterCanBeRenamed) {
    ReadOn({hello, R"(await(dialogs.ChangeHeroName("Adam")) return showDialog3())", Say("On")});
    ASSERT_TRUE(WindowsManager::IsWindowOpen<ChangeNameInputWindow>());
    game.RunFor(1);
    game->engine.stage.input.TypeText("Ben ");
    game.RunFor(0.5);
    game.Picture("rename");
    game.Tap("confirm");
    game.RunFor(2);
    EXPECT_EQ(Line(), "On");
    ASSERT_TRUE(Save().changedNamesSavedDatas->contains("Adam"));
    EXPECT_EQ(Save().changedNamesSavedDatas->find("Adam")->second, "Ben ");
}

// Chooses clothes, hair and an extra item for the theatre. The photo for Mia shows all of them.
TEST(TheatreChapter, OffersClothesHairAndExtraItems) {
    StoryGame game;
    Reader reader(game);
    reader.Open("rainy_street", 1);
    GameBook& book = StoryGame::Book("rainy_street");
    const BookHeroStatePtr hero = book.FindHeroByKey("MAINHERO");
    hero->SelectBody(2);
    book.SaveHeroState(*hero);
    for (const auto& [block, step] :
         {std::pair{"showDialog40", "clothes"}, {"showDialog44", "hair"}, {"showDialog45", "extras"}}) {
        ASSERT_TRUE(reader.ReadOn(block));
        ASSERT_TRUE(game.RunUntil([] {
            const auto* const window = WindowsManager::GetOpenWindow<CustomizationWindowV2>();
            return window && !window->IsFinished();
        })) << step;
        game.RunFor(1);
        game.Tap(*Cells(game).at(1));
        game.RunFor(1);
        game.Picture(fmt::format("theatre_{}", step));
        game.Tap("confirmFree");
        game.RunFor(2.2);
        if (game.Find("yes")) {
            game.Picture("wardrobe_question");
            game.Tap("yes");
        }
        game.RunFor(0.5);
    }
    EXPECT_EQ(hero->Clothes()->Name(), "main_dress_red");
    EXPECT_EQ(hero->Hair()->Name(), "front_main_updo");
    ASSERT_EQ(hero->ExtraItems().size(), 1u);
    EXPECT_EQ(hero->ExtraItems().front()->Name(), "main_necklace");
    ASSERT_TRUE(reader.ReadOn("showDialog49"));
    game.RunFor(1);
    game.Picture("theatre_photo");
}

TEST(Wardrobe, AsksAboutOtherHeroesInTheThirdPerson) {
    TestGame game{0.25f};
    game.Start();
    WindowsManager::CloseAllWindows();
    for (const auto& [key, question] : {std::pair("MAINHERO", "Who are you?"), {"Ida", "What do they look like?"}}) {
        CustomizationWindowsOpener::OpenCustomizationWindow(SomeHero(key), "").SelectBodyAndHair([](bool) {});
        game.RunFor(1);
        EXPECT_THAT(game.Texts(), testing::Contains(question));
        WindowsManager::GetTopWindow()->Close();
        game.RunFor(1);
    }
}

TEST(ClothSelectionScanner, ScansOnlyTheFirstTenBlocks) {
    for (const auto& [block, isFound] : {std::pair{10, true}, {11, false}}) {
        std::string script;
        for (int i = 1; i <= 12; ++i)
            script +=
                fmt::format("function showDialog{}()\n  {}\nend\n", i,
                            i == block ? "await(dialogs.HeroClothBranch(\"MAINHERO\", {}))" : "-- HeroClothBranch");
        EXPECT_EQ(HeroClothSelectionScanner::HasClothSelection(ScriptText(script)), isFound) << block;
    }
}

TEST(NewBook, AsksForTheNameOnlyWhenNoOtherWindowIsOpen) {
    StoryGame game;
    Reader(game).Open("rainy_street", 0);
    ASSERT_TRUE(game.RunUntil([] { return WindowsManager::IsWindowOpen<CustomizationWindowV2>(); }));
    for (int step = 0; step < 2; ++step) {  // body and hair
        game.RunFor(3);
        game.Tap("confirmFree");
    }
    game.RunFor(0.3);
    game.Tap("settingsButton");
    game.RunFor(0.3);
    game.Tap("exitButton");
    game.RunFor(4);
    EXPECT_FALSE(WindowsManager::IsWindowOpen<NameInputWindowV2>());
    while (WindowsManager::GetTopWindow() && !WindowsManager::IsWindowOpen<NameInputWindowV2>()) {
        game.Press(Key::Escape);
        game.RunFor(1);
    }
    ASSERT_TRUE(WindowsManager::IsWindowOpen<NameInputWindowV2>());
    WindowsManager::GetTopWindow()->Close();  // as the testers' button does
    game.RunFor(1);
    EXPECT_NE(*StoryGame::Book("rainy_street").Saves().playerName, "") << "the story can't begin";
}

TEST(NewBook, DescribesLooksInTheLanguageOfTheStory) {
    StoryGame game(0.3f);
    Localization::SetLanguage("es");
    Reader reader(game);
    reader.Open("night_train", 0);
    ASSERT_TRUE(game.RunUntil([&game] { return game.Find("confirmFree") != nullptr; }));
    game.RunFor(1);
    game.Tap("confirmFree");
    game.RunFor(4);
    EXPECT_THAT(game.Texts(), testing::Contains("Una melena corta"));
}

TEST(ItemSelection, IsTranslatedButReportedInEnglish) {
    StoryGame game(0.3f);
    Localization::SetLanguage("es");
    StoryGame::Book("two_letters").Saves().SetCurrentProgress("showDialog52", false);
    Reader(game).Continue("two_letters");
    ASSERT_TRUE(game.RunUntil([] { return WindowsManager::IsWindowOpen<ItemSelectionWindowV2>(); }));
    game.RunFor(10);  // events of the start are sent first, one in each frame
    EXPECT_THAT(game.Texts(), testing::Contains("Negra, con tres ranuras. Uso desconocido."));
    EXPECT_THAT(game.EventValues("items_shown", "item_0"),
                testing::ElementsAre("Black, with three slots. Purpose unknown."));
}

TEST(NewBook, CreatesItsHeroOnceEvenIfTheGameIsKilledBeforeTheFirstLine) {
    StoryGame game;
    Reader reader(game);
    reader.Open("rainy_street", 0);
    const auto name = [] { return *StoryGame::Book("rainy_street").Saves().playerName; };
    for (int taps = 0; taps < 50 && name().empty(); ++taps) reader.Tap();
    const std::string chosen = name();
    ASSERT_FALSE(chosen.empty());
    EXPECT_EQ(StoryGame::Book("rainy_street").Saves().CurrentProgress(), "start");
    game.SimulateKill();
    game.Restart();
    game.Begin();
    reader.Continue("rainy_street");
    game.RunFor(3);
    EXPECT_EQ(WindowsManager::GetTopWindow(), nullptr);
    EXPECT_EQ(name(), chosen);
}

TEST_F(StoryTest, BodyOfAVisibleHeroIsNotAskedFor) {
    Read(
        {R"(await(dialogs.ShowDialog("It’s me.", "MAINHERO", "smile", "Left")) return showDialog2())",
         R"(await(dialogs.HeroClothBranch("MAINHERO", { { name="main_casual", desc="As you are", nextBlock=showDialog3 },
              { name="main_dress_red", nextBlock=showDialog3 } })))"});
    ContinueStory();
    game.RunFor(1);
    ASSERT_TRUE(WindowsManager::IsWindowOpen<CustomizationWindowV2>());
    EXPECT_THAT(game.Texts(), testing::Contains("As you are"));
}

TEST_F(StoryTest, CurrentClothesAreFree) {
    Read({R"(await(dialogs.ShowDialog("Hello.", "Adam", "smile", "Right")) return showDialog2())",
          R"(await(dialogs.HeroClothSelection("MAINHERO", { "current", "main_casual" }, showDialog3, showDialog3)))"});
    GameBook& book = *BooksService::Get().SelectedBook();
    const BookHeroStatePtr hero = book.FindHeroByKey("MAINHERO");
    hero->SelectBody(0);
    hero->SelectClothes("main_evening_emerald");
    ContinueStory();
    game.RunFor(1);
    ASSERT_TRUE(WindowsManager::IsWindowOpen<CustomizationWindowV2>());
    EXPECT_TRUE(game.Find("confirmFree"));
}

TEST_F(StoryTest, NewExtraItemReplacesTheOldOneOnItsLayer) {
    Read({R"(await(dialogs.ShowDialog("Hello.", "Adam", "smile", "Right")) return showDialog2())"});
    const BookHeroStatePtr hero = BooksService::Get().SelectedBook()->FindHeroByKey("MAINHERO");
    hero->AddExtraItem("main_glasses", {4});
    hero->AddExtraItem("main_hat", {4});
    HeroLook withOne = HeroLook::Of(*hero);
    withOne.extraItems.erase(withOne.extraItems.begin());
    EXPECT_EQ(ComposeHero(HeroLook::Of(*hero)), ComposeHero(withOne));
}

}  // namespace
}  // namespace Quenvel
