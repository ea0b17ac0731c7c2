#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "analytics/analytics_context.h"
#include "core/game_manager.h"
#include "core/scenes/scenes_service.h"
#include "economy/memberships/premium_benefits.h"
#include "economy/memberships/restore_window.h"
#include "economy/memberships/subscription_service.h"
#include "engine/net/url.h"
#include "library/books_service.h"
#include "onboarding/links/deep_links.h"
#include "onboarding/links/web_integration.h"
#include "tests/helpers/test_game.h"
#include "tests/ui/windows/every_window.h"
#include "userdata/books/books_save_data.h"
#include "userdata/local_settings.h"
#include "userdata/sections/currency_data.h"
#include "userdata/sections/engagement_data.h"
#include "userdata/sections/onboarding_data.h"
#include "userdata/sections/premium_data.h"
#include "userdata/sections/small_sections.h"
#include "userdata/user_data.h"

namespace Quenvel {
namespace {

const EveryWindow webReader = EveryWindow::Of<WebIntegrationInfoWindow>("rainy_street");

TEST(LinkQueryTest, QueryIsReadFromAnyLink) {
    using Values = OrderedMap<std::string, std::string>;
    const struct {
        const char* link;
        Values values;
    } cases[] = {
        {"quenvel://open?book=night_train&window=shop#top", {{"book", "night_train"}, {"window", "shop"}}},
        {"data?a=1&a=2&&b&c=&=d&e.f=%20", {{"a", "1"}, {"e.f", "%20"}}},
        {"a=1&b=2", {{"a", "1"}, {"b", "2"}}},
        {"quenvel://open", {}},
        {"", {}},
        {"?a b=1&c=d=e", {{"c", "d=e"}}},
        {"name=Who?&body=x", {{"name", "Who"}, {"body", "x"}}},
        {"https://example.org/a=1?book=last_ferry", {{"book", "last_ferry"}}},
    };
    for (const auto& [link, values] : cases) EXPECT_EQ(ParseQuery(link), values) << link;
}

class DeepLinksTest : public testing::Test {
  protected:
    TestGame game{0.1f};

    void Open(const std::string& link) {
        game.Restart();
        game->platform.links.first = link;
        game->platform.store.forced = StoreClient::Forced{};
        game->platform.memberships.forced = Memberships::Forced{};
        game.Start();
        game.RunFor(4);
    }
};

TEST_F(DeepLinksTest, LinkOpensABookOrSellsAPackAsInTheShop) {
    const struct {
        const char* link;
        int diamonds;
    } cases[] = {
        {"quenvel://data?purchase=unknown&diamonds=100", 0},
        {"quenvel://data?purchase=quenvel.bundle.20d&diamonds=700", 0},  // the shop sells it only once
        {"quenvel://data?purchase=quenvel.hearts.1d&diamonds=1000000&campaign=some", 40},
        {"quenvel://data?purchase=quenvel.hearts.5d&diamonds=1", 140},
    };
    int owned = 30;
    for (const auto& [link, diamonds] : cases) {
        Open(link);
        EXPECT_EQ(*UserData::Get().currencyData.diamondsAmount, owned += diamonds) << link;
    }
    for (const char* const event : {"purchase_pressed_2", "purchase"})
        EXPECT_THAT(game.EventValues(event, "product_name"), testing::Contains("link_pack40d")) << event;
    UserData::Get().progressionData.currentID.Set("rainy_street|1");  // the last session ended inside this chapter
    Open("quenvel://open?book=night_train");
    EXPECT_EQ(AnalyticsContext::Get().lastLinkTarget, "night_train");
    EXPECT_TRUE(game.Find("readButton") || game.Find("play"));
}

TEST_F(DeepLinksTest, SessionStartReportsTheLink) {
    game->platform.links.first = "quenvel://open?book=night_train";
    game.Start();
    game.RunFor(10);  // events are sent one by one
    EXPECT_THAT(game.EventValues("session_started", "link_target"), testing::ElementsAre("night_train"));
}

TEST_F(DeepLinksTest, LinkCanOfferAMembershipButNoUnlimitedReward) {
    Open("quenvel://data?offering=unknown&access=vip");
    EXPECT_FALSE(SubscriptionService::Get().HasAccess(AccessKind::PremiumAccess));
    const std::string link = "quenvel://data?offering=premium_month&access=premium&diamonds=1000000";
    Open(link);
    EXPECT_TRUE(game.RunUntil([] { return SubscriptionService::Get().HasAccess(AccessKind::PremiumAccess); }, 10));
    EXPECT_LT(*UserData::Get().currencyData.diamondsAmount, 1000);
    EXPECT_EQ(*UserData::Get().premiumData.heartPerDay, PremiumBenefits::OfferedDiamondsPerDay());
    Open(link);
    EXPECT_FALSE(WindowsManager::IsWindowOpen<RestoreWindow>());
}

TEST_F(DeepLinksTest, LinkedWindowDoesNotPopUpAgain) {
    game.SetRemoteValue("EnablePremiumSubscription", "1");
    game.Start();
    UserData::Get().onboardingData.passed.Set(true);
    UserData::Get().sevenDayData.dayCounter.Set(7);  // the wheel pops up after the first week
    for (const auto& [target, window] :
         {std::pair{"daily_spin", "DailySpinWindow"}, {"subscription", "PremiumWindow"}}) {
        Open(fmt::format("quenvel://open?window={}", target));
        game.RunFor(1);
        ASSERT_EQ(WindowsManager::GetTopWindow()->analyticName, window);
        game.Press(Key::Escape);
        game.RunFor(1);
        EXPECT_NE(WindowsManager::GetTopWindow()->analyticName, window);
    }
}

TEST_F(DeepLinksTest, LinkCannotEnableTesterMode) {
    Open("quenvel://open?campaign=testers&skip_onboarding=1");
    EXPECT_FALSE(LocalSettings::ThisRun().isTester);
    EXPECT_FALSE(LocalSettings::skipOnboarding.Get());
    EXPECT_THAT(game.EventNames(), testing::Contains("deep_link"));
}

// --- Books from the website ------------------------------------------------------------------------------------------

class WebIntegrationTest : public testing::Test {
  protected:
    TestGame game{0.1f, TestGame::Player::New};

    static OrderedMap<std::string, std::string> Link(const std::string& more) {
        return ParseQuery(
            "utm_source=web_funnel_quenvel&book_name=rainy_street&hero_name=Annabella_von_der_Heide&body=body_1"
            "&hair=hair_2.png&love_interest_body=body_3&" +
            more);
    }
    static BookSaveData& Save() { return UserData::Get().booksSaves.SaveOf("rainy_street"); }
};

TEST_F(WebIntegrationTest, BookContinuesWhereItWasLeftOnTheWeb) {
    const struct {
        const char* chapter;
        int index;
        const char* position;
    } cases[] = {
        {"chapterOrder=2&dialogue_number=5", 1, "showDialog5"}, {"chapterOrder=99", 2, "start"}, {"", 0, "start"}};
    for (const auto& [chapter, index, position] : cases) {
        std::filesystem::remove_all(game.folder / "none");
        game.Reinstall();
        game.Restart([this] { std::filesystem::remove_all(game.folder); });
        game.Start();
        WebIntegration::Get().Import(Link(chapter));
        ASSERT_TRUE(game.RunUntil([] { return WindowsManager::IsWindowOpen<WebIntegrationInfoWindow>(); }));
        EXPECT_EQ(*Save().currentChapterProgress, index);
        EXPECT_EQ(*Save().lastPaidChapterIndex, index + 1);
        EXPECT_EQ(Save().CurrentProgress(), position);
        EXPECT_EQ(*Save().playerName, "Annabella_von_der_He");
        const ChapterHeroSavedData* const look = Save().heroSavedDatas.Find("hero_main");
        ASSERT_TRUE(look);
        EXPECT_EQ(look->HairName, "front_hair_2");
        EXPECT_TRUE(UserData::Get().onboardingData.passed);
        EXPECT_TRUE(UserData::Get().onboardingData.shown) << "each start would wait for the attribution service";

        game.RunFor(0.5);
        WebIntegration::Get().Import(Link("chapterOrder=1"));  // has no effect: only the first link counts
        game.Tap("continueButton");
        EXPECT_TRUE(game.RunUntil([] { return ScenesService::IsGameSceneActive(); }));
        GameBook& book = *BooksService::Get().SelectedBook();
        EXPECT_EQ(book.Id(), "rainy_street");
        book.RestartChapter();
        EXPECT_EQ(Save().heroSavedDatas.Find("hero_main") != nullptr, index > 0)
            << "restarting the book resets its hero";
    }
}

TEST_F(WebIntegrationTest, LocalProgressIsKeptAndInvalidLinksAreIgnored) {
    game.Start();
    ASSERT_TRUE(game.RunUntil([] { return BooksService::Get().IsLoaded(); }));
    for (const char* const broken : {"utm_source=another", "utm_source=web_funnel_quenvel",
                                     "utm_source=web_funnel_quenvel&book_name=gone&hero_name=A"
                                     "&body=b&hair=h&love_interest_body=b"})
        WebIntegration::Get().Import(ParseQuery(broken));
    EXPECT_FALSE(UserData::Get().onboardingData.cameFromFunnel);
    Save().SetCurrentProgress("showDialog7", false);
    WebIntegration::Get().Import(Link("chapterOrder=2"));
    EXPECT_TRUE(UserData::Get().onboardingData.cameFromFunnel);
    EXPECT_EQ(Save().CurrentProgress(), "showDialog7");
    EXPECT_EQ(*Save().playerName, "");
    EXPECT_EQ(GameManager::Get().PendingBookId, "rainy_street");
}

TEST_F(WebIntegrationTest, LinkWithAnUnknownBookDoesNotBlockTheNextOne) {
    game.SetRemoteValue("WebIntegrationData",
                        R"({"heroesData": {"gone": {"mainhero_id": "hero_main", "secondhero_id": "hero_adam_coat"},
                            "rainy_street": {"mainhero_id": "hero_main", "secondhero_id": "hero_adam_coat"}}})");
    game.Start();
    ASSERT_TRUE(game.RunUntil([] { return BooksService::Get().IsLoaded(); }));
    OrderedMap<std::string, std::string> unknown = Link("");
    unknown["book_name"] = "gone";
    WebIntegration::Get().Import(unknown);
    EXPECT_FALSE(UserData::Get().onboardingData.cameFromFunnel);
    WebIntegration::Get().Import(Link(""));
    EXPECT_TRUE(UserData::Get().onboardingData.cameFromFunnel);
}

TEST_F(WebIntegrationTest, NameIsDecodedAndCleanedOfControlCharacters) {
    const struct {
        const char *name, *kept;
    } cases[] = {{"   ", ""},
                 {"Ann\n\n\nLee", "AnnLee"},
                 {"Ana%20Mar%C3%ADa%0A", "Ana María"},
                 {"Ana+Lee", "Ana Lee"},
                 {"100 %", "100 %"}};
    for (const auto& [name, kept] : cases) {
        game.Restart([this] { std::filesystem::remove_all(game.folder); });
        game.Start();
        ASSERT_TRUE(game.RunUntil([] { return BooksService::Get().IsLoaded(); }));
        OrderedMap<std::string, std::string> link = Link("");
        link["hero_name"] = name;
        WebIntegration::Get().Import(link);
        EXPECT_EQ(*Save().playerName, kept);
    }
}

}  // namespace
}  // namespace Quenvel
