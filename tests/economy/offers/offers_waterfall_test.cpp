#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "core/config/remote_config_provider.h"
#include "core/events/game_events.h"
#include "core/game_core.h"
#include "economy/offers/offers_waterfall_service.h"
#include "tests/support/test_game.h"
#include "userdata/sections/offers_data.h"
#include "userdata/user_data.h"

namespace Quenvel {
namespace {

using testing::ElementsAre;

// Stands for a window that sells.
template <char name>
struct Offer {};

class OffersWaterfallTest : public testing::Test {
  protected:
    TestGame game{0.25f};
    std::vector<std::string> shown;
    bool isThere = true;  // the second offer

    template <char name>
    struct Rule : IOfferRule {
        explicit Rule(OffersWaterfallTest& itsTest) : test(itsTest) {}
        bool CanShow() override { return name != 'B' || test.isThere; }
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
    static OffersWaterfallService& Service() { return GameServices::Get<OffersWaterfallService>(); }
    static int Walks() { return UserData::Get().offerData.offersWaterfallSequenceIndex; }

    // The name of the window that stands for an offer.
    template <char name>
    static std::string NameOf() {
        return ShortTypeName(typeid(Offer<name>));
    }
    // Closes one offer after the other; yields which there were.
    std::vector<std::string> Walk(std::string config) {
        for (const auto& [letter, name] :
             {std::pair{"$A", NameOf<'A'>()}, {"$B", NameOf<'B'>()}, {"$C", NameOf<'C'>()}})
            for (std::size_t at; (at = config.find(letter)) != std::string::npos;) config.replace(at, 2, name);
        Game::The<RemoteConfigProvider>().Override(keys::OffersWaterfallData, config);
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

TEST_F(OffersWaterfallTest, ShowsWhatIsDueOneAfterTheOther) {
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
        // It would never end.
        {R"({"MaxInRow": 3, "Nodes": [{"OfferName": "$A", "ShowNext": true, "IgnoreMaxShown": true},
            {"OfferName": "$B", "ShowNext": true, "IgnoreMaxShown": true, "GoTo": "$A"}]})",
         {"A", "B", "A", "B"}},
        {R"({"MaxInRow": 3, "Nodes": [{"OfferName": "$A", "MinSequenceIndexToShow": 100}, {"OfferName": "$B"}]})",
         {"B"}},
    };
    int walks = Walks();
    for (const Case& test : cases) {
        SCOPED_TRACE(test.config);
        EXPECT_EQ(Walk(test.config), test.shown);
        EXPECT_EQ(Walks(), ++walks);
    }
    isThere = false;
    EXPECT_THAT(Walk(cases[0].config), ElementsAre("A"));
}

TEST_F(OffersWaterfallTest, AnotherSceneEndsIt) {
    Game::The<RemoteConfigProvider>().Override(
        keys::OffersWaterfallData,
        fmt::format(R"({{"MaxInRow": 3, "Nodes": [{{"OfferName": "{}", "ShowNext": true}}, {{"OfferName": "{}"}}]}})",
                    NameOf<'A'>(), NameOf<'B'>()));
    const int walks = Walks();
    Service().RestartWaterfall();
    GameCore::Events().Publish(SceneClosingEvent());
    closing();
    game.RunFor(1);
    EXPECT_THAT(shown, ElementsAre("A"));
    EXPECT_EQ(Walks(), walks);
}

}  // namespace
}  // namespace Quenvel
