#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <regex>
#include <set>

#include "engine/storage/files.h"
#include "engine/view/attributes.h"
#include "engine/view/layouts.h"
#include "engine/view/node_kinds.h"
#include "tests/helpers/test_game.h"

namespace Quenvel {
namespace {

// An unknown attribute in a layout is ignored silently. This test checks the attributes of all layouts.
class EveryLayoutTest : public testing::Test {
  protected:
    TestGame game;
    std::set<std::string, std::less<>> quoted;    // all words in quotes in the code
    std::set<std::string, std::less<>> settings;  // attributes that panels read with a `Setting`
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
            // States can be named after the values of an enumeration.
            std::set<std::string> enumerations;
            collect(code, std::regex(R"re(BOOST_DESCRIBE_ENUM\(([^)]+)\))re"), enumerations);
            for (const std::string& values : enumerations) collect(values, std::regex(R"re((\w+))re"), quoted);
            collect(code, std::regex(R"re(Setting<.+> \w+\{this, "(\w+)")re"), settings);
        });
        // Accepted even without a `Setting`.
        settings.insert({"legal", "legalFooter", "pulled", "atRest"});
    }

    static void EachFile(const std::function<void(const std::filesystem::path&)>& visit) {
        for (const auto& file : std::filesystem::recursive_directory_iterator(GameProcess::ResourceFolder() / "src"))
            visit(file.path());
    }

    void Check(Node& node) {
        if (const Template* const original = dynamic_cast<const Template*>(&node))
            return Check(*Layouts::Build(original->Part()));
        if (const auto& part = node.Part())
            for (const auto& [word, value] : part->attributes) Check(node, word, value);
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
        // An object contains either the settings of a behaviour or the attributes that a state changes.
        const bool isState = !FindBehaviour(word);
        if (isState && !quoted.contains(word)) miss(word);
        for (const auto& [inner, content] : value.get_object())
            if (isState ? !node.Attributes().contains(inner) : !quoted.contains(inner))
                miss(fmt::format("{} = {{ {} }}", word, std::string_view(inner)));
    }
};

TEST_F(EveryLayoutTest, UsesOnlyKnownAttributes) {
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
