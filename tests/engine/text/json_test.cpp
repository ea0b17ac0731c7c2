#include "engine/text/json.h"

#include <gmock/gmock.h>

#include <memory>
#include <random>
#include <set>

#include "engine/text/keep_unknown_types.h"
#include "engine/text/ordered_map.h"
#include "engine/text/strings.h"

namespace Quenvel {

enum class Mood { Calm, Angry = 5, None_ };
BOOST_DESCRIBE_ENUM(Mood, Calm, Angry, None_)

enum class DayState { Closed, Open };
BOOST_DESCRIBE_ENUM(DayState, Closed, Open)
template <>
inline constexpr bool isWrittenAsNumber<DayState> = true;

struct Shade {
    int red = 0;
    bool operator==(const Shade&) const = default;
};
void ReadValue(const json::value& from, Shade& to) {
    if (!from.is_string() || !from.get_string().starts_with("#")) throw JsonError("no color");
    to.red = *ParseInt(std::string_view(from.get_string()).substr(1));
}
json::value WriteValue(const Shade& from) { return json::value("#" + std::to_string(from.red)); }

struct Thing {
    std::string id = "none";
    bool operator==(const Thing&) const = default;
};
BOOST_DESCRIBE_STRUCT(Thing, (), (id))

struct Chapter : Thing {
    std::string title;
    double price = 1.5;
    static std::string JsonKey(std::string_view member) { return Capitalised(member); }
    bool operator==(const Chapter&) const = default;
};
BOOST_DESCRIBE_STRUCT(Chapter, (Thing), (title, price))

struct Book {
    std::vector<Chapter> chapters;
    OrderedMap<std::string, int> views;
    std::map<int, bool> flags;
    std::map<Mood, std::set<int>> moods;
    std::optional<int> limit;
    std::shared_ptr<Thing> cover;
    DateTime opened;
    Mood mood = Mood::Angry;
    DayState day = DayState::Open;
    Shade color;
    float share = 0.1f;
    bool new_ = false;
    json::value extra;
};
BOOST_DESCRIBE_STRUCT(Book, (),
                      (chapters, views, flags, moods, limit, cover, opened, mood, day, color, share, new_, extra))

struct Reward {
    DayState type = DayState::Closed;
    int amount = 0;
    bool operator==(const Reward&) const = default;
};
BOOST_DESCRIBE_STRUCT(Reward, (), (type, amount))
struct RewardBox {
    Reward reward;
    std::vector<Reward> more;
    bool operator==(const RewardBox&) const = default;
};
BOOST_DESCRIBE_STRUCT(RewardBox, (), (reward, more))

namespace {

const char* const bookText =
    R"({"chapters":[{"Id":"a","Title":"One","Price":4.99},{"Id":"none","Title":"","Price":1.0}],)"
    R"("views":{"z":1,"a":2},"flags":{"-1":true,"7":false},"moods":{"Calm":[1,2],"None":[]},"limit":null,)"
    R"("cover":{"id":"c"},"opened":"2024-03-05T14:07:09","mood":"Angry","day":1,"color":"#7","share":0.1,"new":true,)"
    R"("extra":{"any":["thing",null]}})";

TEST(JsonTest, RecordIsUnchangedAfterReadingAndWriting) {
    const Book book = FromJson<Book>(bookText);
    EXPECT_EQ(book.chapters[0].id, "a");
    EXPECT_EQ(book.views.begin()->first, "z");
    EXPECT_EQ(book.moods.at(Mood::Calm), (std::set<int>{1, 2}));
    EXPECT_EQ(book.cover->id, "c");
    EXPECT_EQ(ToJson(book), bookText);
}

template <class T>
void ExpectReads(const char* text, const T& expected, T before = {}) {
    ReadValue(ParseJson(text), before);
    EXPECT_EQ(before, expected) << text;
}

TEST(JsonTest, ValuesAreConvertedToTheTypeOfTheMember) {
    ExpectReads("\" 12 \"", 12);
    ExpectReads("12.0", 12);
    ExpectReads("99999999999999999999", std::numeric_limits<int>::max());
    ExpectReads("\"-99999999999999999999\"", std::numeric_limits<int>::min());
    ExpectReads("-1", 0u);
    ExpectReads("300", std::uint8_t{255});
    ExpectReads("18446744073709551615", std::numeric_limits<std::int64_t>::max());
    ExpectReads("true", 1);
    ExpectReads("null", 7, 7);
    ExpectReads("\"\"", 7, 7);
    ExpectReads("\"4,99\"", 4.99);
    ExpectReads("-1e39", std::numeric_limits<float>::lowest());
    ExpectReads("\"True\"", true);
    ExpectReads("1", true);
    ExpectReads("\"0\"", false, true);
    ExpectReads<std::string>("4.99", "4.99");
    ExpectReads<std::string>("[1, true]", "[1,true]");
    ExpectReads<std::string>("null", "", "old");
    ExpectReads("\"angry\"", Mood::Angry);
    ExpectReads("5", Mood::Angry);
    ExpectReads("\"5\"", Mood::Angry);
    ExpectReads("\"none\"", Mood::None_);
    ExpectReads<std::vector<int>>("\"[1, 2]\"", {1, 2});
    ExpectReads<std::vector<int>>("null", {}, {1});
    ExpectReads<std::vector<int>>("[3]", {3}, {1, 2});
    ExpectReads<std::map<std::string, int>>("\"{\\\"a\\\": 1}\"", {{"a", 1}});
    ExpectReads<Thing>("{\"ID\": 5, \"unknown\": {}}", {"5"});
    ExpectReads<Thing>("{\"ID\": \"other case\", \"id\": \"exact\"}", {"exact"});
    ExpectReads<Thing>("null", {"none"}, {"old"});
    ExpectReads<Thing>("{}", {"old"}, {"old"});
    ExpectReads<std::optional<int>>("\"\"", std::nullopt, 5);
    ExpectReads<DateTime>("null", {}, DateTime(2024, 1, 1));
    ExpectReads<std::vector<int>>("\xEF\xBB\xBF// comment\n[1, /* and */ 2,]", {1, 2});
}

TEST(JsonTest, ErrorContainsPathAndReason) {
    const struct {
        const char* text;
        const char* message;
    } cases[] = {
        {R"({"chapters": [{}, {"Price": "cheap"}]})", "chapters[1].Price: expected a number, found \"cheap\""},
        {R"({"mood": "sad"})", "mood: expected one of Calm, Angry, None, found \"sad\""},
        {R"({"mood": 3})", "mood: expected one of Calm, Angry, None, found 3"},
        {R"({"limit": 1.5})", "limit: expected a whole number, found 1.5"},
        {R"({"flags": {"x": true}})", "flags.x: expected a number, found \"x\""},
        {R"({"opened": "yesterday"})", "opened: expected a date, found \"yesterday\""},
        {R"({"color": 1})", "color: no color"},
        {R"({"views": []})", "views: expected an object, found []"},
        {"[]", "expected an object, found []"},
        {"{\n  \"é\": ,\n}", "syntax error in line 2, column 8"},
        {"{", "incomplete JSON in line 1, column 2"},
        {"{} x", "more text after the end in line 1, column 4"},
    };
    for (const auto& [text, message] : cases) try {
            FromJson<Book>(text);
            ADD_FAILURE() << text;
        } catch (const JsonError& error) {
            EXPECT_STREQ(error.what(), message) << text;
        }
}

TEST(JsonTest, InvalidValueDoesNotAffectOthers) {
    const std::optional<Book> book = TryFromJson<Book>(
        R"({"chapters": [{"Title": "One", "Price": "cheap"}, 5, {"Title": "Two"}], "flags": {"x": true, "2": true},
            "moods": {"Calm": [1, "x"]}, "limit": 3, "mood": "sad", "share": 0.5})",
        "test");
    ASSERT_TRUE(book);
    ASSERT_EQ(book->chapters.size(), 2u);
    EXPECT_EQ(book->chapters[0].price, 1.5);
    EXPECT_EQ(book->chapters[1].title, "Two");
    EXPECT_EQ(book->flags, (std::map<int, bool>{{2, true}}));
    EXPECT_TRUE(book->moods.empty()) << "a list of numbers is valid as a whole or not at all";
    EXPECT_EQ(book->limit, 3);
    EXPECT_EQ(book->mood, Mood::Angry);
    EXPECT_EQ(book->share, 0.5f);

    EXPECT_EQ(TryFromJson<Thing>("[", "test"), std::nullopt);
    EXPECT_EQ(TryFromJson<Thing>("7", "test"), std::nullopt);
    EXPECT_EQ(TryFromJson<Thing>("", "test"), Thing());
    EXPECT_THROW(FromJson<Thing>("7"), JsonError) << "strict again";
}

TEST(JsonTest, RecordOfUnknownTypeIsSkippedOrKept) {
    const char* const boxes =
        R"([{"reward":{"type":1,"amount":1},"more":[{"type":7,"amount":2},{"type":1,"amount":3}]},)"
        R"({"reward":{"type":7,"amount":4},"more":[]},{"reward":{"amount":5},"more":[]}])";
    const std::vector<RewardBox> known{{{DayState::Open, 1}, {{DayState::Open, 3}}}, {{DayState::Closed, 5}, {}}};
    EXPECT_EQ(FromJson<std::vector<RewardBox>>(boxes), known);
    EXPECT_EQ(TryFromJson<std::vector<RewardBox>>(boxes, "test"), known);
    EXPECT_EQ(FromJson<std::vector<Reward>>(R"([{"type": "Ajar", "amount": 1}])"), std::vector<Reward>());

    const KeepUnknownTypes keep;
    const auto all = FromJson<std::vector<RewardBox>>(boxes);
    ASSERT_EQ(all.size(), 3u);
    EXPECT_EQ(ToJson(all[1]), R"({"reward":{"type":7,"amount":4},"more":[]})");
}

TEST(JsonTest, WrittenTextIsValidJson) {
    EXPECT_EQ(ToJson(std::string("\"\\\n\x01\xFFé")), "\"\\\"\\\\\\n\\u0001\uFFFDé\"");
    EXPECT_EQ(ToJson(std::vector<double>{1, 1e30, std::nan("")}), "[1.0,1e+30,null]");
    EXPECT_EQ(ToJson(std::vector<std::vector<int>>{{}, {}}), "[[],[]]");
    EXPECT_EQ(ToJson(std::vector<std::string>{"[", "{"}), R"(["[","{"])");
}

TEST(JsonTest, FloatingPointNumbersAreExact) {
    std::mt19937_64 random(1);
    for (int i = 0; i < 10'000; ++i) {
        const double number = std::uniform_real_distribution<>(-1000, 1000)(random);
        ASSERT_EQ(FromJson<double>(ToJson(number)), number);
    }
}

TEST(JsonTest, DeepNestingIsRefused) { EXPECT_THROW(ParseJson(std::string(100'000, '[')), JsonError); }

TEST(OrderedMapTest, KeysKeepTheirOrder) {
    OrderedMap<std::string, int> map{{"b", 1}, {"a", 2}, {"b", 3}};
    map["c"] = 4;
    map["a"] += 1;
    EXPECT_EQ(ToJson(map), R"({"b":3,"a":3,"c":4})");
    EXPECT_EQ(map.erase("b"), 1u);
    EXPECT_FALSE(map.contains(std::string_view("b")));
    EXPECT_EQ(map.find("c")->second, 4);
}

}  // namespace
}  // namespace Quenvel
