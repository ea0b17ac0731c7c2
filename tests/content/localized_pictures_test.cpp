#include <gtest/gtest.h>

#include "content/image_localization_service.h"
#include "core/config/remote_config_provider.h"
#include "engine/view/attributes.h"
#include "engine/view/pic.h"
#include "engine/view/stage.h"
#include "tests/support/test_game.h"
#include "ui/localization/localization.h"

namespace Quenvel {
namespace {

class LocalizedPicturesTest : public testing::Test {
  protected:
    TestGame game;
    ImageLocalizationService& Service() { return GameServices::Get<ImageLocalizationService>(); }
    bool Comes(Task<PicturePtr> loading) {
        std::optional<PicturePtr> picture;
        Tasks waiting;
        waiting.Run(Await(std::move(loading), picture));
        EXPECT_TRUE(game.RunUntil([&] { return picture.has_value(); }, 10));
        return picture && *picture != nullptr;
    }
    static Task<> Await(Task<PicturePtr> loading, std::optional<PicturePtr>& picture) { picture = co_await loading; }
};

TEST_F(LocalizedPicturesTest, AreThereForWhomTheyAreMeant) {
    game.Start();
    RemoteConfigProvider& values = Game::The<RemoteConfigProvider>();
    struct Case {
        const char *language, *key, *isOn;
        bool comes, comesAnyway;
    };
    for (const Case& c : {Case{"en", "loading_1", "1", false, true}, Case{"de", "loading_1", "1", true, true},
                          Case{"es", "loading_1", "0", false, true}, Case{"de", "nobody_knows", "1", false, false},
                          Case{"de", "../../../tree", "1", false, false}}) {
        values.Override(keys::EnableImageLocalization, c.isOn);
        Localization::SetLanguage(c.language);
        EXPECT_EQ(Comes(Service().GetImageAsync(c.key)), c.comes) << c.language << c.key;
        EXPECT_EQ(Comes(Service().LoadImage(c.key)), c.comesAnyway) << c.language << c.key;
    }
}

TEST_F(LocalizedPicturesTest, WhatIsMissingIsAskedForOnceAndWhatCameStays) {
    game.Start();
    Game::The<RemoteConfigProvider>().Override(keys::ImageLocalizationData, "nowhere");
    Localization::SetLanguage("de");
    EXPECT_FALSE(Comes(Service().GetImageAsync("loading_1")));
    game.Restart();
    game.Start();
    EXPECT_FALSE(Comes(Service().GetImageAsync("loading_1"))) << "the server hasn't got it";
    Http::Get().SetReachable(false);
    Localization::SetLanguage("es");
    EXPECT_FALSE(Comes(Service().GetImageAsync("loading_1")));
    Http::Get().SetReachable(true);
    EXPECT_TRUE(Comes(Service().GetImageAsync("loading_1")));
    Game::The<RemoteConfigProvider>().Override(keys::ImageLocalizationData, "nowhere");
    EXPECT_TRUE(Comes(Service().GetImageAsync("loading_1"))) << "from the device";
}

TEST_F(LocalizedPicturesTest, FollowTheLanguageOnTheScreen) {
    game.Start();
    Pic& picture = Stage::Get().Root().AddChild<Pic>();
    picture.SetPicture("interface/loading_1");
    (*FindBehaviour("localizedPicture"))(picture, "loading_1");
    const auto shown = [&] {
        game.RunFor(1);
        return picture.Shown();
    };
    const PicturePtr own = shown();
    Localization::SetLanguage("de");
    const PicturePtr german = shown();
    EXPECT_NE(german, own);
    Localization::SetLanguage("es");
    Localization::SetLanguage("de");
    EXPECT_EQ(shown(), german);
    Localization::SetLanguage("en");
    EXPECT_EQ(shown(), own);
}

}  // namespace
}  // namespace Quenvel
