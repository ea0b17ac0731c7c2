#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "core/config/remote_config_provider.h"
#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "economy/memberships/small_shop_with_subs_window.h"
#include "economy/offers/offers_waterfall_service.h"
#include "tests/helpers/test_game.h"
#include "ui/windows/windows_manager.h"
#include "userdata/sections/offers_data.h"
#include "userdata/user_data.h"

namespace Quenvel {
namespace {

using testing::ElementsAre;

// Stands in for an offer window.
template <char name>
struct Offer {};

class OffersWaterfallTest : public testing::Test {
  protected:
    TestGame game{0.25f};
    std::vector<std::string> shown;
    bool canShowOfferB = true;

    template <char name>
    struct Rule : IOfferRule {
        explicit Rule(OffersWaterfallTest& fixture) : test(fixture) {}
        bool CanShow() override { return name != 'B' || test.canShowOfferB; }
        void Show(const std::string&, Action closed) override {
            test.shown.emplace_back(1, name);
            test.closing = std::move(closed);
        }
        OffersWaterfallTest& test;
    };

    OffersWaterfallTest() {
        game.Start();
        game.RunFor(0.5);
        Service().OfferRules::Add<Offer<'A'>>(std::make_unique<Rule<'A'>>(*this));
        Service().OfferRules::Add<Offer<'B'>>(std::make_unique<Rule<'B'>>(*this));
        Service().OfferRules::Add<Offer<'C'>>(std::make_unique<Rule<'C'>>(*this));
    }
    static OffersWaterfallService& Service() { return OffersWaterfallService::Get(); }
    static int CompletedRuns() { return UserData::Get().offerData.offersWaterfallSequenceIndex; }

    // The class name of the stand-in window.
    template <char name>
    static std::string NameOf() {
        return ShortTypeName(typeid(Offer<name>));
    }
    // Runs the waterfall with this configuration and closes each offer. Returns the offers that were shown.
    std::vector<std::string> RunWaterfall(std::string config) {
        for (const auto& [letter, name] :
             {std::pair{"$A", NameOf<'A'>()}, {"$B", NameOf<'B'>()}, {"$C", NameOf<'C'>()}})
            for (std::size_t at; (at = config.find(letter)) != std::string::npos;) config.replace(at, 2, name);
        RemoteConfigProvider::Get().Override(keys::OffersWaterfallData, config);
        shown.clear();
        Service().RestartWaterfall();
        for (int i = 0; i < 20 && closing; ++i) {
            std::exchange(closing, {})();
            game.RunFor(0.2);
        }
        return shown;
    }
    std::function<void()> closing;
};

TEST_F(OffersWaterfallTest, ShowsOffersInOrder) {
    struct Case {
        const char* config;
        std::vector<std::string> shown;
    };
    const Case cases[] = {
        {R"({"MaxInRow": 2, "Nodes": [{"OfferName": "$A", "ShowNext": true}, {"OfferName": "$B"}]})", {"A", "B"}},
        {R"({"MaxInRow": 1, "Nodes": [{"OfferName": "$A", "ShowNext": true}, {"OfferName": "$B"}]})", {"A"}},
        {R"({"MaxInRow": 0, "Nodes": [{"OfferName": "$A"}, {"OfferName": "$B", "IgnoreMaxShown": true}]})", {"B"}},
        {R"({"MaxInRow": 3, "Nodes": [{"OfferName": "$A"}, {"OfferName": "$B"},
            {"OfferName": "$C", "IgnoreNotShowNext": true}]})",
         {"A", "C"}},
        {R"({"MaxInRow": 3, "Nodes": [{"OfferName": "$A", "ShowNext": true},
            {"OfferName": "$B", "PreviouslyShownCondition": ["$C"]}, {"OfferName": "$C"}]})",
         {"A", "C"}},
        {R"({"MaxInRow": 3, "Nodes": [{"OfferName": "$A", "ShowNext": true, "GoTo": "$C"}, {"OfferName": "$B"},
            {"OfferName": "$C"}]})",
         {"A", "C"}},
        // Without a limit, this loop would never end.
        {R"({"MaxInRow": 3, "Nodes": [{"OfferName": "$A", "ShowNext": true, "IgnoreMaxShown": true},
            {"OfferName": "$B", "ShowNext": true, "IgnoreMaxShown": true, "GoTo": "$A"}]})",
         {"A", "B", "A", "B"}},
        {R"({"MaxInRow": 3, "Nodes": [{"OfferName": "$A", "MinSequenceIndexToShow": 100}, {"OfferName": "$B"}]})",
         {"B"}},
    };
    int completedRuns = CompletedRuns();
    for (const Case& test : cases) {
        SCOPED_TRACE(test.config);
        EXPECT_EQ(RunWaterfall(test.config), test.shown);
        EXPECT_EQ(CompletedRuns(), ++completedRuns);
    }
    canShowOfferB = false;
    EXPECT_THAT(RunWaterfall(cases[0].config), ElementsAre("A"));
}

TEST_F(OffersWaterfallTest, SceneChangeCancelsTheWaterfall) {
    RemoteConfigProvider::Get().Override(
        keys::OffersWaterfallData,
        fmt::format(R"({{"MaxInRow": 3, "Nodes": [{{"OfferName": "{}", "ShowNext": true}}, {{"OfferName": "{}"}}]}})",
                    NameOf<'A'>(), NameOf<'B'>()));
    const int completedRuns = CompletedRuns();
    Service().RestartWaterfall();
    EventsManager::Get().Publish(SceneClosingEvent());
    closing();
    game.RunFor(1);
    EXPECT_THAT(shown, ElementsAre("A"));
    EXPECT_EQ(CompletedRuns(), completedRuns);
}

TEST_F(OffersWaterfallTest, NextWaterfallOffersTheSmallShopAgain) {
    SmallShopWithSubsRule::WaterfallState::Get().wasShown = true;  // in a waterfall that was cancelled
    RunWaterfall(R"({"MaxInRow": 1, "Nodes": [{"OfferName": "SmallShopWithSubsWindow"}]})");
    EXPECT_TRUE(WindowsManager::IsWindowOpen<SmallShopWithSubsWindow>());
}

}  // namespace
}  // namespace Quenvel
