#include <gtest/gtest.h>

#include <ranges>
#include <regex>

#include "engine/storage/files.h"
#include "source_folder.h"

namespace Quenvel {
namespace {

std::vector<std::string> FindAll(const std::string& text, const std::string& pattern) {
    const std::regex regex(pattern);
    std::vector<std::string> found;
    for (std::sregex_iterator match(text.begin(), text.end(), regex), end; match != end; ++match)
        found.push_back((*match)[1]);
    return found;
}

// ARCHITECTURE.md lists the modules from the highest to the lowest. Its row for `src/economy` lists the folders of that
// module from the lowest to the highest.
TEST(Modules, IncludeOnlyLowerModules) {
    const std::string document = *ReadFile(QUENVEL_SOURCE_DIR "/ARCHITECTURE.md");
    const std::string economy = FindAll(document, "\n[|] `src/economy` (.*)").at(0);
    std::vector<std::string> folders;  // the highest first
    for (const std::string& module : FindAll(document, "\n[|] `src/(\\w+)`"))
        if (module == "economy")
            for (const std::string& part : FindAll(economy, "`(\\w+/)`") | std::views::reverse)
                folders.push_back("economy/" + part);
        else
            folders.push_back(module + "/");
    const auto level = [&folders](const std::string& file) {
        return std::ranges::find_if(folders, [&](const std::string& folder) { return file.starts_with(folder); }) -
               folders.begin();
    };

    const std::filesystem::path source = QUENVEL_SOURCE_DIR "/src";
    for (const auto& entry : std::filesystem::recursive_directory_iterator(source)) {
        const std::filesystem::path& path = entry.path();
        if (path.parent_path() == source || (path.extension() != ".h" && path.extension() != ".cpp")) continue;
        const std::string file = path.lexically_relative(source);
        EXPECT_NE(level(file), std::ssize(folders)) << "ARCHITECTURE.md doesn't list the folder of " << file;
        for (const std::string& header : FindAll(*ReadFile(path), "#include \"(.*)\""))
            EXPECT_GE(level(header), level(file)) << file << " includes " << header;
    }
}

}  // namespace
}  // namespace Quenvel
