#include <gtest/gtest.h>

#include "content/image_localization_service.h"
#include "core/config/remote_config_provider.h"
#include "engine/view/attributes.h"
#include "engine/view/pic.h"
#include "engine/view/stage.h"
#include "tests/helpers/test_game.h"
#include "ui/localization/localization.h"

namespace Quenvel {
namespace {

class LocalizedPicturesTest : public testing::Test {
  protected:
    TestGame game;
    ImageLocalizationService& Service() { return ImageLocalizationService::Get(); }
    bool Succeeds(Task<PicturePtr> loading) {
        std::optional<PicturePtr> picture;
        Tasks waiting;
        waiting.Run(Await(std::move(loading), picture));
        EXPECT_TRUE(game.RunUntil([&] { return picture.has_value(); }, 10));
        return picture && *picture != nullptr;
    }
    static Task<> Await(Task<PicturePtr> loading, std::optional<PicturePtr>& picture) { picture = co_await loading; }
};

TEST_F(LocalizedPicturesTest, VariantsExistOnlyForTranslatedPictures) {
    game.Start();
    RemoteConfigProvider& values = RemoteConfigProvider::Get();
    struct Case {
        const char *language, *key, *isOn;
        bool loads, loadsAlways;
    };
    for (const Case& c : {Case{"en", "loading_1", "1", false, true}, Case{"de", "loading_1", "1", true, true},
                          Case{"es", "loading_1", "0", false, true}, Case{"de", "nobody_knows", "1", false, false},
                          Case{"de", "../../../tree", "1", false, false}}) {
        values.Override(keys::EnableImageLocalization, c.isOn);
        Localization::SetLanguage(c.language);
        EXPECT_EQ(Succeeds(Service().GetImageAsync(c.key)), c.loads) << c.language << " " << c.key;
        EXPECT_EQ(Succeeds(Service().LoadImage(c.key)), c.loadsAlways) << c.language << " " << c.key;
    }
}

TEST_F(LocalizedPicturesTest, MissingVariantsAreRequestedOnceAndOthersAreCached) {
    game.SetRemoteValue("ImageLocalizationData", "nowhere");
    game.Start();
    Localization::SetLanguage("de");
    EXPECT_FALSE(Succeeds(Service().GetImageAsync("loading_1")));
    const std::size_t errors = game.Errors().size();
    game.Restart();
    game.Start();
    EXPECT_FALSE(Succeeds(Service().GetImageAsync("loading_1")));
    EXPECT_EQ(game.Errors().size(), errors) << "it was requested again";
    RemoteConfigProvider::Get().Override(keys::ImageLocalizationData, "images");
    EXPECT_TRUE(Succeeds(Service().GetImageAsync("loading_1"))) << "the folder was misspelt";
    Http::Get().SetReachable(false);
    Localization::SetLanguage("es");
    EXPECT_FALSE(Succeeds(Service().GetImageAsync("loading_1")));
    Http::Get().SetReachable(true);
    EXPECT_TRUE(Succeeds(Service().GetImageAsync("loading_1")));
    RemoteConfigProvider::Get().Override(keys::ImageLocalizationData, "nowhere");
    EXPECT_TRUE(Succeeds(Service().GetImageAsync("loading_1"))) << "from the device";
}

TEST_F(LocalizedPicturesTest, ShownPictureFollowsTheLanguage) {
    game.Start();
    Pic& picture = Stage::Get().Root().AddChild<Pic>();
    picture.SetPicture("interface/loading_1");
    (*FindBehaviour("localizedPicture"))(picture, "loading_1");
    const auto shown = [&] {
        game.RunFor(1);
        return picture.Shown();
    };
    const PicturePtr original = shown();
    Localization::SetLanguage("de");
    const PicturePtr german = shown();
    EXPECT_NE(german, original);
    Localization::SetLanguage("es");
    Localization::SetLanguage("de");
    EXPECT_EQ(shown(), german);
    Localization::SetLanguage("en");
    EXPECT_EQ(shown(), original);

    picture.SetPicture("interface/pack_lovely");  // has no variants
    (*FindBehaviour("localizedPicture"))(picture, "pack_lovely");
    const PicturePtr other = shown();
    Localization::SetLanguage("de");
    EXPECT_EQ(shown(), other);
    EXPECT_NE(other, original);
}

}  // namespace
}  // namespace Quenvel
