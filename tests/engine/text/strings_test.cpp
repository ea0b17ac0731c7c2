#include "engine/text/strings.h"

#include <gmock/gmock.h>

namespace Quenvel {
namespace {

using testing::ElementsAre;

TEST(StringsTest, CountsAndCutsCharacters) {
    EXPECT_EQ(CountCharacters("Zoë 🌹"), 5u);
    EXPECT_EQ(Characters("Zoë 🌹!", 2, 3), "ë 🌹");
    EXPECT_EQ(Characters("Zoë", 2), "ë");
    EXPECT_EQ(Characters("Zoë", 3, 5), "");
}

TEST(StringsTest, ChangesCaseInEveryScript) {
    EXPECT_EQ(ToUpper("mañana éo"), "MAÑANA ÉO");
    EXPECT_EQ(ToLower("MAÑANA I"), "mañana i");
    EXPECT_EQ(Capitalised("émile"), "Émile");
    EXPECT_EQ(Capitalised(""), "");
    EXPECT_EQ(ToSnakeCase("nextId"), "next_id");
    EXPECT_TRUE(ContainsIgnoringCase("Die Straße ÜBER", "über"));
    EXPECT_TRUE(EqualsIgnoringCase("Diamonds", "dIAMONDS"));
    EXPECT_FALSE(EqualsIgnoringCase("Diamonds", "Diamond"));
}

TEST(StringsTest, ReplacesInvalidBytes) {
    EXPECT_EQ(WithoutInvalidBytes("a\xFF\xC3z é"), "a\uFFFD\uFFFDz é");
    EXPECT_EQ(WithoutInvalidBytes(std::string("a\0b", 3)), std::string("a\0b", 3));
}

TEST(StringsTest, TextsAreTrimmedSplitAndReplaced) {
    EXPECT_EQ(Trim("\t a b \r\n"), "a b");
    EXPECT_EQ(Trim("\u3000 \u00A0é\xC3\u2003\t"), "é\xC3");
    EXPECT_EQ(Trim(" \u3000\n"), "");
    EXPECT_THAT(Split("a,b,,", ','), ElementsAre("a", "b", "", ""));
    EXPECT_THAT(Split("", ','), ElementsAre(""));
    EXPECT_EQ(ReplaceAll("aaa", "a", "aa"), "aaaaaa");
    EXPECT_EQ(ReplaceAll("abc", "", "x"), "abc");
}

TEST(StringsTest, ReplacesPlaceholdersAndNothingElse) {
    const struct {
        const char* text;
        const char* result;
    } cases[] = {
        {"Hi {0}, {1} left, {0}!", "Hi Ann, 7 left, Ann!"},
        {"{1:00}:{1:0}", "07:7"},
        {"{2} {-1} {} {x} {0", "{2} {-1} {} {x} {0"},
        {"{{0}} {1:abc}", "{Ann} {1:abc}"},
        {"100% %s \\", "100% %s \\"},
        {"", ""},
    };
    for (const auto& [text, result] : cases) EXPECT_EQ(ReplacePlaceholders(text, {"Ann", "7"}), result) << text;
    EXPECT_EQ(ReplacePlaceholders("{0}{1}", {"{1}", "x"}), "{1}x") << "placeholders in values are not replaced";
}

TEST(StringsTest, OnlyCompleteNumbersAreParsed) {
    EXPECT_EQ(ParseInt(" -12 "), -12);
    EXPECT_EQ(ParseInt("+12"), 12);
    EXPECT_EQ(ParseInt<std::int64_t>("9000000000"), 9000000000);
    for (const char* const text : {"", "-", "+-1", "12a", "1 2", "9000000000", "1.0"})
        EXPECT_EQ(ParseInt(text), std::nullopt) << text;

    for (const char* const text : {"4.99", " 4,99", "+4.99", "499e-2"}) EXPECT_EQ(ParseDouble(text), 4.99) << text;
    for (const char* const text : {"", "1,299.00", "1,2,3", "nan", "inf", "1e999", "4.99 €", "+-1"})
        EXPECT_EQ(ParseDouble(text), std::nullopt) << text;
}

TEST(StringsTest, HashesMatchKnownValues) {
    EXPECT_EQ(Md5("abc"), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(Sha256(""), "e3b0c44298fc1c149afbf4c8996fb92427ae41e4649b934ca495991b7852b855");
}

}  // namespace
}  // namespace Quenvel
