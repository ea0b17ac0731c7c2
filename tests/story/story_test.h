#pragma once

#include <gtest/gtest.h>

#include "content/books_content_service.h"
#include "core/game_manager.h"
#include "core/scenes/scenes_service.h"
#include "library/books_service.h"
#include "story/dialogue/dialog_system.h"
#include "tests/helpers/test_game.h"
#include "ui/windows/windows_manager.h"
#include "userdata/sections/currency_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

// Returns a block in which Adam says a line. The story continues with the block of this number.
inline std::string Say(std::string_view text, int next) {
    return fmt::format(R"(await(dialogs.ShowDialog("{}", "Adam", "smile", "Right")) return showDialog{}())", text,
                       next);
}

// Reads a short script in the real game, with the characters and backgrounds of "Rainy Street".
//     Read({Say("Hello.", 2), R"(await(dialogs.ShowMiddleDialog("Silence.")))"});
class StoryTest : public testing::Test {
  protected:
    // `blocks` become the functions showDialog1, showDialog2 and so on. The first one must show a line. After the last
    // one, the story waits forever.
    void Read(const std::vector<std::string>& blocks, const std::string& position = "showDialog1") {
        std::string script = "function start() return showDialog1() end\n";
        for (std::size_t i = 0; i <= blocks.size(); ++i)
            script +=
                fmt::format("function showDialog{0}()\n dialogs.SaveProgress(\"showDialog{0}\")\n {1}\nend\n", i + 1,
                            i < blocks.size() ? blocks[i] : "while true do await(dialogs.WaitClick()) end");
        if (!GameManager::Get().StartupCompleted) game.Start();
        BooksService& books = BooksService::Get();
        ASSERT_TRUE(game.RunUntil([&] { return books.IsLoaded(); }));
        GameBook* const book = books.TryGetBook("rainy_street");
        ASSERT_TRUE(book);
        std::shared_ptr<BookChapter> chapter;
        BooksContentService::Get().chapterAssetsLoader.LoadChapter(
            {.bookId = book->Id(), .bundleName = book->record.chaptersData.front().bundleName, .place = "test"},
            [&](std::shared_ptr<BookChapter> loaded) { chapter = std::move(loaded); });
        ASSERT_TRUE(game.RunUntil([&] { return chapter != nullptr; }));
        const auto testChapter = std::make_shared<BookChapter>(*chapter);
        testChapter->lua = std::make_shared<TextAsset>(TextAsset{"test", script});
        books.SetSelectedBook(book);
        book->OpenChapter(testChapter);
        Save().playerName.Set("Ann");
        Save().SetCurrentProgress(position, false);
        Save().currentBackgroundName.Set("street_evening");
        OpenScene();
    }
    void OpenScene() {
        const Ref<DialogSystem> previous(DialogSystem::Find());
        ScenesService::Get().LoadGameScene([] { BooksContentService::Get().CloseLoadingWindow("test"); });
        ASSERT_TRUE(game.RunUntil([&] { return !previous && DialogSystem::Find() && IsFirstLineShown(); }));
    }

    virtual bool IsFirstLineShown() const { return !Line().empty(); }

    static BookSaveData& Save() { return BooksService::Get().SelectedBook()->Saves(); }
    static CurrencyData& Currency() { return UserData::Get().currencyData; }
    static std::string Line() { return DialogSystem::Get().CurrentText(); }

    // Completes the current line and continues to the next one.
    void ContinueStory() {
        game.RunFor(0.4);
        game.Tap("tapArea");
        game.RunFor(0.4);
        game.Tap("tapArea");
        game.RunFor(1);
    }
    // The texts of the answers on the screen, with their prices.
    std::vector<std::string> Answers() {
        std::vector<std::string> texts;
        for (const char* const place : {"0", "1", "2", "3"})
            if (const Node* const answer = game.Find(place))
                for (const Node* const look : answer->Nodes())
                    if (look->IsActive() && look->name != "tip") {
                        texts.emplace_back();
                        Collect(*look, texts.back());
                    }
        return texts;
    }
    void Take(const char* place) {
        game.Tap(place);
        game.RunFor(1);
    }
    // Closes the offer and the shop, which open when the player has too few diamonds.
    void LeaveShop() {
        ASSERT_EQ(WindowsManager::GetTopWindow()->analyticName, "PerUnitOfferThreeBoxes");
        game.Press(Key::Escape);
        game.RunFor(1);
        ASSERT_EQ(WindowsManager::GetTopWindow()->analyticName, "Shop");
        game.Press(Key::Escape);
        game.RunFor(1);
    }

    TestGame game;

  private:
    static void Collect(const Node& node, std::string& all) {
        if (const Text* const text = dynamic_cast<const Text*>(&node))
            all += (all.empty() ? "" : " ") + text->GetText();
        for (const Node* const inner : node.Nodes()) Collect(*inner, all);
    }
};

}  // namespace Quenvel
