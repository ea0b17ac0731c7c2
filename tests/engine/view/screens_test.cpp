#include <gtest/gtest.h>

#include "engine/loop/jobs.h"
#include "engine/view/layouts.h"
#include "engine/view/stage.h"

namespace Quenvel {
namespace {

// Every screen of the design is drawn from its layout. With PICTURES=DIR one can look at them.
TEST(Screens, AreDrawnFromTheirLayouts) {
    const std::string source = QUENVEL_SOURCE_DIR;
    FrameLoop loop;
    Jobs jobs;
    Scene scene;
    Layouts layouts;
    layouts.LoadStyle(source + "/src/ui/style");
    layouts.AddFolder(source + "/tests/engine/view/screens");
    AddPictureFolder(source + "/content/art");
    AddPictureFolder(source + "/content/books");
    Screen screen;
    Stage stage(screen);
    const char* const folder = std::getenv("PICTURES");
    const char* const only = std::getenv("SCREEN");
    layouts.theme.SetDark(std::getenv("DARK") != nullptr);
    const auto show = [&](const std::string& name) -> SceneObject& {
        SceneObject& shown = stage.Root().Adopt(layouts.Build(name));
        for (int i = 0; i < 4; ++i) {
            loop.Step(0.1);
            jobs.WaitUntilIdle();
        }
        loop.Step(0.1);
        return shown;
    };
    for (const char* name : {"library", "preview", "reading", "choice", "thought", "phone", "wardrobe", "chapter_end",
                             "shop", "offer", "message", "settings", "daily_spin", "challenges", "parts"}) {
        if (only && std::string(only) != name) continue;
        SceneObject* const behind =
            layouts.Has("behind_" + std::string(name)) ? &show("behind_" + std::string(name)) : nullptr;
        SceneObject& shown = show(name);
        if (folder) screen.SavePicture(fmt::format("{}/{}.png", folder, name));
        shown.Destroy();
        if (behind) behind->Destroy();
    }
}

}  // namespace
}  // namespace Quenvel
