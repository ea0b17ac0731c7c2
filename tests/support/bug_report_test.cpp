#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "core/config/remote_config_provider.h"
#include "core/scenes/scenes_service.h"
#include "engine/net/json_lines.h"
#include "engine/storage/files.h"
#include "engine/view/text_field.h"
#include "library/menu/books_menu_window.h"
#include "library/menu/rate_early_access_book_window.h"
#include "platform/support_desk.h"
#include "story/chapter/early_exit_rate_window.h"
#include "support/report_bug_window.h"
#include "tests/story/chapter/reader.h"
#include "tests/ui/windows/every_window.h"
#include "ui/loading/loading_window.h"
#include "userdata/local_settings.h"

namespace Quenvel {
namespace {

using testing::Contains;
using testing::HasSubstr;
using testing::Not;

const EveryWindow windows[] = {
    {"ReportBugWindow", [] { WindowsManager::OpenWindow<ReportBugWindow>(); }},
    {"ReportBugInfoWindow", [] { WindowsManager::OpenWindow<ReportBugInfoWindow>(true); }},
};

class BugReportTest : public testing::Test {
  protected:
    StoryGame game;

    void SetUp() override {
        WindowsManager::CloseAllWindows();
        game.RunFor(0.5);
    }
    void Open() {
        WindowsManager::OpenWindow<ReportBugWindow>("test");
        game.RunFor(0.5);
    }
    void Report(std::initializer_list<const char*> problems) {
        Open();
        for (const char* const problem : problems) game.Tap(problem);
        game.Tap("submitButton");
        game.RunFor(3.5);
    }
    std::vector<json::value> Reports() const {
        std::vector<json::value> reports;
        for (const json::value& line : ReadJsonLines(game.folder / "cloud" / "outbox" / "support.jsonl"))
            reports.push_back(line.at("body"));
        return reports;
    }
    bool CanSend() { return dynamic_cast<Button&>(*game.Find("submitButton")).IsEnabled(); }
};

TEST_F(BugReportTest, ProblemsAreSentInTheOrderOfSelection) {
    int closed = 0;
    WindowsManager::OpenWindow<ReportBugWindow>("test", [&closed] { ++closed; });
    game.RunFor(0.5);
    EXPECT_FALSE(CanSend());
    for (const char* const problem : {"text", "background", "sound", "background"}) game.Tap(problem);
    game.Tap("submitButton");
    game.RunFor(1);
    game.Picture("report_sending");
    EXPECT_FALSE(WindowsManager::IsWindowOpen<ReportBugInfoWindow>()) << "the animation must be visible";
    game.RunFor(2.5);
    ASSERT_TRUE(WindowsManager::IsWindowOpen<ReportBugInfoWindow>());
    EXPECT_FALSE(WindowsManager::IsWindowOpen<ReportBugWindow>());
    EXPECT_EQ(closed, 0);
    game.Tap("okayButton");
    game.RunFor(0.5);
    EXPECT_EQ(closed, 1);

    const json::value report = Reports().at(0);
    EXPECT_EQ(ToJson(report.at("issues")), R"([{"type":"Text"},{"type":"Sound"}])");
    const json::object outsideOfABook{{"book", ""},        {"chapter", 0},       {"dialogue", 0},
                                      {"dialog_text", ""}, {"localization", ""}, {"luaFileName", ""}};
    for (const auto& [key, value] : outsideOfABook) EXPECT_EQ(report.at(key), value) << key;
    EXPECT_TRUE(game.RunUntil([this] { return std::ranges::count(game.EventNames(), "bug_report_2") == 2; }, 10));
}

TEST_F(BugReportTest, DescriptionReplacesCheckBoxesAndSurvivesARestart) {
    Open();
    game.Tap("sound");
    game.Tap("other");
    EXPECT_EQ(game.Find("sound"), nullptr);
    EXPECT_FALSE(CanSend());
    game.Tap("messageInput");
    game->engine.stage.input.TypeText("The cat speaks Latin");
    game.RunFor(0.1);
    EXPECT_TRUE(CanSend());
    game.Picture("report_words");

    game.Restart();
    game.Begin();
    Report({"other"});
    EXPECT_EQ(ToJson(Reports().at(0).at("issues")), R"([{"type":"Other","value":"The cat speaks Latin"}])");
    game.RunFor(5);
    for (const json::object& event : game.Events()) EXPECT_THAT(ToJson(event), Not(HasSubstr("Latin")));
    EXPECT_THAT(game.EventNames(), Contains("bug_report_2"));
}

TEST_F(BugReportTest, ReportContainsTheTextOnTheScreen) {
    Reader reader(game);
    reader.Open("two_letters", 0);
    ASSERT_TRUE(reader.ReadOn("showDialog3"));
    game.RunFor(1);
    const std::string line = BugReport::Screen::Get().line();
    BugReport::Screen::Get().answers = [] { return std::vector<std::string>{"Go home", "Stay"}; };
    Open();
    game.Picture("report_in_book");
    game.Tap("text");
    game.Tap("submitButton");
    game.RunFor(3.5);
    const json::value report = Reports().at(0);
    EXPECT_EQ(report.at("book"), "two_letters");
    EXPECT_EQ(report.at("chapter"), 1);
    EXPECT_EQ(report.at("dialog_text").as_string(), line + "; choice1: Go homechoice2: Stay");
    EXPECT_EQ(report.at("localization"), "en");
    EXPECT_THAT(std::string(report.at("luaFileName").as_string()), HasSubstr("two_letters"));
}

TEST_F(BugReportTest, FailedReportCanBeSentAgain) {
    SupportDesk::Get().forced = HttpResponse{.status = 500, .error = "no answer"};
    Report({"sound", "text"});
    EXPECT_THAT(game.Texts(), Contains("The letter came back"));
    SupportDesk::Get().forced.reset();
    game.Tap("sendAgainButton");
    game.RunFor(4);
    EXPECT_TRUE(WindowsManager::IsWindowOpen<ReportBugInfoWindow>());
    EXPECT_EQ(ToJson(Reports().back().at("issues")), R"([{"type":"Sound"},{"type":"Text"}])");
    game.RunFor(5);  // sends the events
    EXPECT_THAT(ReadFile(game.folder / "cloud/outbox/cloud_analytics.jsonl").value_or(""),
                HasSubstr(R"(["extra","Network error has occured: no answer"])"));
}

TEST_F(BugReportTest, ReportWithoutAServerIsNotCounted) {
    RemoteConfigProvider::Get().Override(keys::BugReportData, "none");
    Report({"sound"});
    EXPECT_THAT(game.Texts(), Contains("The letter came back"));
    game.RunFor(5);
    EXPECT_THAT(game.EventNames(), Not(Contains("bug_report_2")));
}

TEST_F(BugReportTest, FormStaysInFrontOfTheNextScene) {
    Open();
    ScenesService::Get().LoadMenuScene();
    ASSERT_TRUE(game.RunUntil([] { return WindowsManager::IsWindowOpen<BooksMenuWindow>(); }));
    game.RunFor(1);
    game.Tap("sound");
    EXPECT_TRUE(CanSend());
}

TEST_F(BugReportTest, OnlyFiveReportsPerRunAreSent) {
    SupportDesk::Get().forced = HttpResponse{.status = 500};
    Report({"sound"});  // a failed report doesn't count
    WindowsManager::GetTopWindow()->Close();
    game.RunFor(0.5);
    WindowsManager::GetOpenWindow<ReportBugWindow>()->Close();
    SupportDesk::Get().forced.reset();
    for (int i = 0; i < 6; ++i) {
        Report({"sound"});
        EXPECT_EQ(game.Find("infoLabel") &&
                      std::ranges::count(game.Texts(), "Reports like yours are how mistakes get found."),
                  i < 5);
        game.Tap("okayButton");
        game.RunFor(0.5);
    }
    EXPECT_EQ(Reports().size(), 6);
}

TEST_F(BugReportTest, StuckLoadingCanBeReported) {
    RemoteConfigProvider::Get().Override(keys::EnableBugReport, "0");  // hides only the button in books
    LoadingWindow& loading = WindowsManager::OpenWindow<LoadingWindow>("test");
    game.RunFor(29);
    EXPECT_EQ(game.Find("reportButton"), nullptr);
    game.RunFor(2);
    game.Picture("loading_hangs");
    game.Tap("reportButton");
    game.Tap("reportButton");
    game.RunFor(0.5);
    ASSERT_TRUE(WindowsManager::IsWindowOpen<ReportBugWindow>());
    game.Tap("sound");
    loading.Close();  // loading finishes after all, and the scene changes
    WindowsManager::CloseAllWindows();
    game.RunFor(0.5);
    EXPECT_TRUE(CanSend());
}

TEST_F(BugReportTest, DescriptionIsKeptIfTheReportLimitIsReached) {
    LocalSettings::ThisRun().reportForSessionCount = 5;
    Open();
    game.Tap("other");
    game.Tap("messageInput");
    game->engine.stage.input.TypeText("The cat speaks Latin");
    game.Tap("submitButton");
    game.RunFor(3.5);
    game.Tap("okayButton");
    game.RunFor(0.5);
    Open();
    game.Tap("other");
    EXPECT_EQ(dynamic_cast<TextField&>(*game.Find("messageInput")).GetText(), "The cat speaks Latin");
}

TEST_F(BugReportTest, DescriptionThatWasNotSentIsKept) {
    const auto write = [this](const char* words) {
        game.Tap("other");
        game.Tap("messageInput");
        game->engine.stage.input.TypeText(words);
    };
    const auto kept = [this] {
        game.Tap("okayButton");
        game.RunFor(0.5);
        Open();
        game.Tap("other");
        return dynamic_cast<TextField&>(*game.Find("messageInput")).GetText();
    };
    Open();
    write("The cat speaks Latin");
    game.Tap("other");  // reports only the sound after all
    game.RunFor(0.7);   // otherwise the next tap would count as a double tap
    game.Tap("sound");
    game.Tap("submitButton");
    game.RunFor(3.5);
    EXPECT_EQ(kept(), "The cat speaks Latin");
    game.Tap("submitButton");
    game.RunFor(3.5);
    EXPECT_EQ(kept(), "");
}

TEST_F(BugReportTest, FeedbackOnABookIsSentToTheSupportTeam) {
    const auto write = [this](const char* words) {
        game.RunFor(0.6);
        game.Tap("2");
        game.Tap("feedbackInputField");
        game->engine.stage.input.TypeText(words);
        game.Tap("submitButton");
        game.RunFor(1);
        ASSERT_FALSE(Reports().empty());
        EXPECT_THAT(ToJson(Reports().back()), HasSubstr(words));
    };
    WindowsManager::OpenWindow<EarlyExitRateWindow>("test");
    write("More trains");
    WindowsManager::OpenWindow<RateEarlyAccessBookWindow>({}, "test");
    write("Fewer trains");
    game.RunFor(5);
    EXPECT_THAT(game.EventNames(), Not(Contains("bug_report_2")));
}

TEST_F(BugReportTest, FeedbackFromTheLibraryNamesTheBook) {
    Reader(game).Open("two_letters", 0);
    ScenesService::Get().LoadMenuScene();
    ASSERT_TRUE(game.RunUntil([] { return WindowsManager::IsWindowOpen<BooksMenuWindow>(); }));
    BugReport().SendFeedback("Fewer trains");
    game.RunFor(1);
    ASSERT_FALSE(Reports().empty());
    EXPECT_EQ(Reports().back().at("book"), "two_letters");
}

TEST_F(BugReportTest, FeedbackInFlightIsNotSentAgainWithTheNext) {
    BugReport().SendFeedback("More trains");
    BugReport().SendFeedback("Fewer ferries");
    game.RunFor(1);
    ASSERT_EQ(Reports().size(), 2);
    EXPECT_THAT(ToJson(Reports().back()), HasSubstr("Fewer ferries"));
}

TEST_F(BugReportTest, UnsentFeedbackIsSentOnceAtTheNextStart) {
    LocalSettings::ThisRun().reportForSessionCount = 5;
    Http::Get().SetReachable(false);
    BugReport().SendFeedback("More trains");
    game.RunFor(1);
    EXPECT_TRUE(Reports().empty());
    for (int start = 0; start < 2; ++start) {
        game.Restart();
        game.Begin();
        game.RunFor(1);
        ASSERT_EQ(Reports().size(), 1);
        EXPECT_THAT(ToJson(Reports().front()), HasSubstr("More trains"));
    }
}

}  // namespace
}  // namespace Quenvel
