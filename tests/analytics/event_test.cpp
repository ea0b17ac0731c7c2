#include "analytics/event.h"

#include <gmock/gmock.h>

#include "analytics/bus_reports.h"
#include "analytics/events/startup.h"
#include "analytics/screen_path.h"
#include "core/events/events_manager.h"
#include "tests/analytics/analytics_test.h"
#include "userdata/events.h"

namespace Quenvel {
namespace {

using testing::ElementsAre;

std::vector<std::string> ParametersOf(const AnalyticsEvent& event) {
    std::vector<std::string> parameters;
    for (const EventParameter& parameter : event.parameters)
        parameters.push_back(parameter.key + "=" + ToJson(parameter.value));
    return parameters;
}

TEST(AnalyticsEvent, ContainsItsParametersInOrder) {
    const AnalyticsEvent event = {"name",
                                  Reach::Everyone,
                                  {{"flag", true},
                                   {"empty", ""},
                                   IfSet("absent", ""),
                                   IfSet("present", "x"),
                                   {"number", -5},
                                   {"date", DateTime(2024, 5, 1, 13, 45, 7)}}};
    EXPECT_THAT(ParametersOf(event), ElementsAre(R"(flag="True")", R"(empty="")", R"(present="x")", "number=-5",
                                                 R"(date="2024-05-01 13:45:07Z")"));
}

TEST(AnalyticsEvent, SplitsTheScreenPath) {
    const struct {
        AnalyticsEvent::Part path;
        std::vector<std::string> screens;
    } cases[] = {
        {ScreenPath("Main/Shop/Offer"), {R"(screen="Main")", R"(screen1="Shop")", R"(screen2="Offer")"}},
        {ScreenPath("/Shop//Offer/"), {R"(screen="Shop")", R"(screen1="Offer")"}},
        {ScreenPath(""), {R"(screen="")"}},
        {ScreenPathIfSet(""), {}},
        {ScreenPathIfSet("Shop"), {R"(screen="Shop")"}},
        {ScreenPathFromSecond("a/b/c"), {R"(screen="b")", R"(screen2="c")"}},
        {ScreenPathFromSecond("a//b"), {R"(screen="")", R"(screen2="b")"}},
        {ScreenPathFromSecond("a"), {}},
    };
    for (const auto& [path, screens] : cases) EXPECT_EQ(ParametersOf({"name", Reach::Cloud, {path}}), screens);
}

TEST(AnalyticsEvent, LongConfigurationValuesAreHashed) {
    for (const std::string& value : {std::string(100, 'x'), std::string(98, 'x') + "é€"})
        EXPECT_THAT(ParametersOf(events::ConfigValue("key", value)).at(1), testing::HasSubstr("xxx"));
    EXPECT_EQ(ParametersOf(events::ConfigValue("key", "é" + std::string(101, 'x'))).at(1),
              R"(value="5E932D2246BDFECFB9BB12BAA0F172B1")");
}

class ScreenPathTest : public testing::Test {
  protected:
    FrameLoop loop;
    Game game;
    AnalyticsContext& context = AnalyticsContext::Get();
};

TEST_F(ScreenPathTest, ContainsBookAndWindowOrElseTheMenuTab) {
    context.currentPlace = "Books";
    EXPECT_EQ(GetScreenPath(), "Books");
    std::string window = "Books/Shop/Shop";
    context.topWindowPath = [&window] { return window; };
    EXPECT_EQ(GetScreenPath(), "Books/Shop/Shop");
    context.openBook = [] { return OpenBook{.path = "book_a_ch1_d2"}; };
    window = "book_a_ch1_d2/Shop";
    EXPECT_EQ(GetScreenPath(), "book_a_ch1_d2/Shop");
    EXPECT_EQ(GetScreenPathShort(), "book_a_ch1_d2/book_a_ch1_d2/Shop");
    EXPECT_EQ(GetScreenPathWithout({"book_a_ch1_d2"}), "Shop");
    window = "";
    EXPECT_EQ(GetScreenPath(), "book_a_ch1_d2");
}

class CommonParametersTest : public AnalyticsTest {
  protected:
    json::object SendAndReceive(const AnalyticsEvent& event) {
        AnalyticsSender::SendEvent(event);
        return TakeEvents("product_analytics").at(0).at("parameters").as_object();
    }
};

TEST_F(CommonParametersTest, ContainTheOpenBook) {
    const AnalyticsEvent plain = {"plain", Reach::Everyone};
    json::object received = SendAndReceive(plain);
    EXPECT_EQ(received.at("diamonds"), 0);
    EXPECT_EQ(received.at("pay_segment"), "lownp");
    EXPECT_TRUE(received.contains("content_version"));
    for (const char* const key : {"book_id", "open_chapter", "open_script", "open_progress"})
        EXPECT_FALSE(received.contains(key)) << key;
    const json::object inCloud = TakeEvents("cloud_analytics").at(0);
    for (const json::value& parameter : inCloud.at("parameters").as_array())
        EXPECT_NE(parameter.at(0), "content_version");

    OpenBook book{.id = "night_train"};
    context.openBook = [&book] { return book; };
    received = SendAndReceive(plain);
    EXPECT_EQ(received.at("book_id"), "night_train");
    EXPECT_EQ(received.at("open_progress"), -1);
    EXPECT_FALSE(received.contains("open_chapter"));

    book = {.id = "night_train", .chapter = 2, .script = "night_train_1", .progress = 12};
    received = SendAndReceive({"own book", Reach::Everyone, {{"book_id", "red_umbrella"}, {"diamonds", -1}}});
    EXPECT_EQ(received.at("book_id"), "red_umbrella");
    EXPECT_EQ(received.at("open_chapter"), 2);
    EXPECT_EQ(received.at("open_script"), "night_train_1");
    EXPECT_EQ(received.at("diamonds"), 0) << "common ones replace the event's own";
}

// From an event on the bus to what the services receive when the player spends a ticket.
TEST_F(CommonParametersTest, SpentTicketIsReportedThroughTheEventBus) {
    BusReports::Get();
    EventsManager::Get().Publish(CurrencySpentEvent{
        Currency::Tickets, 1, 4, {.source = "Books/Preview", .itemName = "chapter", .itemDetail = "night_train-2"}});
    EXPECT_THAT(TakeEventNames("cloud_analytics"), ElementsAre("balance_spent_2"));
    const std::vector<json::object> received = TakeEvents("product_analytics");
    ASSERT_EQ(received.size(), 2u);
    const json::object& spent = received[0].at("parameters").as_object();
    EXPECT_EQ(spent.at("currency"), "ticket");
    EXPECT_EQ(spent.at("item_id"), "night_train-2");
    EXPECT_EQ(spent.at("screen1"), "Preview");
    EXPECT_EQ(received[1].at("event"), "spent_tickets_on_chapter");
    EXPECT_EQ(ProductAnalytics::UserProperties(), (json::object{{"tickets_spent", 1}, {"tickets_now", 4}}));
}

}  // namespace
}  // namespace Quenvel
