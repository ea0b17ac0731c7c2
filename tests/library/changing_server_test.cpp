#include <gmock/gmock.h>

#include "content/downloads.h"
#include "content/image_localization_service.h"
#include "content/sprite_cached_loading_service.h"
#include "core/scenes/scenes_service.h"
#include "library/menu/menu_controller.h"
#include "tests/helpers/content_server_test.h"
#include "ui/localization/localization.h"
#include "ui/windows/messages/message_windows.h"
#include "userdata/local_settings.h"

namespace Quenvel {
namespace {

namespace fs = std::filesystem;

class ChangingServer : public ContentServerTest {
  protected:
    void StartInLibrary() {
        game.Start();
        ASSERT_TRUE(WaitForLibrary());
        game.RunFor(1);
    }
    float WidthOf(Task<PicturePtr> loading) {
        EXPECT_TRUE(game.RunUntil([&loading] { return loading.IsDone(); }, 20));
        const PicturePtr picture = loading.Take();
        if (!picture) return 0;
        picture->Prepare({400, 400});
        EXPECT_TRUE(game.RunUntil([&picture] { return picture->IsReady() || picture->HasFailed(); }, 20));
        return picture->HasFailed() ? 0 : picture->Size().x;
    }
};

TEST_F(ChangingServer, CancelledChapterIsNotOpenedAtTheNextStart) {
    StartInLibrary();
    server.Silence("sample1/hero_otto_uniform.manifest");
    MenuController::OpenBook("night_train", "test");
    for (const char* const button : {"confirmFree", "confirmFree", "confirm", "home"}) {
        TapWhileLoading(button);
        StepUntil([&] { return !game.Find(button); });
    }
    ASSERT_TRUE(StepUntil([] { return WindowsManager::IsWindowOpen<BooksMenuWindow>(); }));
    server.Answer("sample1/hero_otto_uniform.manifest");
    game.Restart();
    game.Start();
    EXPECT_TRUE(WaitForLibrary());
}

TEST_F(ChangingServer, MissingBundleOfANewBookShowsAnErrorAtOnce) {
    StartInLibrary();
    fs::remove(served / "sample1/hero_otto_uniform.manifest");
    MenuController::OpenBook("night_train", "test");
    ASSERT_TRUE(game.RunUntil([] { return ScenesService::IsGameSceneActive(); }, 20));
    game.RunFor(1);
    EXPECT_TRUE(dynamic_cast<ErrorMessageWindow*>(WindowsManager::GetTopWindow()));
    game.Tap("okayButton");
    EXPECT_TRUE(WaitForLibrary());
}

TEST_F(ChangingServer, PicturesAreShownDespiteStorageProblems) {
    game.Start();
    Localization::SetLanguage("de");
    const fs::path stored = game->folders.device / "files";
    const auto width = [this] { return WidthOf(ImageLocalizationService::Get().GetImageAsync("loading_1")); };
    fs::remove_all(stored);
    WriteFile(stored, "no space");
    EXPECT_GT(width(), 0) << "on a full device";
    fs::remove(stored);
    EXPECT_GT(width(), 0) << "when there is space again";
    game.Restart([&] {
        fs::remove_all(game.folder / "device/pictures");
        WriteFile(stored / "IMG_loading_1/de/loading_1_de.svg", "damaged");
    });
    game.Start();
    EXPECT_GT(width(), 0) << "damaged on the device";
}

TEST_F(ChangingServer, ReplacedPictureIsDownloadedAgain) {
    const std::string address = server.Address() + "/featured/new.svg";
    for (const int width : {30, 80}) {
        WriteFile(served / "featured/new.svg",
                  fmt::format(R"(<svg xmlns="http://www.w3.org/2000/svg" width="{}" height="40"/>)", width));
        game.Restart();
        game.Start();
        EXPECT_EQ(WidthOf(SpriteCachedLoadingService::LoadSprite(address)), width);
        EXPECT_EQ(WidthOf(DownloadSprite(address)), width);
        game.RunFor(1);
    }
}

}  // namespace
}  // namespace Quenvel
