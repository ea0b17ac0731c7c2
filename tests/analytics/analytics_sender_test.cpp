#include "analytics/analytics_sender.h"

#include <gmock/gmock.h>

#include "tests/analytics/analytics_test.h"
#include "tests/engine/logged.h"
#include "userdata/local_settings.h"

namespace Quenvel {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class AnalyticsSenderTest : public AnalyticsTest {};

AnalyticsEvent Named(std::string name, Reach reach = Reach::Cloud) { return {std::move(name), reach}; }

TEST_F(AnalyticsSenderTest, ReachSelectsTheServices) {
    AnalyticsSender::SendEvent(Named("a", Reach::Product));
    AnalyticsSender::SendEvent(Named("b", Reach::Cloud));
    AnalyticsSender::SendEvent(Named("c", Reach::Everyone));
    EXPECT_THAT(TakeEventNames("cloud_analytics"), ElementsAre("b", "c"));
    EXPECT_THAT(TakeEventNames("product_analytics"), ElementsAre("a", "c"));
    EXPECT_THAT(TakeEventNames("attribution"), ElementsAre("a", "c"));
}

TEST_F(AnalyticsSenderTest, EventsAreQueuedUntilServicesAreReadyAndKeepTheirOrder) {
    isReady = false;
    for (const char* const name : {"1", "2", "3"}) AnalyticsSender::SendEvent(Named(name));
    isReady = true;
    Step(3);
    EXPECT_THAT(TakeEventNames("cloud_analytics"), IsEmpty()) << "until the next one is sent";
    AnalyticsSender::SendEvent(Named("4"));
    EXPECT_THAT(TakeEventNames("cloud_analytics"), ElementsAre("1"));
    Step();
    EXPECT_THAT(TakeEventNames("cloud_analytics"), ElementsAre("2"));
    AnalyticsSender::SendEvent(Named("5"));
    Step(5);
    EXPECT_THAT(TakeEventNames("cloud_analytics"), ElementsAre("3", "4", "5"));
    AnalyticsSender::SendEvent(Named("6"));
    EXPECT_THAT(TakeEventNames("cloud_analytics"), ElementsAre("6"));
}

TEST_F(AnalyticsSenderTest, QueueStopsWhenServicesAreNoLongerReady) {
    isReady = false;
    for (const char* const name : {"1", "2", "3"}) AnalyticsSender::SendEvent(Named(name));
    isReady = true;
    AnalyticsSender::SendEvent(Named("4"));
    isReady = false;
    Step(3);
    EXPECT_THAT(TakeEventNames("cloud_analytics"), ElementsAre("1"));
    isReady = true;
    AnalyticsSender::SendEvent(Named("5"));
    Step(5);
    EXPECT_THAT(TakeEventNames("cloud_analytics"), ElementsAre("2", "3", "4", "5"));
}

TEST_F(AnalyticsSenderTest, DetailsAreSentBeforeTheirEventUnlessOthersAreQueued) {
    AnalyticsEvent offer = Named("offer", Reach::Everyone);
    offer.before = {Named("detail 1"), Named("detail 2")};
    AnalyticsSender::SendEvent(offer);
    EXPECT_THAT(TakeEventNames("cloud_analytics"), ElementsAre("detail 1", "detail 2", "offer"));
    EXPECT_THAT(TakeEventNames("product_analytics"), ElementsAre("offer"));

    isReady = false;
    AnalyticsSender::SendEvent(offer);
    AnalyticsSender::SendEvent(Named("x"));
    isReady = true;
    AnalyticsSender::SendEvent(Named("y"));
    Step(6);
    EXPECT_THAT(TakeEventNames("cloud_analytics"), ElementsAre("offer", "x", "y", "detail 1", "detail 2"));
}

TEST_F(AnalyticsSenderTest, FaultyEventDoesNotStopOthers) {
    isReady = false;
    AnalyticsSender::SendEvent(Named("good", Reach::Product));
    AnalyticsSender::SendEvent({"faulty", Reach::Product, {{"a", 1}, {"a", 2}}});
    isReady = true;
    AnalyticsSender::SendEvent(Named("fine", Reach::Product));
    Step(3);
    EXPECT_THAT(TakeEventNames("product_analytics"), ElementsAre("good", "fine"));
}

TEST_F(AnalyticsSenderTest, UserPropertiesAreSentAtOnceAndCombinedByKind) {
    isReady = false;
    const UserProperty properties[] = {
        {"once", UserProperty::SetOnce, "first"},
        {"once", UserProperty::SetOnce, "second"},
        {"set", UserProperty::Set, true},
        {"set", UserProperty::Set, false},
        {"sum", UserProperty::Add, 5},
        {"sum", UserProperty::Add, -2},
        {"value", UserProperty::Add, 0.5},
        {"value", UserProperty::Add, 1},
        {"senseless", UserProperty::Add, "text"},
    };
    for (const UserProperty& property : properties) AnalyticsSender::SetUserProperty(property);
    EXPECT_EQ(ProductAnalytics::UserProperties(),
              (json::object{{"once", "first"}, {"set", false}, {"sum", 3}, {"value", 1.5}}));
}

TEST_F(AnalyticsSenderTest, TestersSeeWhatIsSent) {
    const auto send = [] {
        AnalyticsSender::SetUserProperty({"member", UserProperty::Set, true});
        AnalyticsSender::SendEvent({"bought", Reach::Cloud, {{"price", 4.99}, {"place", "Shop"}}});
    };
    EXPECT_EQ(Logged(send), "");
    LocalSettings::ThisRun().isTester = true;
    const std::string log = Logged(send);
    for (const char* const line : {"User property member: True", "\"bought\"", "price: 4.99\n", "place: Shop\n"})
        EXPECT_THAT(log, testing::HasSubstr(line));
}

TEST(AnalyticsWithoutGame, ReportsNothing) {
    AnalyticsSender::SendEvent(Named("event"));
    AnalyticsSender::SetUserProperty({"property", UserProperty::Set, 1});
}

}  // namespace
}  // namespace Quenvel
