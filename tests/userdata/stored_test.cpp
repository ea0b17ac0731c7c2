#include "engine/text/strings.h"
#include "tests/userdata/player_test.h"
#include "userdata/stored_details.h"

namespace Quenvel {
namespace {

enum class Mood { Calm, Angry };
BOOST_DESCRIBE_ENUM(Mood, Calm, Angry)

struct Pet {
    std::string name;
    int age = 3;
};
BOOST_DESCRIBE_STRUCT(Pet, (), (name, age))

class Home : public Section {
  public:
    using Section::Section;
    Stored<int> rooms{this, "Rooms", 4};
    Stored<int, AsJsonText> floors{this, "Floors"};
    Stored<bool> lit{this, "Lit"};
    Stored<float> size{this, "Size"};
    Stored<std::string> street{this, "Street"};
    Stored<DateTime> built{this, "Built"};
    Stored<Mood> mood{this, "Mood"};
    Stored<std::vector<int>> numbers{this, "Numbers"};
    Stored<std::vector<Pet>, AsJsonText> pets{this, "Pets"};
    StoredMap<std::string, int> visits{this, "Visits"};
};

class StoredTest : public PlayerTest {
  protected:
    CloudNode place = CloudTree::Get().Root().Child("home");
};

TEST_F(StoredTest, KeyIsUsedOnlyOnce) {
    Home home;
    EXPECT_THROW(Stored<int>(&home, "Rooms"), std::logic_error);
}

TEST_F(StoredTest, AllFormsAreReadAndOneIsWritten) {
    struct Case {
        const char *key, *stored, *written;
    };
    const Case cases[] = {
        {"Rooms", "12", "12"},
        {"Rooms", "\"12\"", "12"},
        {"Rooms", "null", "4"},
        {"Rooms", "\"many\"", "4"},
        {"rOOMS", "12", "12"},
        {"Floors", "\"3\"", "\"3\""},
        {"Floors", "3", "\"3\""},
        {"Lit", "true", "true"},
        {"Lit", "\"True\"", "true"},
        {"Size", "0.1", "0.1"},
        {"Street", "\"Elm / 5\"", "\"Elm / 5\""},
        {"Built", "\"2024-03-05 14:07:09Z\"", "\"2024-03-05 14:07:09Z\""},
        {"Built", "\"2024-03-05T14:07:09.25+02:00\"", "\"2024-03-05 14:07:09Z\""},
        {"Built", "\"soon\"", "\"0001-01-01 00:00:00Z\""},
        {"Mood", "\"Angry\"", "\"Angry\""},
        {"Mood", "1", "\"Angry\""},
        {"Mood", "\"Hungry\"", "\"Calm\""},
        {"Numbers", "[1,2]", "[1,2]"},
        {"Numbers", "\"[1,2]\"", "[1,2]"},
        {"Numbers", "\"[1,\"", "[]"},
        {"Pets", R"("[{\"name\":\"Tom\",\"age\":9}]")", R"("[{\"name\":\"Tom\",\"age\":9}]")"},
        {"Pets", R"([{"Name":"Tom"},7])", R"("[{\"name\":\"Tom\",\"age\":3}]")"},
        {"Visits", R"({"b":2,"a":"1","c":"?"})", R"({"b":2,"a":1})"},
    };
    for (const Case& test : cases) {
        SCOPED_TRACE(fmt::format("{}: {}", test.key, test.stored));
        Home home;
        json::object all;
        all[test.key] = ParseJson(test.stored);
        all["Street2"] = "unknown";
        home.Load(all);
        home.Bind(place);
        home.Save();
        const std::string key = EqualsIgnoringCase(test.key, "Rooms") ? "Rooms" : test.key;
        EXPECT_EQ(ToJson(Read(place.Child(key))), test.written);
    }
}

TEST_F(StoredTest, WriteRuleDecidesWhatIsAccepted) {
    struct Case {
        Write rule;
        std::string stored, given;
        bool isAccepted;
    };
    const Case cases[] = {
        {Write::Always, "a", "", true},    {Write::Always, "a", "a", true},    {Write::Changed, "a", "a", false},
        {Write::Changed, "a", "", true},   {Write::Changed, "", "", false},    {Write::Once, "a", "b", false},
        {Write::Once, "", "b", true},      {Write::Once, "", "", false},       {Write::NonEmpty, "a", "b", true},
        {Write::NonEmpty, "a", "", false}, {Write::NonEmpty, "a", "a", false},
    };
    for (const Case& test : cases) {
        SCOPED_TRACE(fmt::format("rule {}: \"{}\" to \"{}\"", int(test.rule), test.stored, test.given));
        Section section;
        Stored<std::string> value{&section, "Value", test.rule};
        section.Load(json::object{{"Value", test.stored}});
        section.Bind(place);
        place.Child("Value").Write("untouched");
        int raised = 0;
        value.Changed.Connect([&](const std::string&) { ++raised; });
        EXPECT_EQ(value.Set(test.given), test.isAccepted);
        EXPECT_EQ(raised, test.isAccepted);
        EXPECT_EQ(*value, test.isAccepted ? test.given : test.stored);
        EXPECT_EQ(Read(place.Child("Value")), json::value(test.isAccepted ? test.given : "untouched"));
    }
}

TEST_F(StoredTest, ListenerMayChangeTheValueAgain) {
    Section section;
    Stored<int> value{&section, "Value"};
    section.Bind(place);
    value.Changed.Connect([&](const int& now) {
        if (now == 5) value.Set(6);
    });
    value.Set(5);
    EXPECT_EQ(*value, 6);
    EXPECT_EQ(Read(place.Child("Value")), json::value(6));
}

TEST_F(StoredTest, CountersStopAtTheirLimits) {
    Section section;
    Stored<int> value{&section, "Value", 2'147'483'000};
    value.Add(1000);
    EXPECT_EQ(*value, 2'147'483'647);
    value.Add(-1);
    EXPECT_EQ(*value, 2'147'483'646);
}

TEST_F(StoredTest, FollowedValueChangesWithTheDatabase) {
    Section section;
    Followed<int> value{&section, "Value", 7};
    section.Bind(place);
    std::vector<int> reports;
    value.Reported.Connect([&](const int& now) { reports.push_back(now); });
    Step();
    value.Set(100);
    value.Set(90);
    value.Set(80);  // before the first report arrives
    EXPECT_EQ(reports, std::vector<int>{0});
    Step();
    place.Child("Value").Write("no number");
    Step();
    place.Child("Value").Write(5);
    Step();
    EXPECT_EQ(reports, (std::vector{0, 80, 5}));
    EXPECT_EQ(*value, 5);
}

TEST_F(StoredTest, EachMapEntryHasItsOwnNode) {
    Home home;
    home.Bind(place);
    home.visits.Put("a/b", 1);
    home.visits.Add("a/b", 2);
    home.visits.Put("c.d", 5);
    home.visits.Put("", 9);
    EXPECT_EQ(ToJson(Read(place.Child("Visits"))), R"({"a/b":3,"c.d":5})");
    home.visits.Erase("a/b");
    EXPECT_EQ(ToJson(Read(place.Child("Visits"))), R"({"c.d":5})");
}

TEST_F(StoredTest, DataInOtherFormsAndSpellingsSurvivesTheNextChange) {
    place.Child("Visits").Write(R"({"a":1,"b":2})");
    place.Child("ROOMS").Write(9);
    Home home;
    home.Load(Read(place));
    home.Bind(place);
    home.visits.Put("c", 3);
    EXPECT_EQ(ToJson(Read(place.Child("Visits"))), R"({"a":1,"b":2,"c":3})");
    EXPECT_EQ(home.rooms, 9);
    home.rooms.Set(10);
    Home again;
    again.Load(Read(place));
    EXPECT_EQ(again.rooms, 10);
}

}  // namespace
}  // namespace Quenvel
