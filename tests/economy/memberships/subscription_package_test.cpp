#include "economy/memberships/subscription_package.h"

#include <gtest/gtest.h>

#include "tests/helpers/test_game.h"
#include "ui/localization/localization.h"

namespace Quenvel {
namespace {

using namespace SubscriptionExtension;
using enum MembershipPeriod;

TEST(SubscriptionPackages, PriceSentenceDescribesTrialAndRegularPrice) {
    const TestGame game{0.1f};
    const IntroductoryPrice free{.price = 0, .priceText = "$0.00", .unit = CalendarUnit::Day, .units = 3};
    const IntroductoryPrice cheap{.price = 3.49, .priceText = "$3.49", .unit = CalendarUnit::Month, .units = 1};
    struct Case {
        MembershipPeriod period;
        const char* price;
        std::optional<IntroductoryPrice> introduction;
        bool isNew;
        const char* sentence;
        const char* german;
    };
    const Case cases[] = {
        {Month, "$6.99", free, true, "3 days free, then $6.99 a month", "3 Tage gratis, danach $6.99 im Monat"},
        {Month, "$6.99", free, false, "$6.99 a month", "$6.99 im Monat"},
        {Month, "$6.99", cheap, true, "$3.49 for 1 month, then $6.99 a month",
         "$3.49 für 1 Monat, danach $6.99 im Monat"},
        {Week, "4,99 €", {}, true, "4,99 € a week", "4,99 € pro Woche"},
        {ThreeMonths, "$17.99", {}, true, "$17.99 every 3 months", "$17.99 alle 3 Monate"},
        {Year, "$1,299.00", {}, true, "$1,299.00 a year", "$1,299.00 im Jahr"},
    };
    for (const Case& one : cases) {
        const MembershipPackage package{.period = one.period, .priceText = one.price, .introduction = one.introduction};
        const auto info = SubscriptionPackageInfo::For(package, one.isNew);
        Localization::SetLanguage("en");
        EXPECT_EQ(PriceSentence(info), one.sentence);
        EXPECT_EQ(info.isFreeTrial, std::string_view(one.sentence).find("free") != std::string_view::npos);
        Localization::SetLanguage("de");
        EXPECT_EQ(PriceSentence(info), one.german);
    }
}

TEST(SubscriptionPackages, PriceIsSpreadOverThePeriod) {
    EXPECT_EQ(GetPricePerDay({.period = Week, .price = 9.99, .priceText = "$9.99"}), "$1.43");
    EXPECT_EQ(GetPricePerDay({.period = Month, .price = 4.95, .priceText = "$4.95"}), "$0.16") << "half a cent";
    EXPECT_EQ(GetPricePerDay({.period = Year, .price = 1299, .priceText = "$1,299.00"}), "$3.61");
    EXPECT_EQ(GetWeeksAmount({.period = ThreeMonths}), 13);
    EXPECT_EQ(GetRewardCountBasedOnPeriod({.period = Year}, 10), 3650);
}

TEST(SubscriptionPackages, ShortestPackageOfAnOfferingIsUsed) {
    const std::vector<MembershipPackage> offerings{
        {.offering = "club", .period = Year}, {.offering = "other", .period = Week}, {.offering = "club"}};
    EXPECT_EQ(GetPackage(offerings, "club")->period, Month);
    EXPECT_EQ(GetPackage(offerings, "none"), nullptr);
}

}  // namespace
}  // namespace Quenvel
