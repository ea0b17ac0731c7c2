#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <fstream>
#include <regex>

#include "core/game_manager.h"
#include "engine/text/json.h"
#include "tests/helpers/test_game.h"
#include "ui/localization/language_windows.h"
#include "ui/localization/text_localize_component.h"
#include "ui/settings/settings_window.h"
#include "ui/windows/windows_manager.h"
#include "userdata/local_settings.h"

namespace Quenvel {
namespace {

using testing::Contains;

std::string ReadAll(const std::filesystem::path& file) {
    std::ifstream in(file);
    return {std::istreambuf_iterator<char>(in), {}};
}

// Checks that every text exists in all three languages with the same placeholders, and that every key used in layouts,
// code and content exists.
TEST(TranslationsTest, EveryTextExistsInEveryLanguage) {
    const std::filesystem::path root = GameProcess::ResourceFolder();
    const std::regex placeholder(R"(\{\d[^}]*\})"), used(R"re(\bTXT_[A-Z0-9_]+|"TAP_TO")re");
    const auto placeholders = [&placeholder](const std::string& text) {
        std::multiset<std::string> found;
        for (std::sregex_iterator match(text.begin(), text.end(), placeholder), end; match != end; ++match)
            found.insert(match->str());
        return found;
    };
    std::set<std::string> known;
    for (const auto& file : std::filesystem::directory_iterator(root / "content/texts")) {
        const json::value rows = ParseJson(ReadAll(file.path()));
        for (const auto& [key, row] : rows.as_object()) {
            known.emplace(key);
            const std::string english(row.at("en").as_string());
            for (const char* const language : {"en", "es", "de"}) {
                const json::value* const text = row.as_object().if_contains(language);
                ASSERT_TRUE(text && !text->as_string().empty()) << std::string_view(key) << " " << language;
                EXPECT_EQ(placeholders(std::string(text->as_string())), placeholders(english)) << std::string_view(key);
            }
        }
    }
    std::set<std::string> missing;
    const auto checkKeys = [&](const std::string& text) {
        for (std::sregex_iterator match(text.begin(), text.end(), used), end; match != end; ++match) {
            const std::string key = match->str()[0] == '"' ? "TAP_TO" : match->str();
            if (!key.ends_with('_') && !known.contains(key)) missing.insert(key);
        }
    };
    for (const auto& file : std::filesystem::recursive_directory_iterator(root / "content"))
        if (file.path().extension() == ".json") checkKeys(ReadAll(file.path()));
    std::set<std::string> written;  // texts written directly in a layout, which can't be translated
    const std::regex words(R"re(\btext = "[^"]*[A-Za-z]{3}[^"]*")re");
    for (const auto& file : std::filesystem::recursive_directory_iterator(root / "src")) {
        if (file.path().extension() != ".lua" && file.path().extension() != ".cpp") continue;
        const std::string code = ReadAll(file.path());
        const std::filesystem::path folder = file.path().parent_path().filename();
        if (file.path().extension() == ".lua" && folder != "style" && folder != "testing")  // testers read English
            for (std::sregex_iterator match(code.begin(), code.end(), words), end; match != end; ++match)
                written.insert(match->str());
        checkKeys(code);
    }
    EXPECT_THAT(missing, testing::IsEmpty()) << "Add them to a file in content/texts";
    EXPECT_THAT(written, testing::IsEmpty());
}

class LanguageTest : public testing::Test, public Owner {
  protected:
    TestGame game;
    void SetUp() override {
        game.Start();
        game.RunFor(0.5);
    }
};

TEST_F(LanguageTest, ChosenLanguageAppliesImmediatelyAndIsStored) {
    int changes = 0;
    GameManager::Get().LanguageChanged.Connect(this, [&changes] { ++changes; });
    WindowsManager::OpenWindow<SettingsWindow>("menu");
    game.RunFor(0.3);
    game.Tap("languageButton");
    game.RunFor(0.5);
    EXPECT_EQ(changes, 0);  // opening the list changes nothing
    game.Picture("settings_language");
    EXPECT_THAT(game.Texts(), Contains("Language"));

    game.Find("language")->ChangeRules().h = 4000;  // the last row, German, as if it came after many others
    game.Tap("toggle");
    EXPECT_LT(game.Find("toggle")->OnStage().y, Screen::Get().Size().y) << "the list doesn't scroll";
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(Localization::Current().code, "de");
    EXPECT_THAT(game.Texts(), Contains("Sprache"));
    EXPECT_THAT(game.Texts(), Contains("Einstellungen"));
    game.Tap("goBackButton");
    EXPECT_THAT(game.Texts(), Contains("Deutsch"));

    game.Restart();
    game.Start();
    EXPECT_EQ(Localization::Translate("TXT_LANGUAGE"), "Sprache");
    EXPECT_EQ(LocalSettings::lastSelectedLanguage.Get(), "de");
    LocalizationPopUpWindowChecker checker;
    EXPECT_FALSE(static_cast<IPopUp&>(checker).Check());  // the player has chosen the language
}

TEST_F(LanguageTest, LabelIsTranslatedUntilCodeSetsItsText) {
    Node& parent = game->engine.stage.Root();
    Text& label = parent.AddChild<Text>();
    TextLocalizeComponent& localized = label.Add<TextLocalizeComponent>();
    localized.SetTextId("TXT_VERSION", {"7"});
    EXPECT_EQ(label.GetText(), "Version 7");
    Localization::SetLanguage("es");
    EXPECT_EQ(label.GetText(), "Versión 7");
    localized.SetTextId("TXT_NOBODY_WROTE_THIS");
    EXPECT_EQ(label.GetText(), "Versión 7");
    label.SetText("Ann");
    Localization::SetLanguage("de");
    EXPECT_EQ(label.GetText(), "Ann");

    parent.AddChild<Node>().Add<TextLocalizeComponent>().SetTextId("TXT_LOST");
    EXPECT_THAT(game.Errors(), Contains(testing::HasSubstr("TXT_LOST")));
}

TEST_F(LanguageTest, ShortNumbersHaveTheDecimalMarkOfTheLanguage) {
    for (const auto& [language, text] : {std::pair{"en", "1.5K"}, {"de", "1,5K"}}) {
        Localization::SetLanguage(language);
        EXPECT_EQ(Localization::ShortNumber(1500), text);
    }
}

TEST_F(LanguageTest, MissingTranslationOfABookCanBeRequested) {
    BookLanguages book{
        .bookId = "last_ferry", .locales = {"en", "es"}, .chapters = {{"en", "es"}, {"en", "es", "de"}, {"en"}}};
    WindowsManager::OpenWindow<ChooseLanguageWindow>(book, "preview");
    game.RunFor(0.5);
    for (const char* const status : {"(3/3 ch)", "(2/3 ch)", "(1/3 ch)"}) EXPECT_THAT(game.Texts(), Contains(status));
    game.Tap("upvoteButton");  // German is missing
    EXPECT_THAT(game.Texts(), Contains("Requested"));
    EXPECT_THAT(game.Texts(), testing::Not(Contains("Request")));

    game.Tap("applyButton");  // nothing was selected
    game.RunFor(0.5);
    EXPECT_EQ(Localization::Current().code, "en");

    book.bookId = "two_letters";  // the translation was requested only for the other book
    ChooseLanguageWindow& window = WindowsManager::OpenWindow<ChooseLanguageWindow>(book, "preview");
    game.RunFor(0.5);
    EXPECT_THAT(game.Texts(), Contains("Request"));
    std::vector<Node*> toggles;
    const std::function<void(Node&)> collect = [&](Node& node) {
        if (node.name == "toggle" && node.IsActive()) toggles.push_back(&node);
        for (Node* const inner : node.Nodes()) collect(*inner);
    };
    collect(window.Root());
    ASSERT_EQ(toggles.size(), 2u);
    game.Tap(*toggles[1]);
    game.Tap("applyButton");
    game.RunFor(0.5);
    EXPECT_EQ(Localization::Current().code, "es");
}

TEST(LanguageRows, TapOnTheNameChoosesTheLanguage) {
    TestGame game;
    game.Start();
    const auto tapSpanish = [&game] {
        game.RunFor(1);
        Node* name = nullptr;
        const std::function<void(Node&)> visit = [&](Node& node) {
            if (const Text* const text = dynamic_cast<Text*>(&node); text && text->GetText() == "Español") name = &node;
            for (Node* const inner : node.Nodes()) visit(*inner);
        };
        visit(game->engine.stage.Root());
        ASSERT_TRUE(name);
        game.Tap(*name);
        game.RunFor(0.5);
    };
    WindowsManager::OpenWindow<ChooseLanguageWindow>({.bookId = "night_train", .locales = {"en", "es"}}, "");
    tapSpanish();
    game.Tap("applyButton");
    game.RunFor(1);
    EXPECT_EQ(Localization::Current().code, "es");
    Localization::SetLanguage("en");
    game.Tap("profileTab");
    game.RunFor(1);
    game.Tap("languageButton");
    tapSpanish();
    EXPECT_EQ(Localization::Current().code, "es");
}

}  // namespace
}  // namespace Quenvel
