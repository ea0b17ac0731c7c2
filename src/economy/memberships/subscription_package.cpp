#include "economy/memberships/subscription_package.h"

#include <algorithm>

#include "core/utils/price_texts.h"
#include "engine/text/strings.h"
#include "ui/localization/localization.h"

namespace Quenvel {

namespace {

struct Period {
    int units;
    CalendarUnit unit;
    int weeks;
    int days;        // for the price per day
    int rewardDays;  // for the total of daily rewards
    const char* priceKey;
};
const Period& PeriodOf(const MembershipPackage& package) {
    using enum CalendarUnit;
    static constexpr Period periods[] = {
        {1, Week, 1, 7, 7, "TXT_PRICE_PER_WEEK"},         {1, Month, 4, 30, 30, "TXT_PRICE_PER_MONTH"},
        {2, Month, 8, 60, 60, "TXT_PRICE_PER_MONTHS"},    {3, Month, 13, 90, 90, "TXT_PRICE_PER_MONTHS"},
        {6, Month, 26, 180, 180, "TXT_PRICE_PER_MONTHS"}, {1, Year, 52, 360, 365, "TXT_PRICE_PER_YEAR"},
    };
    return periods[static_cast<int>(package.period)];
}

std::string LengthText(int units, CalendarUnit unit) {
    static constexpr const char* singular[] = {"TXT_DAY", "TXT_WEEK", "TXT_MONTH", "TXT_YEAR"};
    static constexpr const char* plural[] = {"TXT_DAYS", "TXT_WEEKS", "TXT_MONTHS", "TXT_YEARS"};
    return Localization::Translate((units == 1 ? singular : plural)[static_cast<int>(unit)], {std::to_string(units)});
}

constexpr double maxFreePrice = 0.001;  // prices up to this one count as free

}  // namespace

SubscriptionPackageInfo SubscriptionPackageInfo::For(const MembershipPackage& package, bool wasNeverBought) {
    const bool hasTrial = wasNeverBought && package.introduction && package.introduction->units > 0;
    return {.package = package,
            .hasTrial = hasTrial,
            .isFreeTrial = hasTrial && package.introduction->price <= maxFreePrice};
}

std::string PriceSentence(const SubscriptionPackageInfo& info) {
    const std::string introduction = SubscriptionExtension::GetIntroPriceText(info);
    const std::string regular = SubscriptionExtension::GetThenPrice(info.package);
    return introduction.empty() ? regular : Localization::Translate("TXT_PRICE_THEN", {introduction, regular});
}

std::string PriceInTwoLines(const SubscriptionPackageInfo& info) {
    SubscriptionPackageInfo marked = info;
    marked.package.priceText += '\n';
    const std::string sentence = PriceSentence(marked);
    const std::size_t end = sentence.rfind('\n');
    return fmt::format("{}\n<span size=\"smaller\" weight=\"500\">{}</span>", sentence.substr(0, end),
                       Trim(sentence.substr(end + 1)));
}

namespace SubscriptionExtension {

const MembershipPackage* GetPackage(const std::vector<MembershipPackage>& offerings, std::string_view key) {
    const MembershipPackage* found = nullptr;
    for (const MembershipPackage& package : offerings)
        if (package.offering == key && (!found || package.period < found->period)) found = &package;
    return found;
}

std::string GetIntroPriceText(const SubscriptionPackageInfo& info) {
    if (!info.hasTrial) return "";
    const std::string length = GetIntroLength(info.package);
    return info.isFreeTrial ? Localization::Translate("TXT_PRICE_FREE_FOR", {length})
                            : Localization::Translate("TXT_PRICE_FOR", {info.package.introduction->priceText, length});
}

std::string GetThenPrice(const MembershipPackage& package) {
    const Period& period = PeriodOf(package);
    return Localization::Translate(period.priceKey, {package.priceText, std::to_string(period.units)});
}

std::string GetIntroLength(const MembershipPackage& package) {
    return package.introduction ? LengthText(package.introduction->units, package.introduction->unit) : "";
}

std::string GetPeriodLocalizedName(const MembershipPackage& package) {
    return LengthText(PeriodOf(package).units, PeriodOf(package).unit);
}

std::string GetPricePerDay(const MembershipPackage& package) {
    return ReplacePriceInText(package.priceText, package.price / PeriodOf(package).days);
}
int GetWeeksAmount(const MembershipPackage& package) { return PeriodOf(package).weeks; }
int GetRewardCountBasedOnPeriod(const MembershipPackage& package, int daily) {
    return daily * PeriodOf(package).rewardDays;
}

}  // namespace SubscriptionExtension

}  // namespace Quenvel
