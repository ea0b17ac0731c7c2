#include <gtest/gtest.h>

#include "engine/loop/jobs.h"
#include "engine/view/layouts.h"
#include "engine/view/stage.h"

namespace Quenvel {
namespace {

TEST(Screens, AreDrawn) {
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
    for (const char* name : {"message", "choice"}) {
        SceneObject& shown = stage.Root().Adopt(layouts.Build(name));
        for (int i = 0; i < 5; ++i) {
            loop.Step(0.1);
            jobs.WaitUntilIdle();
        }
        loop.Step(0.1);
        if (folder) screen.SavePicture(fmt::format("{}/{}.png", folder, name));
        shown.Destroy();
    }
}

}  // namespace
}  // namespace Quenvel
