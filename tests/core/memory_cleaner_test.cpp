#include "core/memory_cleaner.h"

#include <gtest/gtest.h>

#include "engine/view/pic.h"
#include "tests/helpers/test_game.h"

namespace Quenvel {
namespace {

TEST(MemoryCleaner, UnusedPicturesAreFreedWhenMemoryIsLow) {
#ifdef QUENVEL_SANITIZE
    GTEST_SKIP() << "Sanitizers use their own allocator, which the cleaner doesn't measure";
#endif
    TestGame game;
    game.Start();
    game.RunFor(2);  // until the countdown in the wallet has changed
    Node& root = game->engine.stage.Root();
    Pic& picture = root.AddChild<Pic>();
    picture.ChangeRules().w = picture.ChangeRules().h = Length::Fill;
    picture.SetPicture("places/park_river");
    game.RunFor(0.5);
    const PicturePtr kept = picture.Shown();
    picture.Destroy();
    game.RunFor(0.1);
    const std::size_t before = game->engine.screen.TextureBytes();
    game.RunFor(1.5);
    EXPECT_GE(game->engine.screen.TextureBytes(), before) << "there is enough memory";
    const json::string greedy(160 << 20, 'x');
    game.RunFor(1.5);
    EXPECT_LT(game->engine.screen.TextureBytes(), before);
}

}  // namespace
}  // namespace Quenvel
