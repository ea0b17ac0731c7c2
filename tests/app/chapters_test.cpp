#include <gtest/gtest.h>
#include <unistd.h>

#include <fstream>

#include "app/game/words.h"
#include "source_folder.h"

namespace Quenvel {
namespace {

// Writers check their chapters with the same tool.
TEST(Chapters, KeepToTheRulesForChapters) {
    const std::filesystem::path words =
        std::filesystem::temp_directory_path() / fmt::format("quenvel-words-{}.lua", getpid());
    std::ofstream list(words);
    PrintWords(list);
    list.close();
    const std::string command =
        fmt::format("cd '{}' && WORDS='{}' lua5.4 tools/check_chapter.lua content/books/*_chapter_*/*.lua 2>&1",
                    QUENVEL_SOURCE_DIR, words.string());
    const std::unique_ptr<FILE, int (*)(FILE*)> checker{popen(command.c_str(), "r"), pclose};
    std::string findings;
    for (int character = fgetc(checker.get()); character != EOF; character = fgetc(checker.get()))
        findings += static_cast<char>(character);
    EXPECT_EQ(findings, "");
    std::filesystem::remove(words);
}

}  // namespace
}  // namespace Quenvel
