#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <regex>
#include <set>

#include "engine/storage/files.h"
#include "source_folder.h"

namespace Quenvel {
namespace {

// Returns the names in a list such as "None, Daily = 3, Weekly".
std::set<std::string> NamesIn(const std::string& list) {
    static const std::regex name(R"((?:^|,)\s*(\w+))");
    std::set<std::string> names;
    for (std::sregex_iterator match(list.begin(), list.end(), name), end; match != end; ++match)
        names.insert((*match)[1]);
    return names;
}

// A value that BOOST_DESCRIBE_ENUM doesn't list compiles, but has no name: configured records that use it are skipped.
TEST(Enumerations, DescriptionsListEveryValue) {
    const std::regex comment("//.*"), declaration(R"(enum (?:class )?(\w+)[^{};]*\{([^}]*)\})"),
        description(R"(BOOST_DESCRIBE_(?:NESTED_)?ENUM\((\w+),([^)]*)\))");
    int count = 0;
    for (const auto& file : std::filesystem::recursive_directory_iterator(QUENVEL_SOURCE_DIR "/src")) {
        if (file.path().extension() != ".h" && file.path().extension() != ".cpp") continue;
        std::string code = *ReadFile(file.path());
        if (code.find("BOOST_DESCRIBE_") == std::string::npos) continue;
        code = std::regex_replace(code, comment, "");
        std::map<std::string, std::set<std::string>> declared;
        for (std::sregex_iterator match(code.begin(), code.end(), declaration), end; match != end; ++match)
            declared[(*match)[1]] = NamesIn((*match)[2]);
        for (std::sregex_iterator match(code.begin(), code.end(), description), end; match != end; ++match, ++count)
            EXPECT_EQ(NamesIn((*match)[2]), declared[(*match)[1]]) << (*match)[1] << " in " << file.path().filename();
    }
    EXPECT_GT(count, 20);
}

}  // namespace
}  // namespace Quenvel
