#include "core/network/connectivity_service.h"
#include "core/time/game_time_service.h"
#include "economy/memberships/clear_premium_access_window.h"
#include "economy/memberships/offers_window_model.h"
#include "economy/memberships/onboarding_premium_window.h"
#include "economy/memberships/premium_benefits.h"
#include "economy/memberships/premium_for_cheap_users_window.h"
#include "economy/memberships/premium_sub_carousel.h"
#include "economy/memberships/small_shop_interval_reward.h"
#include "economy/memberships/small_shop_with_subs_window.h"
#include "economy/memberships/subscription_checker.h"
#include "economy/memberships/trial_subscription_window.h"
#include "economy/rewards/pack_reward_window.h"
#include "economy/shop/shop_defaults.h"
#include "engine/view/button.h"
#include "engine/view/pic.h"
#include "engine/view/scroll.h"
#include "platform/device_notifications.h"
#include "tests/economy/memberships/membership_test.h"
#include "userdata/local_settings.h"
#include "userdata/sections/premium_data.h"
#include "userdata/sections/purchasing_data.h"
#include "userdata/sections/retention_data.h"

namespace Quenvel {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

class MembershipOffersTest : public MembershipTest {
  protected:
    MembershipOffersTest() { Switch(keys::EnablePremiumSubscription, "1"); }

    int closed = 0;
    std::string offered;  // stored, because the window may close immediately
    DefaultWindow* Offer() {
        DefaultWindow* const window =
            Service().OpenSubscriptionWindow(SubscriptionPlacement::Other, "test", [this] { ++closed; });
        offered = window ? window->analyticName : "";
        game.RunFor(moment);
        return window;
    }
    std::string Offered() {
        closed = 0;
        EXPECT_TRUE(Offer() || closed == 1);
        CloseWindows();
        EXPECT_EQ(closed, 1);
        return offered;
    }
    void PassDays(int days) { game->engine.loop.SetNow(GameTimeService::Now().PlusDays(days)); }
    // From its card in the library, while it is the only offer on sale.
    void OpenWelcomeOffer() {
        game.SetRemoteValue("EnablePremiumSubscription", "0");
        game.SetRemoteValue("EnableOnboardingPremium", "1");
        game.Restart();
        Start();
        CloseWindows();
        TapAndWait("buttonLabel");
    }
};

TEST_F(MembershipOffersTest, FirstSuitableOfferIsShown) {
    EXPECT_EQ(Offered(), "PremiumWindow");
    Switch(keys::EnableOnboardingPremium, "1");
    EXPECT_EQ(Offered(), "OnboardingPremiumWindow");
    PassDays(2);
    EXPECT_EQ(Offered(), "PremiumWindow");
    Switch(keys::PremiumSubscriptionData, R"({"NonPayingProductID": "nothing like it"})");
    EXPECT_EQ(Offered(), "PremiumWindow");  // it closes by itself
    ConnectivityService::Get().testerAddress = [] { return IpResponseJson{.ip = "1.1.1.1", .country = "IN"}; };
    EXPECT_EQ(Offered(), "");
    ConnectivityService::Get().testerAddress = {};
    Buy();
    CloseWindows();
    EXPECT_EQ(Offered(), "");
}

TEST_F(MembershipOffersTest, OpenOfferIsReusedByTheNextCaller) {
    DefaultWindow* const first = Offer();
    EXPECT_EQ(Offer(), first);
    EXPECT_EQ(closed, 0);
    CloseWindows();
    EXPECT_EQ(closed, 2);
}

TEST_F(MembershipOffersTest, OfferClosesAfterThePurchase) {
    Offer();
    EXPECT_THAT(game.Texts(), testing::IsSupersetOf({"FREE TRIAL", "3 days free, then $6.99 a month"}));
    TapAndWait("buyButton");
    game.RunFor(moment);
    EXPECT_TRUE(IsMember());
    EXPECT_EQ(closed, 1);
    EXPECT_EQ(Data().premiumData.heartPerDay, 10);
    EXPECT_THAT(game.Texts(), Contains("Welcome to the Club")) << "the next offer confirms the purchase";
}

TEST_F(MembershipOffersTest, OfferClosesIfItsMembershipIsBoughtElsewhere) {
    game.SetRemoteValue("EnablePremiumSubscription", "1");
    game.Restart();
    game.AllowDailyRewardPopUp(true);
    LocalSettings::ThisRun().startingWindow = "subscription";
    Start();
    ASSERT_EQ(FrontWindow(), "PremiumWindow");
    Buy();
    game.RunFor(2);
    EXPECT_EQ(FrontWindow(), "PackRewardWindow") << "the next pop-up must not cover what was bought";
    TapAndWait("collect");
    WindowsManager::GetTopWindow()->Close();  // the other membership
    game.RunFor(moment);
    EXPECT_EQ(FrontWindow(), "Day7modal");
    EXPECT_EQ(WindowsManager::GetOpenWindows().size(), 2);  // with the tabs of the menu
}

// After the free trial, the offers no longer mention it, but still explain the renewal and the cancellation.
TEST_F(MembershipOffersTest, UsedTrialIsNotCalledFree) {
    Buy("premium_month_trial");
    CloseWindows();
    Memberships::Get().End(Data().purchasingData.orders.Find("premium_month_trial")->transaction);
    const DateTime later = GameTimeService::Now().PlusDays(40);
    game.Restart();
    game->engine.loop.SetNow(later);
    Start();
    ASSERT_FALSE(IsMember());
    const std::function<void()> windows[] = {
        [] { WindowsManager::OpenWindow<ClearPremiumAccessWindow>({.offeringKey = "premium_month_trial"}); },
        [] {
            WindowsManager::OpenWindow<SocialApprovedOnboardingSubscription>(
                {"premium_month_trial", "premium_3_months"});
        },
    };
    for (const auto& open : windows) {
        open();
        game.RunFor(moment);
        std::string all;
        for (const std::string& text : game.Texts()) all += text + "\n";
        EXPECT_THAT(all, HasSubstr("\n$6.99 a month\n"));
        EXPECT_THAT(all, HasSubstr("until you cancel"));
        EXPECT_EQ(all.find(" free"), std::string::npos) << all;
        TapAndWait("closeButton");
    }
}

TEST_F(MembershipOffersTest, FirstPageOfAnOfferFollowsTheLastOneFromTheRight) {
    WindowsManager::OpenWindow<SocialApprovedOnboardingSubscription>({"premium_month_trial", "premium_3_months"});
    game.RunFor(1);
    const Scroll& pages = dynamic_cast<Scroll&>(*game.Find("roller"));
    for (const int next : {1, 2, 0}) EXPECT_TRUE(game.RunUntil([&] { return pages.Page() == next; }, 6)) << next;
    EXPECT_GT(pages.Nodes().front()->OnStage().x, 0);
    EXPECT_EQ(pages.Nodes().back()->OnStage().x, pages.Nodes().front()->OnStage().x - 1080);
    game.RunFor(1);
    for (const Node* const page : pages.Nodes()) EXPECT_EQ(page->GetPose(), Pose());
}

TEST_F(MembershipOffersTest, PageOfAnOfferStaysWhileThePlayerHoldsIt) {
    WindowsManager::OpenWindow<SocialApprovedOnboardingSubscription>({"premium_month_trial", "premium_3_months"});
    game.RunFor(1);
    const Scroll& pages = dynamic_cast<Scroll&>(*game.Find("roller"));
    Input& input = game->engine.stage.input;
    input.PointerDown({540, 500});
    input.PointerMove({440, 500});
    const float held = pages.Offset();
    game.RunFor(8);
    EXPECT_EQ(pages.Offset(), held);
    input.PointerUp({440, 500});
    game.RunFor(4);
    EXPECT_EQ(pages.Page(), 1);
    EXPECT_TRUE(game.RunUntil([&] { return pages.Page() == 2; }, 3));
}

TEST_F(MembershipOffersTest, PlayerIsRemindedBeforeTheTrialEnds) {
    WindowsManager::OpenWindow<ClearPremiumAccessWindow>({.offeringKey = "premium_month_trial"});
    game.RunFor(moment);
    EXPECT_FALSE(Service().TrialEnd());
    TapAndWait("buyButton");
    ASSERT_TRUE(Service().TrialEnd());
    EXPECT_EQ(Service().TrialEnd()->DaysSince(GameTimeService::Now()), 3);
    TapAndWait("remindMeButton");
    EXPECT_TRUE(DeviceNotifications::Get().AreAllowed());
    game.RunFor(moment);
    // Not before the question about the reminder is answered.
    EXPECT_EQ(FrontWindow(), "UpsellAfterPremiumAccessWindow");

    const DateTime later = GameTimeService::Now().PlusDays(5);
    game.Restart();
    game->engine.loop.SetNow(later);
    Start();
    EXPECT_TRUE(IsMember());
    EXPECT_FALSE(Service().TrialEnd());  // the trial is over
}

TEST_F(MembershipOffersTest, CardWithTheReminderCoversTheEdgeOfTheLibrarian) {
    WindowsManager::OpenWindow<ClearPremiumAccessWindow>({.offeringKey = "premium_month_trial"});
    game.RunFor(moment);
    TapAndWait("buyButton");
    for (const Vec size : {Vec{1536, 2048}, Vec{1080, 1920}, Vec{1080, 2400}}) {
        game->engine.screen.Resize(size);
        game.RunFor(0.1);
        const std::vector<Node*> parts = game.Find("secondLayout")->Nodes();
        const Rect librarian = parts[0]->Nodes().back()->OnStage();
        EXPECT_GT(librarian.y + librarian.h, parts[1]->OnStage().y) << size.y;
    }
}

TEST_F(MembershipOffersTest, NoReminderIsOfferedForATrialOfOneDay) {
    game.Restart();
    for (MembershipPackage& package : Memberships::Get().onSale)
        if (package.offering == "premium_month_trial") package.introduction->units = 1;
    Start();
    WindowsManager::OpenWindow<ClearPremiumAccessWindow>({.offeringKey = "premium_month_trial"});
    game.RunFor(moment);
    EXPECT_THAT(game.Texts(), Contains("Tomorrow"));
    TapAndWait("buyButton");
    EXPECT_TRUE(IsMember());
    EXPECT_FALSE(game.Find("remindMeButton"));
}

TEST_F(MembershipOffersTest, DailyDiamondsCanBeCollectedOnceADay) {
    EXPECT_FALSE(PremiumBenefits::CanReceiveDailyDiamonds());
    Buy();
    CloseWindows();
    const auto collect = [this] {
        const int before = Diamonds();
        PremiumBenefits::ClaimDailyDiamonds();
        PremiumBenefits::ClaimDailyDiamonds();
        game.RunFor(moment);
        return Diamonds() - before;
    };
    EXPECT_EQ(collect(), 10);
    EXPECT_EQ(collect(), 0);
    PassDays(1);
    EXPECT_EQ(collect(), 10);
    PassDays(-1);
    EXPECT_EQ(collect(), 0);
    Data().premiumData.dailyDiamondsRewardReceivedDate.Set(GameTimeService::Now().PlusMonths(-1));
    EXPECT_EQ(collect(), 10);  // the same day of another month
    Data().premiumData.dailyDiamondsRewardReceivedDate.Set(GameTimeService::Now().PlusDays(900));
    EXPECT_EQ(collect(), 10);  // the clock was wrong
}

TEST_F(MembershipOffersTest, SpecialOffersTakeTurnsWithThePlainOne) {
    Data().SetCurrentSegment(PaySegment::HighNP);  // of most readers, after their first sessions
    Switch(keys::EnablePremiumSubCarousel, "1");
    const auto next = [this] { return Offered(); };
    for (int shown = 0; shown < 3; ++shown) EXPECT_EQ(next(), "PremiumWindow");
    EXPECT_EQ(next(), "ClearPremiumAccessWindow");
    PassDays(30);  // only one turn passes, however long the player was away
    for (int shown = 0; shown < 3; ++shown) EXPECT_EQ(next(), "PremiumWindow");
    EXPECT_EQ(next(), "OnboardingPremiumWindow");
    Data().currentSegment.Set(PaySegment::Whale);  // no special offer is configured for this segment
    EXPECT_EQ(next(), "PremiumWindow");
    Switch(keys::PremiumSubCarouselData, R"({"SubCarouselNodes": {}})");
    EXPECT_EQ(next(), "PremiumWindow");
}

TEST_F(MembershipOffersTest, LowPayersSeeTheOfferWithinItsLimits) {
    Switch(keys::EnablePremiumForCheapUsers, "1");
    const auto give = [this](RewardSource source) {
        bool isSeen = false;
        RewardService::Get().GrantRewards({RewardFactory::CreateDiamonds(1)},
                                          {.source = source, .done = [&isSeen] { isSeen = true; }});
        game.RunFor(moment);
        const std::string window = FrontWindow();
        CloseWindows();
        EXPECT_TRUE(isSeen);
        return window;
    };
    EXPECT_EQ(give(RewardSource::CouponCode), "Books");
    EXPECT_EQ(give(RewardSource::ChapterEnd), "CheapPremiumAccessWindow");
    EXPECT_EQ(give(RewardSource::ChapterEnd), "Books");
    PassDays(2);
    EXPECT_EQ(give(RewardSource::ChapterEnd), "Books");  // not twice in a session
    Data().retentionData.sessionCount.Add(1);
    EXPECT_EQ(give(RewardSource::RewardedAd), "CheapPremiumAccessWindow");
    PassDays(-400);  // the clock was wrong
    Data().retentionData.sessionCount.Add(1);
    EXPECT_EQ(give(RewardSource::RewardedAd), "CheapPremiumAccessWindow");
    PassDays(2);
    Data().retentionData.sessionCount.Add(1);
    Data().premiumData.triedPremium.Set(true);
    EXPECT_EQ(give(RewardSource::ChapterEnd), "Books");
}

TEST_F(MembershipOffersTest, FailureIsExplainedInAnOfferThatFollowsAReward) {
    Switch(keys::EnablePremiumForCheapUsers, "1");
    RewardService::Get().GrantRewards({RewardFactory::CreateDiamonds(1)}, {.source = RewardSource::ChapterEnd});
    game.RunFor(moment);
    ASSERT_EQ(FrontWindow(), "CheapPremiumAccessWindow");
    Memberships::Get().forced = {.error = "declined"};
    TapAndWait("buyButton");
    EXPECT_EQ(FrontWindow(), "ErrorMessageWindow");
}

TEST_F(MembershipOffersTest, SmallShopGrantsInitialAndRecurringDiamonds) {
    SmallShopWithSubsRule rule;
    ASSERT_TRUE(rule.CanShow());
    rule.Show("test", {});
    game.RunFor(moment);
    const int before = Diamonds();
    game.Tap(*WindowsManager::GetTopWindow()->Root().FindNode("main")->FindNode<Button>("buyButton"));
    game.RunFor(moment);
    EXPECT_EQ(Diamonds(), before + 100);
    EXPECT_TRUE(Service().HasAccess(AccessKind::VipPass));
    EXPECT_TRUE(game.RunUntil([this] { return std::ranges::count(game.Texts(), "+100") > 0; }, 5));
    CloseWindows();
    EXPECT_FALSE(rule.CanShow());

    SmallShopWithSubsIntervalRewardChecker checker;
    PassDays(6);
    EXPECT_FALSE(checker.Check());
    PassDays(24);  // missed intervals aren't made up for
    ASSERT_TRUE(checker.Check());
    checker.Show({});
    game.RunFor(moment);
    EXPECT_THAT(game.Texts(), Contains("50 diamonds"));
    WindowsManager::GetTopWindow()->Close();
    game.RunFor(moment);
    EXPECT_TRUE(WindowsManager::IsWindowOpen<PackRewardWindow>());
    CloseWindows();
    EXPECT_EQ(Diamonds(), before + 150);
    EXPECT_FALSE(checker.Check());

    bool isClosed = false;
    checker.Show([&isClosed] { isClosed = true; });  // as if another device had granted them since `Check`
    EXPECT_TRUE(isClosed);
    EXPECT_EQ(Diamonds(), before + 150);
}

TEST_F(MembershipOffersTest, EachOfferOfTheSmallShopGrantsItsOwnDiamonds) {
    auto offers = RemoteConfigProvider::GetOrDefault<SmallShopWithSubsData>(keys::SmallShopWithSubsData);
    offers["SweetOffer"].OfferingKey = offers["MidSmallBox"].OfferingKey;
    WindowsManager::OpenWindow<SmallShopWithSubsWindow>(offers);
    game.RunFor(moment);
    const int before = Diamonds();
    game.Tap(*game.Find("midSmallBox")->FindNode("buyButton"));
    game.RunFor(moment);
    EXPECT_EQ(Diamonds() - before, offers["MidSmallBox"].DiamondsCountInitial);
    game.RunFor(10);  // reports go out one by one
    EXPECT_THAT(game.EventValues("purchase_pressed_2", "diamonds_count"), ElementsAre("30"));
    EXPECT_THAT(game.EventValues("purchase_pressed_2", "placement"), ElementsAre("4"));
}

TEST_F(MembershipOffersTest, PackOfTheSmallShopIsReportedWithItsWindow) {
    StoreClient::Get().forced = StoreClient::Forced{};
    SmallShopWithSubsRule().Show("test", {});
    game.RunFor(moment);
    game.Tap(*game.Find("inAppOffer")->FindNode("buyButton"));
    game.RunFor(10);  // reports go out one by one
    EXPECT_THAT(game.EventValues("purchase_pressed_2", "product_name"), ElementsAre("hot_offer_320d0t"));
    EXPECT_THAT(game.EventValues("reward_claimed_2", "detail"), ElementsAre("ShopWithSubs"));
}

TEST_F(MembershipOffersTest, SmallShopClosesIfAnOfferIsMissing) {
    auto offers = RemoteConfigProvider::GetOrDefault<SmallShopWithSubsData>(keys::SmallShopWithSubsData);
    const auto isShown = [this](const SmallShopWithSubsData& shown) {
        WindowsManager::OpenWindow<SmallShopWithSubsWindow>(shown);
        game.RunFor(moment);
        return WindowsManager::IsWindowOpen<SmallShopWithSubsWindow>();
    };
    offers["InApp"].DiamondsCountInitial = 0;
    EXPECT_FALSE(isShown(offers)) << "the pack has no contents";
    offers["InApp"] = {.OfferingKey = "not.on.sale", .DiamondsCountInitial = 320};
    EXPECT_FALSE(isShown(offers));
    offers.erase("InApp");
    EXPECT_FALSE(isShown(offers));
}

TEST_F(MembershipOffersTest, SmallShopStrikesOutOnlyHigherPrices) {
    auto offers = RemoteConfigProvider::GetOrDefault<SmallShopWithSubsData>(keys::SmallShopWithSubsData);
    for (const auto& [pack, isShown] : {std::pair{"quenvel.hearts.50d", true}, {"quenvel.hearts.10d", false}}) {
        offers["MainVIP"].OldPriceOfferingKey = pack;
        WindowsManager::OpenWindow<SmallShopWithSubsWindow>(offers);
        game.RunFor(moment);
        EXPECT_EQ(game.Find("main")->FindNode("oldPriceLabel")->IsActive(), isShown) << pack;
        CloseWindows();
    }
}

TEST_F(MembershipOffersTest, SmallShopSellsOnlyWhatTheMemberLacks) {
    auto offers = RemoteConfigProvider::GetOrDefault<SmallShopWithSubsData>(keys::SmallShopWithSubsData);
    Data().premiumData.SetIsSubscriber(true);
    const auto isShown = [&] {
        WindowsManager::OpenWindow<SmallShopWithSubsWindow>(offers);
        game.RunFor(moment);
        return WindowsManager::IsWindowOpen<SmallShopWithSubsWindow>();
    };
    EXPECT_FALSE(isShown());
    for (auto& [slot, offer] : offers) offer.Type = SmallShopSubType::VipPass;
    EXPECT_TRUE(isShown());
}

// The card in the library, after the plain offer was shown a few times.
TEST_F(MembershipOffersTest, LibraryCardOnlyPromisesRealTrials) {
    game.SetRemoteValue("EnablePremiumSubscription", "1");
    game.Restart();
    Start();
    CloseWindows();
    Data().SetCurrentSegment(PaySegment::LowNP);
    for (int shown = 0; shown < 4; ++shown) {
        Offered();
        if (shown == 0) PassDays(4);  // starts the turn of the other offer
    }
    const std::string promise = dynamic_cast<Text&>(*game.Find("buttonLabel")).GetText();
    TapAndWait("buttonLabel");
    EXPECT_EQ(promise == "Try it free", dynamic_cast<Text&>(*game.Find("buyButtonLabel")).GetText() == "Try it free");
}

// The special offers may replace the plain one from the beginning.
TEST_F(MembershipOffersTest, LibraryCardNamesThePriceOfTheNextSpecialOffer) {
    game.SetRemoteValue("EnablePremiumSubscription", "1");
    game.SetRemoteValue("PremiumSubCarouselData", R"({"SubCarouselNodes": {
        "ClearSub": {"DurationHours": 72, "KeysForSegments": {"50np": "premium_month"}},
        "OnboardingSub": {"DurationHours": 24, "KeysForSegments": {"50np": "premium_welcome"}}}})");
    game.Restart();
    Start();
    CloseWindows();
    const auto price = [this] { return dynamic_cast<Text&>(*game.Find("priceLabel")).GetText(); };
    for (const char* const next : {"$3.49 for 1 month, then $6.99 a month", "$6.99 a month"}) {
        PassDays(4);
        game.RunFor(2);
        EXPECT_EQ(price(), next);
        TapAndWait("buttonLabel");
        EXPECT_EQ(price(), next);
        CloseWindows();
    }
}

TEST_F(MembershipOffersTest, OfferPromisesTheDiamondsThatMembersGet) {
    const std::pair<const char*, const char*> cases[] = {
        {R"({"NonPayingProductID": "premium_month", "HeartsPerDay": 40})", "1,200 diamonds a month, 40 every day"},
        {R"({"NonPayingProductID": "premium_month"})", "120 diamonds a month, 4 every day"}};
    for (const auto& [data, promise] : cases) {
        CloseWindows();
        Switch(keys::PremiumSubscriptionData, data);
        Offer();
        EXPECT_THAT(game.Texts(), Contains(promise));
    }
    TapAndWait("buyButton");
    ASSERT_TRUE(IsMember());
    EXPECT_EQ(Data().premiumData.heartPerDay, 4);
}

// The library may stay open, or in the background, longer than the offer lasts.
TEST_F(MembershipOffersTest, LibraryCardDoesNotAdvertiseAnEndedOffer) {
    game.SetRemoteValue("EnablePremiumSubscription", "1");
    game.SetRemoteValue("EnableOnboardingPremium", "1");
    game.Restart();
    Start();
    CloseWindows();
    ASSERT_THAT(game.Texts(), Contains("$3.49 for 1 month, then $6.99 a month"));
    PassDays(2);
    game.RunFor(2);
    EXPECT_THAT(game.Texts(), Contains("3 days free, then $6.99 a month"));
    Switch(keys::EnablePremiumSubscription, "0");
    game.RunFor(2);
    EXPECT_FALSE(game.Find("buttonLabel")) << "the card would lead nowhere";
}

TEST_F(MembershipOffersTest, WelcomeOfferIsAdvertisedWithoutThePlainOne) {
    OpenWelcomeOffer();
    EXPECT_EQ(FrontWindow(), "OnboardingPremiumWindow");
    CloseWindows();
    ShopDefaults::OpenShop("test");
    game.RunFor(moment);
    TapAndWait("mainButton");
    EXPECT_EQ(FrontWindow(), "OnboardingPremiumWindow");
    CloseWindows();
    TapAndWait("rewardsTab");
    ASSERT_TRUE(game.Find("becomeMember"));
    game.Tap(*game.Find("becomeMember")->FindNode("button"));
    game.RunFor(moment);
    EXPECT_EQ(FrontWindow(), "OnboardingPremiumWindow");
}

TEST_F(MembershipOffersTest, NextPageOfTheWelcomeOfferSlidesInWithItsPicture) {
    OpenWelcomeOffer();
    const Scroll& pages = dynamic_cast<Scroll&>(*game.Find("roller"));
    const PicturePtr next = pages.Nodes()[1]->FirstOf<Pic>()->Shown();
    ASSERT_TRUE(game.RunUntil([&pages] { return pages.Offset() > 0; }));
    EXPECT_TRUE(next->IsReady());
}

TEST_F(MembershipOffersTest, WrongClockDoesNotExtendAnOffer) {
    Data().SetCurrentSegment(PaySegment::LowNP);
    const DateTime now = GameTimeService::Now();
    const auto look = [this, now](int daysAhead) {
        game->engine.loop.SetNow(now.PlusDays(daysAhead));
        Offer();
        const std::vector<std::string> texts = game.Texts();
        CloseWindows();
        return texts;
    };
    for (const int daysAhead : {0, 400, 400, 400}) look(daysAhead);  // until the offer with a countdown is due
    EXPECT_THAT(look(0), Not(Contains("400d 23h")));
    Switch(keys::EnableOnboardingPremium, "1");
    look(400);
    EXPECT_THAT(look(0), Not(Contains("400d 23h")));
}

TEST_F(MembershipOffersTest, ExpiredOfferClosesItself) {
    WindowsManager::OpenWindow<TrialSubscriptionWindow>({.firstOfferingKey = "premium_month_trial",
                                                         .secondOfferingKey = "premium_month",
                                                         .end = GameTimeService::Now().PlusSeconds(-20)});
    game.RunFor(moment);
    EXPECT_FALSE(WindowsManager::IsWindowOpen<TrialSubscriptionWindow>());
}

TEST_F(MembershipOffersTest, OffersCloseIfTheServiceDoesNotRespond) {
    game.Restart();
    Memberships::Get().forced = {.isSilent = true};
    game.Start();
    game.RunFor(40);
    WindowsManager::OpenWindow<PremiumForCheapUsersWindow>(
        {.TrialSubscriptionId = "premium_month_trial", .PaidSubscriptionId = "premium_3_months", .HeartsPerDay = 10});
    game.RunFor(moment);
    TapAndWait("paidSelector");
    game.RunFor(35);
    EXPECT_FALSE(WindowsManager::IsWindowOpen<PremiumForCheapUsersWindow>());
    SmallShopWithSubsRule().Show("test", {});
    game.RunFor(35);
    EXPECT_FALSE(WindowsManager::IsWindowOpen<SmallShopWithSubsWindow>());
}

TEST_F(MembershipOffersTest, EachPlanIsReportedAsTheOnlyProduct) {
    game.RunFor(10);  // reports go out one by one
    const std::size_t earlier = game.Events().size();
    WindowsManager::OpenWindow<TrialSubscriptionWindow>({.firstOfferingKey = "premium_month_trial",
                                                         .secondOfferingKey = "premium_month",
                                                         .end = GameTimeService::Now().PlusDays(1)});
    game.RunFor(moment);
    TapAndWait("switcher");
    TapAndWait("buyButton");
    const std::vector<json::object> events = game.Events();
    ASSERT_GT(events.size(), earlier + 4);
    EXPECT_EQ(events[earlier].at("event"), "subscription_screen_shown");
    EXPECT_EQ(events[earlier + 1].at("event"), "paid_offer_shown_2");
    const json::object& pressed = events[earlier + 4].at("parameters").as_object();
    EXPECT_EQ(pressed.at("product_id"), "premium_month");
    EXPECT_EQ(pressed.at("placement"), "1");
}

TEST_F(MembershipOffersTest, UnavailableOfferIsNotReported) {
    Switch(keys::EnablePremiumSubscription, "0");
    SubscriptionChecker().Show([this] { ++closed; });
    EXPECT_EQ(closed, 1);
    game.RunFor(10);  // reports go out one by one
    EXPECT_THAT(game.EventNames(), Contains("session_started"));
    EXPECT_THAT(game.EventNames(), Not(Contains("offer_shown")));
}

TEST_F(MembershipOffersTest, RepeatedOfferIsReportedWithoutDuplicateProducts) {
    OffersWindowModel model({.screenId = "Club"});
    model.AddSubscriptionTier("premium_month");
    const Task<bool> loading = model.LoadAllSubscriptions();
    ASSERT_TRUE(game.RunUntil([&loading] { return loading.IsDone(); }));
    game.RunFor(10);  // reports go out one by one
    for (int i = 0; i < 2; ++i) model.SendShown();
    game.RunFor(0.2);
    EXPECT_THAT(game.EventValues("paid_offer_shown_2", "product_ids"), ElementsAre("premium_month", "premium_month"));
}

}  // namespace
}  // namespace Quenvel
