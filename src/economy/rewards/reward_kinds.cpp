#include "economy/rewards/reward_kinds.h"

#include <algorithm>

#include "core/time/game_time_service.h"
#include "engine/view/node.h"
#include "ui/localization/localization.h"
#include "userdata/sections/ads_data.h"
#include "userdata/sections/currency_data.h"
#include "userdata/sections/engagement_data.h"
#include "userdata/sections/reader_data.h"

namespace Quenvel {

namespace {

// The sizes of the pictures match the packs of the shop.
std::string DiamondsPicture(int amount) {
    if (amount < 2) return "interface/diamond";
    const int size = amount < 100 ? 1 : amount < 250 ? 2 : amount < 500 ? 3 : amount < 1500 ? 4 : 5;
    return fmt::format("interface/diamonds_{}", size);
}
std::string TicketsPicture(int amount) {
    if (amount < 2) return "interface/ticket";
    return fmt::format("interface/tickets_{}", amount < 50 ? 1 : amount < 200 ? 2 : 3);
}
template <const char* picture>
std::string Picture(int) {
    return picture;
}
constexpr char spin[] = "interface/spin_wheel";
constexpr char dress[] = "interface/dress";
constexpr char reading[] = "interface/books";
constexpr char noAds[] = "interface/no_ads";

std::string NoText(int) { return ""; }
// Translates one text for an amount of 1, and another one for more.
template <const char* singular, const char* plural>
std::string TranslateCount(int amount) {
    return Localization::Translate(amount < 2 ? singular : plural, {AmountText(amount)});
}
constexpr char diamond[] = "TXT_REWARD_DIAMOND", diamonds[] = "TXT_REWARD_DIAMONDS";
constexpr char ticket[] = "TXT_REWARD_TICKET", tickets[] = "TXT_REWARD_TICKETS";
constexpr char turn[] = "TXT_REWARD_TURN", turns[] = "TXT_REWARD_TURNS";
constexpr char goldenTurn[] = "TXT_REWARD_GOLDEN_TURN", goldenTurns[] = "TXT_REWARD_GOLDEN_TURNS";
constexpr char hours[] = "TXT_REWARD_HOURS";
constexpr char readingHour[] = "TXT_REWARD_READING_HOUR", readingHours[] = "TXT_REWARD_READING_HOURS";
constexpr char day[] = "TXT_REWARD_DAY", days[] = "TXT_REWARD_DAYS";
constexpr char dayWithoutAds[] = "TXT_REWARD_AD_FREE_DAY", daysWithoutAds[] = "TXT_REWARD_AD_FREE_DAYS";
constexpr char endless[] = "TXT_REWARD_ENDLESS", endlessReading[] = "TXT_REWARD_ENDLESS_READING";
constexpr char newDress[] = "TXT_REWARD_DRESS";

// Extends a period that is still running; a period that has ended starts again now.
DateTime Extend(DateTime end, double seconds) { return std::max(end, GameTimeService::Now()).PlusSeconds(seconds); }

std::optional<int> AddDiamonds(UserData& player, int amount) {
    player.currencyData.AddDiamonds(amount);
    return player.currencyData.diamondsAmount;
}
std::optional<int> AddTickets(UserData& player, int amount) {
    player.currencyData.AddTickets(amount);
    return player.currencyData.ticketsAmount;
}
std::optional<int> AddSpins(UserData& player, int amount) {
    player.dailySpinData.RefreshSpinDay();
    player.dailySpinData.MakeSpinAvailableNow();
    player.dailySpinData.additionalSpin.Add(amount);
    return player.dailySpinData.spinCount;
}
std::optional<int> AddGoldenSpins(UserData& player, int amount) {
    player.dailySpinData.boughtSpins.Add(amount);
    return std::nullopt;
}
std::optional<int> AddReadingHours(UserData& player, int amount) {
    ReaderData& reader = player.readerData;
    reader.tempUnlimitedReaderEndTime.Set(Extend(reader.tempUnlimitedReaderEndTime, 3600.0 * amount));
    reader.tempUnlimitedReaderExtendedAt.Set(GameTimeService::Now());
    reader.isTempUnlimitedReader.Set(true);
    return std::nullopt;
}
std::optional<int> AddDaysWithoutAds(UserData& player, int amount) {
    player.adsData.tempAdsFreeExpiredDate.Set(Extend(player.adsData.tempAdsFreeExpiredDate, 24 * 3600.0 * amount));
    return 0;
}
std::optional<int> OpenAllChapters(UserData& player, int) {
    player.readerData.isUnlimitedReader.Set(true);
    return std::nullopt;
}
// The code that grants a dress also puts it on, so there is nothing to store here.
std::optional<int> DoNothing(UserData&, int) { return std::nullopt; }

constexpr RewardKind kinds[] = {
    {RewardType::Diamond, "diamond", DiamondsPicture, AmountText, TranslateCount<diamond, diamonds>, AddDiamonds},
    {RewardType::Ticket, "ticket", TicketsPicture, AmountText, TranslateCount<ticket, tickets>, AddTickets},
    {RewardType::Spin, "spin", Picture<spin>, AmountText, TranslateCount<turn, turns>, AddSpins},
    {RewardType::Dress, "dress", Picture<dress>, NoText, TranslateCount<newDress, newDress>, DoNothing},
    {RewardType::UnlimitedReader, "unlimited_reader", Picture<reading>, TranslateCount<hours, hours>,
     TranslateCount<readingHour, readingHours>, AddReadingHours},
    {RewardType::AdFree, "ad_free", Picture<noAds>, TranslateCount<day, days>,
     TranslateCount<dayWithoutAds, daysWithoutAds>, AddDaysWithoutAds},
    {RewardType::EndlessUnlimitedReader, "unlimited_reader", Picture<reading>, TranslateCount<endless, endless>,
     TranslateCount<endlessReading, endlessReading>, OpenAllChapters},
    {RewardType::PremiumSpin, "", Picture<spin>, AmountText, TranslateCount<goldenTurn, goldenTurns>, AddGoldenSpins},
};
static_assert(std::size(kinds) == boost::mp11::mp_size<boost::describe::describe_enumerators<RewardType>>::value,
              "each RewardType needs a row");

}  // namespace

const RewardKind& KindOf(RewardType type) {
    const auto* const kind = std::ranges::find(kinds, type, &RewardKind::type);
    return kind == std::end(kinds) ? kinds[0] : *kind;
}

bool AreKindsKnown(const std::vector<Reward>& rewards) {
    return std::ranges::all_of(rewards, [](const Reward& reward) { return KindOf(reward.type).type == reward.type; });
}

void ShowReward(Node& node, const Reward& reward, std::string_view sign) {
    const RewardKind& kind = KindOf(reward.type);
    node.SetPicture(kind.picture(1));
    node.SetText((kind.text == AmountText ? std::string(sign) : "") + kind.text(reward.amount));
}

std::string AmountText(int amount) {
    const std::string rest = fmt::format("{:03}", amount % 1000);
    return amount < 1000 ? std::to_string(amount)
                         : Localization::Translate("TXT_THOUSANDS", {std::to_string(amount / 1000), rest});
}

std::string NameOf(const std::vector<Reward>& rewards) {
    std::string names;
    for (const Reward& reward : rewards) {
        const std::string name = KindOf(reward.type).name(reward.amount);
        names = names.empty() ? name : Localization::Translate("TXT_AND", {names, name});
    }
    return names;
}

}  // namespace Quenvel
