#include <gtest/gtest.h>
#include <unistd.h>

#include <fstream>

#include "source_folder.h"

namespace Quenvel {
namespace {

// Runs tools/check_chapter.lua, with which writers check their chapters. Drafts are written to a temporary folder, with
// their bundle.json beside them.
class ChaptersTest : public testing::Test {
  protected:
    ChaptersTest() {
        std::filesystem::create_directories(folder);
        const auto program = std::filesystem::read_symlink("/proc/self/exe").replace_filename("quenvel");
        std::system(fmt::format("'{}' --words > '{}/words.lua'", program.string(), folder.string()).c_str());
    }
    ~ChaptersTest() override { std::filesystem::remove_all(folder); }

    std::string Check(const std::string& scripts) const {
        const std::string command =
            fmt::format("cd '{}' && WORDS='{}/words.lua' lua5.4 tools/check_chapter.lua {} 2>&1", QUENVEL_SOURCE_DIR,
                        folder.string(), scripts);
        const std::unique_ptr<FILE, int (*)(FILE*)> checker{popen(command.c_str(), "r"), pclose};
        std::string findings;
        for (int character = fgetc(checker.get()); character != EOF; character = fgetc(checker.get()))
            findings += static_cast<char>(character);
        return findings;
    }
    std::string CheckDraft(const std::string& record, const std::vector<std::string>& blocks) const {
        std::ofstream(folder / "bundle.json") << record;
        std::ofstream script(folder / "draft.lua");
        script << "function start()\n  dialogs.SaveProgress(\"start\")\n  await(dialogs.StartMusic(\"waltz\"))\n"
                  "  await(dialogs.StartAmbient(\"city_rain\"))\n  await(dialogs.ShowBackground(\"cafe\"))\n"
                  "  return showDialog1()\nend\n";
        for (std::size_t i = 0; i < blocks.size(); ++i)
            script << fmt::format("function showDialog{0}()\n  dialogs.SaveProgress(\"showDialog{0}\")\n  {1}\nend\n",
                                  i + 1, blocks[i]);
        script.close();
        return Check(fmt::format("-d '{}/draft.lua'", folder.string()));
    }

    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / fmt::format("quenvel-draft-{}", getpid());
    const std::string end = "await(dialogs.ShowMiddleDialog(\"The end.\"))\n  dialogs.EndDialog(0, \"\")";
};

TEST_F(ChaptersTest, AllChaptersPass) { EXPECT_EQ(Check("content/books/*_chapter_*/*.lua"), ""); }

TEST_F(ChaptersTest, ReportsWhatTheRecordLacks) {
    const std::string findings =
        CheckDraft(R"({"BookChapter": {"HeroBundles": [{"Ids": ["MAINHERO"], "BundleName": "hero_main"}]}})",
                   {"await(dialogs.ShowDialog(\"Hello.\", \"Mia\", \"smile\", \"Right\"))\n  return showDialog2()",
                    "await(dialogs.ShowItemSelection({ { id=\"glove\", nextBlock=showDialog3 } }))", end});
    EXPECT_NE(findings.find("no hero Mia"), std::string::npos) << findings;
    EXPECT_NE(findings.find("no ChapterItemsBundle"), std::string::npos) << findings;
    EXPECT_NE(findings.find("no BackgroundBundle"), std::string::npos) << findings;
}

TEST_F(ChaptersTest, ReportsUnknownStagePosition) {
    const std::string findings = CheckDraft(
        "{}", {"await(dialogs.ShowDialog(\"Hello.\", \"Adam\", \"smile\", \"Offscreen Left\"))\n  return showDialog2()",
               end});
    EXPECT_NE(findings.find("no stage position Offscreen Left"), std::string::npos) << findings;
}

TEST_F(ChaptersTest, EventWithParametersCanStandAnywhereInABlock) {
    EXPECT_EQ(CheckDraft("{}", {"dialogs.SendAnalytics(\"rain\", { { place=\"cafe\" } })\n"
                                "  await(dialogs.ShowMiddleDialog(\"It rains.\"))\n  return showDialog2()",
                                end}),
              "");
}

TEST_F(ChaptersTest, SelectionsOfferKnownLooksAndWhatTheHeroWears) {
    const std::string findings = CheckDraft(
        "{}", {"await(dialogs.HeroClothBranch(\"MAINHERO\", { { name=\"current\", nextBlock=showDialog2 }, "
               "{ name=\"main_dress_red\", nextBlock=showDialog2 } }))",
               "await(dialogs.HeroHairSelection(\"MAINHERO\", { { name=\"current\", nextBlock=showDialog3 }, "
               "{ name=\"front_main_updo\", nextBlock=showDialog3 }, { name=\"updo\", nextBlock=showDialog3 } }))",
               end});
    EXPECT_NE(findings.find("no hair updo"), std::string::npos) << findings;
    EXPECT_EQ(std::ranges::count(findings, '\n'), 1) << findings;
}

TEST_F(ChaptersTest, ReportsPathsOnWhichPlayersPayTwice) {
    const auto asks = [](const char* answers) {
        return fmt::format("await(dialogs.ShowDialog(\"Well?\", \"MAINHERO\", \"smile\", \"Left\", {{ {} }}))",
                           answers);
    };
    const std::vector<std::string> blocks{
        asks("{ id=1, type=\"Free\", text=\"Left\", nextBlock=showDialog2 }, "
             "{ id=2, type=\"Free\", text=\"Right\", nextBlock=showDialog3 }"),
        asks("{ id=1, type=\"Free\", text=\"No\", nextBlock=showDialog3 }, "
             "{ id=2, type=\"Premium\", priceDiamond=15, text=\"Yes\", nextBlock=showDialog3 }"),
        asks("{ id=1, type=\"Free\", text=\"No\", nextBlock=showDialog4 }, "
             "{ id=2, type=\"Premium\", priceDiamond=15, text=\"Yes\", nextBlock=showDialog4 }"),
        end};
    const std::string findings = CheckDraft("{}", blocks);
    EXPECT_NE(findings.find("showDialog3: some paths lead here through more paid choices"), std::string::npos)
        << findings;
}

TEST_F(ChaptersTest, ReportsMarkersThatPlayersWouldSee) {
    const std::string findings =
        CheckDraft("{}", {"await(dialogs.ShowMiddleDialog(\"[thought]Rain.\"))\n  return showDialog2()", end});
    EXPECT_NE(findings.find("unknown marker: [thought]Rain."), std::string::npos) << findings;
}

}  // namespace
}  // namespace Quenvel
