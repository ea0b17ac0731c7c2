#include <gtest/gtest.h>

#include "core/utils/numbers.h"
#include "core/utils/price_texts.h"
#include "core/utils/string_extension.h"

namespace Quenvel {
namespace {

using namespace StringExtension;

TEST(TextsTest, StoryTagsBecomeNames) {
    const std::map<std::string, std::string> changed{{"BEN", "Tom"}, {"EVE", "Zoe"}, {"EVELYN", "Lin"}};
    const std::pair<const char*, const char*> cases[] = {
        {"MAIN777, MAIN77 and MAIN7!", "Ann, Ann and Ann!"},
        {"{0} said: {oh} {1} }", "Ann said: {oh} {1} }"},
        {"BEN777 and BEN", "Tom and BEN"},
        {"BEN, EVE777", "Tom, Zoe"},
        {"EVELYN and EVE", "Lin and Zoe"},
    };
    for (const auto& [line, expected] : cases) EXPECT_EQ(ChangeTextNames(line, "Ann", changed), expected);
    EXPECT_EQ(ChangeTextNames("MAIN7, Mia and Adam", "Mia", {{"Adam", "Mia"}, {"Mia", "Eva"}}), "Mia, Eva and Mia");
}

TEST(TextsTest, PricesKeepTheirFormat) {
    const struct {
        const char *price, *doubled, *halved;
    } cases[] = {
        {"$4.99", "$9.98", "$2.49"},
        {"$4.20", "$8.40", "$2.10"},
        {"4,99 €", "9,98 €", "2,49 €"},
        {"$1,299.00", "$2,598.00", "$649.50"},
        {"1.299,00 €", "2.598,00 €", "649,50 €"},
        {"1\u00A0299,9\u00A0kr", "2\u00A0599,80\u00A0kr", "649,95\u00A0kr"},
        {"¥1,299", "¥2,598", "¥649.50"},
        {"Rp 29.999", "Rp 59.998", "Rp 14.999,50"},
        {"Rs. 480", "Rs. 960", "Rs. 240"},
        {"free", "", ""},
        {"", "", ""},
        {"99999999999999999999999", "", ""},
    };
    for (const auto& [price, doubled, halved] : cases) {
        EXPECT_EQ(GetDoubledPriceText(price), doubled);
        EXPECT_EQ(GetHalvedPriceText(price), halved);
    }
    EXPECT_EQ(FindPrice("1.299,50 €"), 1299.5);
}

TEST(TextsTest, NumbersAreAbbreviatedAndRounded) {
    const std::pair<std::int64_t, const char*> cases[] = {
        {0, "0"},         {999, "999"},      {1000, "1K"},        {1500, "1.5K"},
        {99'999, "100K"}, {250'000, "250K"}, {1'234'567, "1.2KK"}};
    for (const auto& [number, text] : cases) EXPECT_EQ(FormatNumber(number), text);
    const int steps[][3] = {{6, 5, 5}, {7, 5, 10}, {-7, 5, -5}, {11, 5, 10}, {12, 5, 15}, {3, 0, 0}};
    for (const auto& [value, step, rounded] : steps) EXPECT_EQ(RoundToStep(value, step), rounded);
}

TEST(TextsTest, IntegersAreFoundInText) {
    using Numbers = std::optional<std::vector<int>>;
    EXPECT_EQ(ParseInts("a12b-3", false), Numbers({12, 3}));
    EXPECT_EQ(ParseInts("a12b-3", true), Numbers({12, -3}));
    EXPECT_EQ(ParseInts("1-2 -x4", true), Numbers({1, -2, 4}));
    EXPECT_EQ(ParseInts("5-", true), std::nullopt);
    EXPECT_EQ(ParseInts("5-", false), Numbers({{5}}));
    EXPECT_EQ(ParseInts("99999999999", false), std::nullopt);
}

TEST(TextsTest, NamesAndUrlsAreCleaned) {
    EXPECT_EQ(ValidateConfigName(" My_Config1\n"), "my_config1");
    EXPECT_EQ(ValidateConfigName("1config"), std::nullopt);
    EXPECT_EQ(ValidateScriptName("my Script1"), "MyScript1");
    EXPECT_EQ(ValidateScriptName("my_script"), std::nullopt);
    EXPECT_EQ(ValidateScriptName("../script"), std::nullopt);
    EXPECT_EQ(RemoveDuplicates("a,b,a,,c,", ','), "a,b,,c");
    EXPECT_EQ(FormatAnalyticsUrl("https://example.org/a b\n"), "example.org/ab");
}

}  // namespace
}  // namespace Quenvel
