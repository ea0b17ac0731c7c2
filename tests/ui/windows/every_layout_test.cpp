#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <regex>
#include <set>

#include "engine/storage/files.h"
#include "engine/view/attributes.h"
#include "engine/view/kinds.h"
#include "engine/view/layouts.h"
#include "tests/support/test_game.h"

namespace Quenvel {
namespace {

// A word in a layout that nobody knows does nothing and says nothing. This finds it in every layout, opened or not.
class EveryLayoutTest : public testing::Test {
  protected:
    TestGame game;
    std::set<std::string, std::less<>> quoted;    // every word that stands in quotes in the code
    std::set<std::string, std::less<>> settings;  // what panels read by a member of their own
    std::set<std::string> unknown;

    void SetUp() override {
        const auto collect = [](const std::string& code, const std::regex& word, auto& words) {
            for (std::sregex_iterator found(code.begin(), code.end(), word), end; found != end; ++found)
                words.insert((*found)[1]);
        };
        EachFile([&](const std::filesystem::path& file) {
            if (file.extension() != ".h" && file.extension() != ".cpp") return;
            const std::string code = *ReadFile(file);
            collect(code, std::regex(R"re("(\w+)")re"), quoted);
            // States may be called like the values of an enumeration.
            std::set<std::string> enumerations;
            collect(code, std::regex(R"re(BOOST_DESCRIBE_ENUM\(([^)]+)\))re"), enumerations);
            for (const std::string& values : enumerations) collect(values, std::regex(R"re((\w+))re"), quoted);
            collect(code, std::regex(R"re(Setting<.+> \w+\{this, "(\w+)")re"), settings);
        });
        // These wait for their features.
        settings.insert({"legal", "legalFooter", "pulled", "atRest"});
    }

    static void EachFile(const std::function<void(const std::filesystem::path&)>& visit) {
        for (const auto& file : std::filesystem::recursive_directory_iterator(GameProcess::ResourceFolder() / "src"))
            visit(file.path());
    }

    void Check(Node& node) {
        if (const auto& part = node.Part())
            for (const auto& [word, value] : part->attributes) Check(node, word, value);
        if (const Template* const original = dynamic_cast<const Template*>(&node))
            Check(*Layouts::Build(original->Part()));
        for (Node* const inner : node.Nodes()) Check(*inner);
    }

    void Check(Node& node, std::string_view word, const boost::json::value& value) {
        const auto miss = [&](std::string_view what) {
            unknown.insert(fmt::format("{}: {}", node.Part()->line, what));
        };
        if (node.Attributes().contains(word) || settings.contains(word)) return;
        if (!value.is_object()) {
            if (!FindBehaviour(word)) miss(word);
            return;
        }
        // The settings of a behaviour, or a state: what changes with it is said in attributes.
        const bool isState = !FindBehaviour(word);
        if (isState && !quoted.contains(word)) miss(word);
        for (const auto& [inner, content] : value.get_object())
            if (isState ? !node.Attributes().contains(inner) : !quoted.contains(inner))
                miss(fmt::format("{} = {{ {} }}", word, std::string_view(inner)));
    }
};

TEST_F(EveryLayoutTest, SaysOnlyWhatSomebodyKnows) {
    EachFile([this](const std::filesystem::path& file) {
        if (file.extension() != ".lua" || file.parent_path().filename() == "style") return;
        const std::unique_ptr<Node> root = Layouts::Get().Build(file.stem());
        EXPECT_NE(root->Part()->line, "") << file << " is faulty, see the log";
        Check(*root);
    });
    EXPECT_THAT(unknown, testing::IsEmpty()) << "./play --words lists what layouts know";
}

}  // namespace
}  // namespace Quenvel
