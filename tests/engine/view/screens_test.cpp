#include <gtest/gtest.h>

#include <filesystem>
#include <set>

#include "engine/loop/jobs.h"
#include "engine/view/layouts.h"
#include "engine/view/stage.h"
#include "source_folder.h"

namespace Quenvel {
namespace {

// Draws each screen of the design from its layout, over the screen with the same name and the prefix "behind_", if
// there is one. With PICTURES=DIR, the pictures are saved.
TEST(Screens, AreDrawnFromTheirLayouts) {
    const std::string source = QUENVEL_SOURCE_DIR;
    const std::string screens = source + "/tests/engine/view/screens";
    FrameLoop loop;
    Jobs jobs;
    Scene scene;
    Layouts layouts;
    layouts.LoadStyle(source + "/src/ui/style");
    layouts.AddFolder(source + "/src");
    layouts.AddFolder(screens);
    for (const char* const pictures : {"art", "books", "featured", "chats"})
        AddPictureFolder(source + "/content/" + pictures);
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
    std::set<std::string> names;
    for (const auto& file : std::filesystem::directory_iterator(screens)) names.insert(file.path().stem());
    for (const std::string& name : names) {
        if (name == "figures" || name == "samples" || name.starts_with("behind_") || (only && name != only)) continue;
        SceneObject* const behind = layouts.Has("behind_" + name) ? &show("behind_" + name) : nullptr;
        SceneObject& shown = show(name);
        if (folder) screen.SavePicture(fmt::format("{}/{}.png", folder, name));
        shown.Destroy();
        if (behind) behind->Destroy();
    }
}

}  // namespace
}  // namespace Quenvel
