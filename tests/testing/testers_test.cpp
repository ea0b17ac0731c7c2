#include <gmock/gmock.h>

#include "chats/conversation/chat_window.h"
#include "core/config/remote_config_provider.h"
#include "core/tester_rows.h"
#include "core/time/game_time_service.h"
#include "economy/memberships/premium_for_cheap_users.h"
#include "economy/shop/editor_purchaser_window.h"
#include "engine/program/engine.h"
#include "engine/storage/files.h"
#include "engine/text/json.h"
#include "engine/view/clipboard.h"
#include "engine/view/stage.h"
#include "engine/view/text_field.h"
#include "library/books_service.h"
#include "library/menu/books_menu_window.h"
#include "library/menu/menu_controller.h"
#include "platform/cloud_accounts.h"
#include "story/dialogue/dialog_system.h"
#include "testing/auto_click_cheat.h"
#include "testing/cheat_window.h"
#include "testing/json_editor.h"
#include "testing/starting_setup_window.h"
#include "testing/tester_configs.h"
#include "testing/tester_data.h"
#include "testing/time_setup_window.h"
#include "tests/helpers/test_game.h"
#include "tests/ui/windows/every_window.h"
#include "ui/localization/localization.h"
#include "ui/sound/sound_manager.h"
#include "ui/windows/messages/message_windows.h"
#include "userdata/books/books_save_data.h"
#include "userdata/local_settings.h"
#include "userdata/sections/chats_data.h"
#include "userdata/sections/currency_data.h"
#include "userdata/sections/engagement_data.h"
#include "userdata/sections/offers_data.h"
#include "userdata/sections/onboarding_data.h"
#include "userdata/sections/premium_data.h"
#include "userdata/sections/purchasing_data.h"
#include "userdata/sections/reader_data.h"
#include "userdata/sections/retention_data.h"
#include "userdata/user_data.h"

namespace Quenvel {
namespace {

using testing::Contains;
using testing::HasSubstr;

const EveryWindow setup = EveryWindow::Of<StartingSetupWindow>();
const EveryWindow clockWindow = EveryWindow::Of<TimeSetupWindow>();

GameBook& ReadAt(const char* position) {
    GameBook& book = *BooksService::Get().TryGetBook("rainy_street");
    book.Saves().playerName.Set("Ann");
    book.Saves().SetCurrentProgress(position, false);
    MenuController::ReadBook(book, "test");
    return book;
}
bool IsReading() { return DialogSystem::Find() && !DialogSystem::Get().CurrentText().empty(); }

class TestersTest : public testing::Test {
  protected:
    TestGame game;

    void AllowCheats() { WriteFile(game.folder / "config/start.json", R"({"ShowCheats": true})"); }
    // Answers the questions at the start and waits for the library.
    void Start() {
        game->Start();
        ASSERT_TRUE(game.RunUntil([] { return WindowsManager::IsWindowOpen<MessageWindow>(); }));
        game.Tap("yesButton");
        ASSERT_TRUE(game.RunUntil([] { return WindowsManager::IsWindowOpen<StartingSetupWindow>(); }));
        game.Tap("start");
        ASSERT_TRUE(game.RunUntil([] { return WindowsManager::IsWindowOpen<BooksMenuWindow>(); }));
        game.RunFor(1);
    }
    void OpenTools(const char* page) {
        game.Tap("openButton");
        game.RunFor(0.6);
        game.Tap(page);
        game.RunFor(0.3);
    }
    // Finds an element of the row with this label.
    Node& Row(const std::string& name, const char* part) {
        for (const char* const page : {"page", "configsSetupPanel", "mainPanel"})
            if (Node* const all = game.Find(page))
                for (Node* const label : LabelsIn(*all))
                    if (dynamic_cast<Text*>(label)->GetText() == name) return *label->ParentNode()->FindNode(part);
        throw std::runtime_error("no row " + name);
    }
    static void RunRow(const std::string& name) {
        for (const auto& [group, rows] : TesterRows::Get().Groups())
            for (const TesterRow& row : rows)
                if (row.name == name) return row.run();
        ADD_FAILURE() << "no row " << name;
    }
    static std::vector<Node*> LabelsIn(const Node& node) {
        std::vector<Node*> labels;
        for (Node* const inner : node.Nodes()) {
            if (inner->name == "label" && dynamic_cast<Text*>(inner)) labels.push_back(inner);
            for (Node* const further : LabelsIn(*inner)) labels.push_back(further);
        }
        return labels;
    }
};

TEST_F(TestersTest, TesterModeRequiresPermission) {
    game.Start();
    CheatWindow::EnableTesterMode(TesterKind::DeepLink);
    game.RunFor(0.5);
    EXPECT_FALSE(LocalSettings::ThisRun().isTester);
    EXPECT_EQ(game.Find("openButton"), nullptr);
}

TEST_F(TestersTest, ButtonsOfTheToolsRunTheirActions) {
    AllowCheats();
    game.Restart();
    Start();
    EXPECT_TRUE(LocalSettings::ThisRun().isTester);
    CheatWindow::EnableTesterMode(TesterKind::DeepLink);  // has no effect, because the mode is already on
    OpenTools("Main");
    game.Picture("tester_main");
    const int diamonds = UserData::Get().currencyData.diamondsAmount;
    game.Tap("giveDiamonds");
    EXPECT_EQ(UserData::Get().currencyData.diamondsAmount, diamonds + 100);
    EXPECT_THAT(game.Texts(), Contains(fmt::format("Diamonds, now {}", diamonds + 100)));

    int runs = 0;
    TesterRows::Get().Add({"SPIN_WHEEL", 1, "Mine", [&runs] { ++runs; }});
    TesterRows::Get().Add({"Now", 0, "At once", [&runs] { runs += 10; }});
    game.Tap("Options");
    game.RunFor(0.3);
    game.Picture("tester_options");
    game.Tap(Row("Mine", "runButton"));
    EXPECT_EQ(runs, 1);
    const int points = UserData::Get().purchasingData.madePurchaseTotalCount;
    game.Tap(Row("SetTotalPurchaseSum", "runButton"));
    EXPECT_EQ(UserData::Get().purchasingData.madePurchaseTotalCount, points + 1);
    game.Tap("openButton");
    game.RunFor(0.6);
    EXPECT_EQ(game.Find("Options"), nullptr);
    game.Tap("quickButton");
    EXPECT_EQ(runs, 11);
}

TEST_F(TestersTest, ToolsDoNotCrashBeforeThePlayerIsLoaded) {
    AllowCheats();
    game.Restart();
    game->Start();
    ASSERT_TRUE(game.RunUntil([] { return WindowsManager::IsWindowOpen<MessageWindow>(); }));
    OpenTools("Options");
    game.Tap(Row("AddSpinRotates", "runButton"));
    EXPECT_THAT(game.Texts(), Contains("There is no Quenvel.UserData"));
    game.RunFor(0.5);
    game.Tap(Row("OpenVip2TiersWindow", "runButton"));
    game.RunFor(0.5);
    EXPECT_THAT(game.Texts(), testing::Not(Contains("SEASON TICKET"))) << "a window that can't open must not stay";
    game.Tap(Row("CloseLastOpenedWindow", "runButton"));  // closes the question
    ASSERT_TRUE(game.RunUntil([] { return WindowsManager::IsWindowOpen<StartingSetupWindow>(); }, 10));
    game.Tap("start");
    EXPECT_TRUE(game.RunUntil([] { return WindowsManager::IsWindowOpen<BooksMenuWindow>(); }, 10));
}

TEST_F(TestersTest, DangerousToolsAreUnlockedByQuickTaps) {
    AllowCheats();
    game.Restart();
    Start();
    OpenTools("Main");
    const auto isUnlockedAfter = [this](int taps) {
        game.RunFor(1);
        for (int i = 0; i < taps; ++i) game.Tap("userIdButton");
        return game.Find("advancedComponents") != nullptr;
    };
    EXPECT_FALSE(isUnlockedAfter(5));
    EXPECT_TRUE(isUnlockedAfter(6));
    game.Tap("Device");
    game.Tap(Row("resetCheats", "runButton"));
    game.Tap("Main");
    EXPECT_FALSE(isUnlockedAfter(0));
}

TEST_F(TestersTest, ToolsAreAvailableAfterOpeningTheGameByLink) {
    AllowCheats();
    game.Restart();
    game->platform.links.first = "quenvel://open?campaign=testers";
    Start();
    EXPECT_TRUE(game.Find("openButton"));
}

// Uses the rows in a chapter, where all of them are available. Each finds the windows that the ones before have opened.
TEST_F(TestersTest, EachRowWorks) {
    AllowCheats();
    game.Restart();
    Start();
    ReadAt("showDialog5");
    ASSERT_TRUE(game.RunUntil(IsReading));
    const UserData& data = UserData::Get();
    const auto lastMessage = [&data] { return data.chatsData.GetChatDataById("leo").ChatsMessagesData.back(); };
    const std::map<std::string, std::string> texts{
        {"ChatId", "leo"}, {"MessageId", "110"},         {"ChapterId", "2"},     {"PointCount", "25"},
        {"Session", "7"},  {"TotalPurchaseSum", "12.5"}, {"Time", "2027-03-01"}, {"ClearCacheSeconds", "0"}};
    const std::map<std::string, std::function<bool()>> effects{
        {"SFX_ON", [] { return !SoundManager::Get().AreSoundsOn(); }},
        {"OpenChatWindow", [] { return WindowsManager::IsWindowOpen<ChatWindow>(); }},
        {"GoToMessage", [&] { return lastMessage().Id >= 110; }},
        {"GoToChapter", [&] { return lastMessage().Chapter == 2; }},
        {"RestartChat", [&] { return lastMessage().Chapter == 1; }},
        {"Log", [this] { return game->engine.stage.input.PressKey({.key = Key::Escape}); }},  // closes it
        {"CloseLastOpenedWindow", [] { return !WindowsManager::GetTopWindow(); }},
        {"subscribe", [&] { return *data.readerData.isPremiumUnlimitedReader; }},
        {"subscribePremium", [&] { return *data.premiumData.isSubscriber; }},
        {"DisableVipSub", [&] { return !data.readerData.isPremiumUnlimitedReader; }},
        {"DisablePremSub", [&] { return !data.premiumData.isSubscriber; }},
        {"AddPoints", [&] { return ToJson(*data.offerData.motivationPoints) == R"({"ROMANTIC":25})"; }},
        {"Segment", [&] { return data.currentSegment == PaySegment::MiddleNP; }},
        {"SetTotalPurchaseSum", [&] { return data.purchasingData.totalPurchasesSum == 12.5f; }},
        {"SetSession", [&] { return data.retentionData.sessionCount == 7; }},
        {"AddSpinRotates", [&] { return data.dailySpinData.additionalSpin == 1; }},
        {"SetTime", [] { return GameTimeService::Now().Format("yyyy-MM-dd") == "2027-03-01"; }},
    };
    const DefaultWindow* top = nullptr;
    for (const auto& [group, rows] : TesterRows::Get().Groups()) {
        if (group == "Now" || group == "Advanced" || group == "Cloud") continue;
        for (const TesterRow& row : rows) {
            if (row.name == "resetCache" || row.name == "resetPrefs") continue;  // quit
            SCOPED_TRACE(row.name);
            if (!game.Find("Options")) OpenTools(group == "Device" || group == "Ads" ? group.c_str() : "Options");
            const char* const parts[] = {"runButton", "inputField", "toggle", "choiceButton"};
            Node& part = Row(row.name, parts[static_cast<std::size_t>(row.kind)]);
            game.Tap(part);
            if (TextField* const field = dynamic_cast<TextField*>(&part)) {
                field->SetText("");
                game->engine.stage.input.TypeText(texts.contains(row.name) ? texts.at(row.name) : "nonsense");
                game.Press(Key::Enter);
            }
            game.RunFor(0.5);
            if (effects.contains(row.name)) EXPECT_TRUE(effects.at(row.name)());
            const DefaultWindow* const before = std::exchange(top, WindowsManager::GetTopWindow());
            const bool isDue = row.name != "OpenOnboardingSubscriptionWindow" && row.name != "OpenNewReleasesTutor";
            if (group == "OPEN WINDOW" && isDue) EXPECT_NE(top, before);
        }
        if (game.Find("Options")) game.Tap("openButton");  // the next group may be on another page
    }
    WindowsManager::CloseAllWindows();
    game.RunFor(1);
    EXPECT_TRUE(IsReading());
}

TEST_F(TestersTest, ResetsOfOneThingKeepTheOthers) {
    AllowCheats();
    game.Restart();
    Start();
    for (const std::string reset : {"resetDailyReward", "resetDailySpin", "resetSubscription"}) {
        UserData& data = UserData::Get();
        data.sevenDayData.dayCounter.Set(3);
        data.dailySpinData.additionalSpin.Set(4);
        data.premiumData.isLifetimeSubscriber.Set(true);
        RunRow(reset);
        game.Restart();
        Start();
        const UserData& after = UserData::Get();
        EXPECT_EQ(after.sevenDayData.dayCounter, reset == "resetDailyReward" ? 0 : 3);
        EXPECT_EQ(after.dailySpinData.additionalSpin, reset == "resetDailySpin" ? 0 : 4);
        EXPECT_EQ(after.premiumData.isLifetimeSubscriber, reset != "resetSubscription");
    }
}

TEST(TestersFirstRun, OnboardingCanBeSkipped) {
    TestGame game(0.2f, TestGame::Player::New);
    game.Restart([&game] { WriteFile(game.folder / "config/start.json", R"({"ShowCheats": true})"); });
    game->Start();
    for (const char* const button : {"yesButton", "start", "quickButton"}) {
        ASSERT_TRUE(game.RunUntil([&] { return game.Find(button) != nullptr; })) << button;
        game.RunFor(0.5);
        game.Tap(button);
    }
    EXPECT_TRUE(game.RunUntil([] { return WindowsManager::IsWindowOpen<BooksMenuWindow>(); }));
    EXPECT_EQ(game.Find("quickButton"), nullptr);
    EXPECT_NE(*UserData::Get().onboardingData.selectedBookId, "");
}

TEST_F(TestersTest, ToolsJumpWithinTheOpenBook) {
    AllowCheats();
    game.Restart();
    Start();
    GameBook& book = ReadAt("showDialog1");
    const auto isReading = [&](int chapter, const std::string& position) {
        return game.RunUntil(
            [&] {
                return IsReading() && book.CurrentChapter() && book.CurrentChapter()->Index() == chapter &&
                       book.Saves().CurrentProgress() == position;
            },
            20);
    };
    ASSERT_TRUE(isReading(0, "showDialog1"));
    EXPECT_THAT(game.Texts(), Contains("rainy_street  1  showDialog1"));

    game->engine.screen.Resize({1080, 2340});
    OpenTools("Main");
    game->engine.stage.input.Tap({540, 400});  // the story is visible there
    game.RunFor(1);
    EXPECT_EQ(game.Find("Options"), nullptr) << "a tap beside the tools must close them";
    EXPECT_EQ(book.Saves().CurrentProgress(), "showDialog1");
    game->engine.screen.Resize({1080, 1920});
    OpenTools("Main");
    game.Press(Key::Escape);
    EXPECT_EQ(game.Find("Options"), nullptr) << "the back key must close them, too";
    game.RunFor(0.6);

    const auto write = [&](const char* field, const char* text) {
        dynamic_cast<TextField&>(*game.Find(field)).SetText(text);
    };
    OpenTools("Main");
    game.Picture("tester_reading");
    game.Tap("luaViewerButton");
    game.Picture("tester_script");
    const Screen::Image page = game->engine.screen.ReadPixels();
    const auto line = page.pixels.begin() + 200 * page.width;
    EXPECT_GT(std::set<std::uint32_t>(line, line + 50 * page.width).size(), 9u) << "the script must be visible";
    game.Tap("closeButton");
    game.RunFor(0.5);
    write("dialogInputField", "50");
    game.Tap("goToDialog");
    EXPECT_TRUE(isReading(0, "showDialog50"));
    EXPECT_EQ(*book.Saves().currentBackgroundName, "platform");
    write("chapterInputField", "2");
    game.Tap("goToChapter");
    ASSERT_TRUE(game.RunUntil([&] { return book.CurrentChapter() && book.CurrentChapter()->Index() == 1; }, 20));
    game.RunFor(2);

    const auto toggleAutoClicker = [this] {
        OpenTools("Main");
        game.Tap("autoClickButton");  // closes the tools
        game.RunFor(0.6);
    };
    toggleAutoClicker();
    game.Tap("enableToggle");
    for (int i = 0; i < 2; ++i) toggleAutoClicker();  // hides it and shows it again
    const std::string before = book.Saves().CurrentProgress();
    OpenTools("Main");
    EXPECT_EQ(game.Find("enableToggle"), nullptr) << "the auto-clicker must not cover the tools";
    game.RunFor(2);
    EXPECT_EQ(book.Saves().CurrentProgress(), before) << "the auto-clicker must pause while the tools are open";
    game.Tap("openButton");
    game.RunFor(0.6);
    EXPECT_TRUE(game.RunUntil([&] { return book.Saves().CurrentProgress() != before; }, 60))
        << "the auto-clicker must advance the story";
    game.Picture("tester_auto_click");
    game.Tap("enableToggle");

    book.ResetSavesToChapter(0);
    ReadAt("showDialog1");
    ASSERT_TRUE(isReading(0, "showDialog1"));
    OpenTools("Main");
    game.Tap("goToBookEnd");
    EXPECT_TRUE(game.RunUntil([&] { return book.IsEndBookProgress(); }, 10));
}

TEST(TestersAutoClicker, ReadsAWholeChapter) {  // with answers, an ad and messages on the story's phone
    TestGame game(0.2f);
    game.Start();
    GameBook& book = ReadAt("showDialog1");
    Open<AutoClickCheat>(Stage::Get().Root());
    game.Tap("enableToggle");
    EXPECT_TRUE(game.RunUntil([&book] { return book.ChapterProgress() == 1; }, 200)) << book.Saves().CurrentProgress();
}

TEST_F(TestersTest, OverriddenValuesApplyUntilTheyAreSwitchedOff) {
    AllowCheats();
    game.Restart();
    Start();
    const std::string all = TesterConfigs::Export();
    EXPECT_THAT(all, HasSubstr(R"({"Id":"Quenvel.EnableChats")"));
    EXPECT_FALSE(TesterConfigs::IsExport("hello"));
    EXPECT_FALSE(TesterConfigs::IsExport(R"({"other": 1})"));
    EXPECT_EQ(TesterConfigs::Import(all), 0);
    EXPECT_EQ(TesterConfigs::Import(R"({"DefaultConfigs": [{"Id": "Quenvel.Nobody", "Value": "1", "IsNew": false},
                                        {"Id": "Quenvel.StartingDiamonds", "Value": "77"}]})"),
              1);
    const auto diamonds = [] { return RemoteConfigProvider::GetOrDefault<int>(keys::StartingDiamonds); };
    EXPECT_EQ(diamonds(), 77);

    OpenTools("Configuration");
    auto& search = dynamic_cast<TextField&>(*game.Find("searchInput"));
    search.Changed.Raise("surveywindow");
    game.RunFor(0.3);
    game.Picture("tester_configuration");
    game.Tap(Row("EnableSurveyWindow", "toggle"));
    EXPECT_FALSE(RemoteConfigProvider::IsEnabled(keys::EnableSurveyWindow));
    game.Tap(Row("SurveyWindowData", "jsonEditorClick"));
    game.RunFor(0.3);
    game.Picture("tester_json");
    auto& field = dynamic_cast<TextField&>(*game.Find("inputField"));
    EXPECT_THAT(field.GetText(), HasSubstr("\n    \"Version\": \"1\""));
    field.SetText("{\n \"Version\":\n \"a } b\"}");
    game.Tap("closeButton");
    EXPECT_EQ(RemoteConfigProvider::Get().TextOf(keys::SurveyWindowData), R"({"Version":"a } b"})");

    game.Restart();
    Start();
    EXPECT_EQ(diamonds(), 77);
    TesterConfigs::SetEnabled(false);
    game.Restart();
    Start();
    EXPECT_EQ(diamonds(), 30);
}

TEST_F(TestersTest, ListsOfRemoteValuesShareSearchAndStyle) {
    AllowCheats();
    game.Restart();
    Start();
    WindowsManager::OpenWindow<StartingSetupWindow>();
    game.RunFor(0.5);
    game.Tap("styleToggle");
    game.Tap("searchInput");
    game->engine.stage.input.TypeText("chats");
    game.Tap("start");
    game.RunFor(0.5);
    OpenTools("Configuration");
    EXPECT_FALSE(dynamic_cast<Toggle&>(*game.Find("styleToggle")).IsOn());
    EXPECT_EQ(dynamic_cast<TextField&>(*game.Find("searchInput")).GetText(), "chats");
}

TEST_F(TestersTest, EditorWritesPricesAsPlainNumbers) {
    game.Start();
    std::string applied;
    const auto edit = [&applied](const std::string& text) {
        JsonEditor::Edit("Prices", text, [&applied](const std::string& result) { applied = result; });
    };
    edit(R"({"pack":9.9E-1,"sums":[5E0,1E300,3]})");
    auto& field = dynamic_cast<TextField&>(*game.Find("inputField"));
    EXPECT_EQ(field.GetText(), "{\n    \"pack\": 0.99,\n    \"sums\": [5.0,1e+300,3]\n}");
    field.SetText("{\n    \"pack\": 1.99\n}");
    game.Tap("closeButton");
    EXPECT_EQ(applied, R"({"pack":1.99})");
    applied = "";
    game.RunFor(0.5);  // or the next tap is the second one of a double tap
    edit(R"({"pack": 0.99})");
    game.Tap("closeButton");
    EXPECT_EQ(applied, "") << "closing without an edit must not change the value";
}

TEST_F(TestersTest, WipeResetsOnlyThisPlayer) {
    AllowCheats();
    game.Restart();
    Start();
    CloudTree::Get().Root().Child("users").Child("somebody").Write("else");
    UserData::Get().currencyData.diamondsAmount.Set(500);
    UserData::Get().booksSaves.SaveOf("rainy_street").SetCurrentProgress("showDialog7", true);
    const std::string identity = ReadFile(game.folder / "config/device.json").value();
    game.RunFor(0.5);
    TesterData::ApplyAndQuit([] {
        TesterData::RemovePlayer();
        TesterData::WipeDevice();
    });
    EXPECT_TRUE(Engine::IsClosing());
    game.Restart();
    Start();
    EXPECT_EQ(UserData::Get().currencyData.diamondsAmount, 30);
    EXPECT_EQ(UserData::Get().booksSaves.SaveOf("rainy_street").CurrentProgress(), "start");
    EXPECT_EQ(CloudTree::Get().Root().Child("users").Child("somebody").Read(), "else");
    EXPECT_EQ(ReadFile(game.folder / "config/device.json"), identity);
}

TEST_F(TestersTest, InvalidDateIsRejected) {
    game.Start();
    game.RunFor(1);
    WindowsManager::OpenWindow<TimeSetupWindow>();
    game.RunFor(0.5);
    const auto field = [&](const char* name) -> TextField& { return dynamic_cast<TextField&>(*game.Find(name)); };
    const auto set = [&](const char* year, const char* month, const char* day) {
        field("yearField").SetText(year);
        field("monthField").SetText(month);
        field("dayField").SetText(day);
    };
    set("2027", "1", "31");
    game.Tap("plusMonth");
    EXPECT_EQ(field("dayField").GetText(), "28");
    set("2027", "2", "31");
    game.Tap("plusDay");  // counts from the last day of February
    EXPECT_EQ(field("monthField").GetText() + "/" + field("dayField").GetText(), "3/1");
    game.Tap("minusDay");
    game.Tap(field("hourField"));
    field("hourField").SetText("24");
    game.Tap(field("yearField"));
    EXPECT_EQ(field("hourField").GetText(), "23");
    set("2027", "2", "31");
    game.Tap("yesButton");
    game.RunFor(0.5);
    EXPECT_EQ(field("dayField").GetText(), "28");
    EXPECT_EQ(LocalSettings::lastInputLocalTime.Get(), "");
    game.Picture("tester_time");
    game.Tap("yesButton");
    game.RunFor(0.5);
    EXPECT_THAT(LocalSettings::lastInputLocalTime.Get(), testing::StartsWith("\"2027-02-28T"));
    EXPECT_FALSE(WindowsManager::IsWindowOpen<TimeSetupWindow>());
}

TEST_F(TestersTest, CrashesOfTestersAreReportedOnlyOnRequest) {
    AllowCheats();
    game.Restart();
    Start();
    spdlog::error("This error is not reported");
    EXPECT_THAT(game.Errors(), testing::Not(Contains(HasSubstr("This error is not reported"))));
    WindowsManager::OpenWindow<StartingSetupWindow>();
    game.RunFor(0.5);
    game.Tap("crashReportsToggle");
    game.Restart();
    Start();
    OpenTools("Main");
    EXPECT_THROW(game.Tap("throwException"), std::runtime_error);
    EXPECT_THAT(game.Errors(), Contains(HasSubstr("A tester has triggered this crash")));
}

TEST_F(TestersTest, DeletedPlayerLeavesNoData) {
    AllowCheats();
    game.Restart();
    Start();
    UserData::Get().retentionData.userMail.Set("ann@example.org");
    const std::string id = CloudAccounts::Get().UserId();
    RunRow("deleteUser");
    game.RunFor(0.5);
    game.Restart();
    EXPECT_EQ(CloudTree::Get().Root().Child("users").Child(id).Read(), std::nullopt);
}

TEST_F(TestersTest, GrantedMembershipCountsAsTried) {
    AllowCheats();
    game.SetRemoteValue("EnablePremiumForCheapUsers", "1");
    game.Restart();
    Start();
    ASSERT_TRUE(PremiumSubForCheapUsers::GetDue());
    RunRow("subscribePremium");
    game.Restart();  // ends the membership, because the store doesn't know it
    Start();
    EXPECT_FALSE(UserData::Get().premiumData.isSubscriber);
    EXPECT_FALSE(PremiumSubForCheapUsers::GetDue());
}

TEST_F(TestersTest, PurchaseLinkOpensThePurchaseWindow) {
    AllowCheats();
    game.Restart();
    Start();
    RunRow("OpenPurchaseLink");
    EXPECT_TRUE(game.RunUntil([] { return WindowsManager::IsWindowOpen<EditorPurchaserWindow>(); }, 10));
}

TEST_F(TestersTest, UnusedFilesCanBeCleared) {
    AllowCheats();
    game.Restart();
    Start();
    const auto bundles = [this] {
        game->engine.jobs.WaitUntilIdle();  // running jobs may change the folder
        std::vector<std::filesystem::path> files;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(game.folder / "device/bundles"))
            if (entry.is_regular_file()) files.push_back(entry.path());
        return files;
    };
    ASSERT_FALSE(bundles().empty());
    for (const std::filesystem::path& file : bundles())
        last_write_time(file, std::chrono::file_clock::now() - std::chrono::days(30));
    RunRow("ClearCache");
    EXPECT_TRUE(bundles().empty());
}

}  // namespace
}  // namespace Quenvel
