#include "tests/ui/windows/every_window.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <regex>
#include <set>

#include "engine/render/text_block.h"
#include "engine/storage/files.h"
#include "engine/text/strings.h"
#include "tests/helpers/test_game.h"
#include "ui/loading/loading_window.h"
#include "ui/loading/splash_window.h"
#include "ui/localization/language_windows.h"
#include "ui/settings/settings_window.h"
#include "ui/widgets/safe_area.h"
#include "ui/windows/messages/message_windows.h"

namespace Quenvel {
namespace {

const EveryWindow windows[] = {
    EveryWindow::Of<MessageWindow>(
        {.title = "Leave Mia on the bench?",
         .text = "Your place in the chapter is kept. She will still be there when you come back.",
         .confirmText = "Keep reading",
         .closeText = "Leave"}),
    EveryWindow::Of<ErrorMessageWindow>(),
    {"AgreeWithTimerWindow", [] { WindowsManager::OpenWindow<AgreeWithTimerWindow>().SetContent("", "", {}); }},
    EveryWindow::Of<NetworkErrorWindow>(),
    {"ImportantDialogWindow",
     [] {
         WindowsManager::OpenWindow<ImportantDialogWindow>(
             "From here on, what you say to Otto decides who waits for you at the harbour.");
     }},
    {"UpdateApplicationWindow", [] { WindowsManager::OpenWindow<UpdateApplicationWindow>(); }, false},
    {"SplashWindow", [] { WindowsManager::OpenWindow<SplashWindow>(); }, false},
    {"LoadingWindow", [] { WindowsManager::OpenWindow<LoadingWindow>().SetTargetProgress(0.4f); }, false},
    {"SettingsWindow", [] { WindowsManager::OpenWindow<SettingsWindow>("menu"); }},
    EveryWindow::Of<ChooseLanguageWindow>(
        {.bookId = "last_ferry", .locales = {"en", "es"}, .chapters = {{"en", "es", "de"}, {"en", "es"}, {"en"}}}),
    EveryWindow::Of<LocalizationPopUpWindow>(),
};

float WidestWord(const Text& text) {
    std::string words = text.GetText();
    if (words.find('<') != std::string::npos) return 0;  // a space can be part of the markup
    for (const std::string end : {" ", "-", "/"}) words = ReplaceAll(words, end, end + "\n");
    return LayOutText(words, text.Style(), 0)->Size().x;
}

class EveryWindowTest : public testing::TestWithParam<EveryWindow> {
  protected:
    static constexpr float scale = 0.5f;
    TestGame game{scale};

    void SetUp() override {
        game.Start();
        WindowsManager::CloseAllWindows();
        game.RunFor(0.5);
        // A background behind the windows.
        Node& scene = game->engine.stage.Root().AddChild<Node>();
        scene.ChangeRules().w = scene.ChangeRules().h = Length::Fill;
        Pic& place = scene.AddChild<Pic>();
        place.ChangeRules().w = place.ChangeRules().h = Length::Fill;
        place.SetPicture("places/park_river");
    }

    // Checks that no text is broken within a word or extends beyond the screen, and that no button is covered by the
    // device's camera or system bars.
    void ExpectFinished(Node& node) {
        if (!node.IsActive() || !node.IsVisible() || dynamic_cast<Scroll*>(&node)) return;
        const Vec screen = Screen::Get().Size();
        if (const Rect at = node.OnStage(); node.TakesTouches() && at.h < screen.y / 2) {
            EXPECT_TRUE(at.y >= SafeArea::Get().Top() && at.y + at.h <= screen.y - SafeArea::Get().Bottom())
                << node.name << " reaches from " << at.y << " to " << at.y + at.h
                << ", under the camera or a system bar";
        }
        if (Text* const text = dynamic_cast<Text*>(&node); text && !text->GetText().empty()) {
            const Rect at = text->OnStage();
            EXPECT_TRUE(Rect(0, 0, screen.x, screen.y).Grown(0.5f).Intersection(at) == at)
                << text->GetText() << " extends beyond the screen: " << at.x << " " << at.y << ", " << at.w << " x "
                << at.h;
            const bool isForTesters = GetParam().name == "StartingSetupWindow";  // its option names are very long
            EXPECT_TRUE(isForTesters || WidestWord(*text) <= text->Place().w + 1)
                << text->GetText() << " is broken within a word";
        }
        for (Node* const inner : node.Nodes()) ExpectFinished(*inner);
    }

    static void ExpectConnectedButtons(Node& node) {
        if (!node.IsActive() || !node.IsVisible()) return;
        if (const Button* const button = dynamic_cast<Button*>(&node); button && button->IsEnabled()) {
            const Toggle* const toggle = dynamic_cast<const Toggle*>(button);
            EXPECT_TRUE(button->Tapped.HasHandlers() || (toggle && toggle->Changed.HasHandlers()) ||
                        !button->IsInteractive())
                << "a tap on " << button->name << " does nothing";
        }
        for (Node* const inner : node.Nodes()) ExpectConnectedButtons(*inner);
    }

    // Checks that no card covers the face of a figure.
    static void ExpectFreeFaces(Node& root) {
        std::vector<Rect> faces;
        std::vector<Node*> papers;
        const std::function<void(Node&)> visit = [&](Node& node) {
            if (!node.IsActive() || !node.IsVisible()) return;
            const Rect at = node.OnStage();
            if (node.Rules().ratio == 1000.f / 560)
                faces.push_back({at.x + at.w * 0.35f, at.y + at.h * 0.08f, at.w * 0.3f, at.h * 0.27f});
            if (node.GetLook().shadowOpacity > 0) papers.push_back(&node);
            for (Node* const inner : node.Nodes()) visit(*inner);
        };
        visit(root);
        for (const Rect& face : faces)
            for (const Node* const paper : papers)
                EXPECT_TRUE(face.Intersection(paper->OnStage()).IsEmpty())
                    << paper->name << " begins at " << paper->OnStage().y << " and covers a face that ends at "
                    << face.y + face.h;
    }

    // Checks a tablet, a long phone with a camera in its screen, and the size in between.
    void ExpectFinishedInAllShapes(DefaultWindow& window, const std::string& language) {
        for (const float height : {1440.f, 2400.f, 1920.f}) {
            SCOPED_TRACE(height);
            const bool isLong = height > 2000;
            SafeArea::Get().Set(isLong ? 100 : 0, isLong ? 60 : 0);
            game->engine.screen.Resize(Vec{1080, height} * scale);
            game.RunFor(0.1);
            ExpectFinished(window.Root());
            ExpectFreeFaces(window.Root());
            game.Picture(fmt::format("{}_{}_{}", GetParam().name, language, height));
        }
    }
};

TEST_P(EveryWindowTest, OpensClosesInEveryWayAndOpensAgain) {
    enum class Way { Code, BackKey, Button };
    const EveryWindow& row = GetParam();
    const std::ptrdiff_t earlierErrors = std::ssize(game.Errors());
    for (const std::string language : {"en", "de"})
        for (const auto& [way, wayName] :
             {std::pair{Way::Code, "by code"}, {Way::BackKey, "by the back key"}, {Way::Button, "by its button"}}) {
            SCOPED_TRACE(fmt::format("{}, {}", language, wayName));
            Localization::SetLanguage(language);
            row.open();
            game.RunFor(0.9);
            DefaultWindow* const window = WindowsManager::GetTopWindow();
            ASSERT_TRUE(window);
            EXPECT_EQ(ShortTypeName(typeid(*window)), row.name);
            EXPECT_TRUE(Layouts::Get().Has(LayoutNameOf(typeid(*window))));
            if (way == Way::Code) ExpectFinishedInAllShapes(*window, language);
            ExpectConnectedButtons(window->Root());
            const bool isTold = way == Way::BackKey ||
                                (way == Way::Button && window->closeButton.Exists() && window->closeButton->IsActive());
            int closed = 0;
            window->onClosed = [&closed] { ++closed; };
            if (way == Way::BackKey) game.Press(Key::Escape);
            if (way == Way::BackKey && closed == 0) game.Press(Key::Escape);  // the first press may only leave a field
            if (way == Way::Button && isTold) game.Tap(*window->closeButton);
            game.RunFor(0.6);
            EXPECT_EQ(closed, isTold && row.canClose ? 1 : 0);
            if (closed == 0) {
                window->Close();
                game.RunFor(0.6);
            }
            EXPECT_EQ(closed, 1);
            // Some windows lead to the library or to a book.
            const DefaultWindow* const top = WindowsManager::GetTopWindow();
            const std::string next = top ? ShortTypeName(typeid(*top)) : "";
            EXPECT_TRUE(next.empty() || next == "BooksMenuWindow" || next == "BookPreviewWindow" ||
                        next == "EmailSubscriptionWindow" ||  // a pop-up in the library
                        next == "ChatsListWindow" || next == "ChatSwiperWindow")
                << next;
            WindowsManager::CloseAllWindows();
        }
    std::vector<std::string> errors = game.Errors();
    errors.erase(errors.begin(), errors.begin() + earlierErrors);
    EXPECT_THAT(errors, testing::IsEmpty());  // such as a missing text
}

INSTANTIATE_TEST_SUITE_P(All, EveryWindowTest, testing::ValuesIn(EveryWindow::Rows()),
                         [](const auto& tested) { return tested.param.name; });

// A misspelt attribute would silently have no effect.
TEST(EveryWindowLayout, HasOnlyKnownAttributes) {
    const TestGame game(0.1f);
    std::set<std::string> layouts, settings;
    const std::regex setting(R"re(Setting<[^;{]*\{this,\s*"(\w+)")re");
    for (const auto& file : std::filesystem::recursive_directory_iterator(GameProcess::ResourceFolder() / "src")) {
        if (file.path().extension() == ".lua" && file.path().parent_path().filename() != "style")
            layouts.insert(file.path().stem());
        if (file.path().extension() != ".h") continue;
        const std::string code = *ReadFile(file.path());
        for (std::sregex_iterator match(code.begin(), code.end(), setting), end; match != end; ++match)
            settings.insert((*match)[1]);
    }
    const std::map<std::string, std::set<std::string>> known = LayoutAttributes();
    std::set<std::string> unknown;
    const std::function<void(const LayoutPart&, const json::object&)> checkAttributes =
        [&](const LayoutPart& part, const json::object& attributes) {
            for (const auto& [name, value] : attributes) {
                const std::string key(name);
                if (known.at("every").contains(key) || known.at(part.kind).contains(key) || settings.contains(key))
                    continue;
                if (value.is_object())
                    checkAttributes(part, value.as_object());  // a state, such as `on = { fill = "deep" }`
                else
                    unknown.insert(fmt::format("{}: {}", part.line, key));
            }
        };
    const std::function<void(const LayoutPart&)> check = [&](const LayoutPart& part) {
        checkAttributes(part, part.attributes);
        for (const auto& inner : part.parts) check(*inner);
    };
    for (const std::string& layout : layouts) check(*Layouts::Get().Build(layout)->Part());
    EXPECT_THAT(unknown, testing::IsEmpty()) << "./play --words lists all attributes";
}

TEST(EveryWindowRows, ExistForEachWindowLayout) {
    // These need an open chapter and are covered by the tests for phones and challenges, or they lie above all windows.
    std::set<std::string> known{"new_message_window.lua", "smartphone_window.lua", "cheat_window.lua",
                                "complited_challenge_pop_up_window.lua"};
    for (const EveryWindow& row : EveryWindow::Rows()) {
        std::string layout;
        for (const char character : row.name) {
            if (std::isupper(character) && !layout.empty()) layout += '_';
            layout += static_cast<char>(std::tolower(character));
        }
        known.insert(layout + ".lua");
    }
    std::set<std::string> missing;  // layouts that the test above doesn't open
    for (const auto& file : std::filesystem::recursive_directory_iterator(GameProcess::ResourceFolder() / "src"))
        if (const std::string name = file.path().filename(); name.ends_with("_window.lua") && !known.contains(name))
            missing.insert(name);
    EXPECT_THAT(missing, testing::IsEmpty()) << "Each needs a row, see every_window.h";
}

}  // namespace
}  // namespace Quenvel
