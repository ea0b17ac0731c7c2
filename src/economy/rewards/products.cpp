#include "economy/rewards/products.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "core/config/remote_config_provider.h"
#include "economy/rewards/reward_factory.h"
#include "economy/rewards/reward_kinds.h"
#include "engine/text/strings.h"
#include "platform/random_id.h"

namespace Quenvel {

ShopBlockKind ShopWindowConfig::ParseBlockKind(std::string_view text) {
    static constexpr std::pair<std::string_view, ShopBlockKind> names[] = {
        {"diamonds", ShopBlockKind::Diamonds},
        {"tickets", ShopBlockKind::Tickets},
        {"freediamonds", ShopBlockKind::FreeDiamonds},
        {"unlimreader", ShopBlockKind::UnlimReader},
        {"limited", ShopBlockKind::LimitedOffer},
        {"premiumsub", ShopBlockKind::PremiumSub},
        {"onetimeoffers", ShopBlockKind::OneTimeOffers},
        {"premiumshop", ShopBlockKind::PremiumShop},
        {"hotdeal", ShopBlockKind::HotDeal},
        {"offerslist", ShopBlockKind::OffersList}};
    for (const auto& [name, kind] : names)
        if (EqualsIgnoringCase(name, text)) return kind;
    return ShopBlockKind::None;
}

std::vector<ShopBlockKind> ShopWindowConfig::Orders() const {
    std::vector<ShopBlockKind> kinds;
    for (const std::string& text : orders) kinds.push_back(ParseBlockKind(text));
    return kinds;
}

std::vector<ShopProduct> ReorderByMaxPurchase(std::vector<ShopProduct> lines, int maxPurchaseValue) {
    const auto isWithin = [maxPurchaseValue](const ShopProduct& line) { return line.value <= maxPurchaseValue; };
    const auto last = std::find_if(lines.rbegin(), lines.rend(), isWithin);
    if (last == lines.rend()) return lines;
    const auto first = last.base() - 1;
    std::reverse(lines.begin(), first);
    std::rotate(lines.begin(), first, lines.end());
    return lines;
}

int AmountOf(const std::vector<Reward>& rewards, RewardType type) {
    const auto reward = std::ranges::find(rewards, type, &Reward::type);
    return reward == rewards.end() ? 0 : reward->amount;
}

GameProduct::GameProduct(std::string_view id, std::string name, std::vector<Reward> contents)
    : guid(NewGuid()), analyticsName(std::move(name)), storeId(ToLower(id)), rewards(std::move(contents)) {}

GameProduct GameProduct::Create(std::string analyticsName, std::string_view storeId, std::vector<Reward> rewards) {
    for (const Reward& reward : rewards)
        analyticsName += reward.type == RewardType::Diamond  ? fmt::format("{}d", reward.amount)
                         : reward.type == RewardType::Ticket ? fmt::format("{}t", reward.amount)
                                                             : KindOf(reward.type).analyticsName;
    return {storeId, std::move(analyticsName), std::move(rewards)};
}

GameProduct GameProduct::CreateCurrencyPack(std::string analyticsName, std::string_view storeId, int diamonds,
                                            int tickets) {
    return Create(std::move(analyticsName), storeId, RewardFactory::CreateCurrencyRewards(diamonds, tickets));
}

GameProduct GameProduct::FromShopProduct(const ShopProduct& line, RewardType type) {
    GameProduct product = Create("", line.productID, {{type, "", line.value}});
    product.spriteIndex = line.iconIndex;
    product.moreValue = line.moreValue;
    return product;
}

GameProduct GameProduct::FromOneTimeOffer(std::string analyticsName, const PackOfferData& offer) {
    return CreateCurrencyPack(std::move(analyticsName), offer.productId, offer.diamondAmount, offer.ticketsAmount);
}

AnalyticsProduct GameProduct::ForReports() const {
    return {.placement = placement,
            .productId = storeId,
            .productName = analyticsName,
            .diamondsCount = AmountOf(RewardType::Diamond),
            .ticketsCount = AmountOf(RewardType::Ticket)};
}

std::optional<GameProduct> FindShopProduct(std::string_view storeId) {
    const auto shop = RemoteConfigProvider::GetOrDefault<ShopWindowConfig>(keys::ComposedShopWindowData);
    const std::pair<std::vector<ShopProduct>, RewardType> packs[] = {
        {shop.diamonds, RewardType::Diamond},
        {shop.tickets, RewardType::Ticket},
        {shop.firstPurchaseDiamonds, RewardType::Diamond},
        {shop.premiumShop, RewardType::Diamond},
        {{shop.unlimitedReader}, RewardType::EndlessUnlimitedReader}};
    for (const auto& [lines, type] : packs)
        for (const ShopProduct& line : lines)
            if (EqualsIgnoringCase(line.productID, storeId)) return GameProduct::FromShopProduct(line, type);
    std::vector<PackOfferData> offers = shop.oneTimeOffers;
    offers.push_back(shop.hotOffer);
    for (const PackOfferData& offer : offers)
        if (EqualsIgnoringCase(offer.productId, storeId)) return GameProduct::FromOneTimeOffer("pack_", offer);
    return std::nullopt;
}

double AnalyticsPrice(const std::string& productId) {
    const auto prices = RemoteConfigProvider::GetPriceForSegmentation();
    const auto price = prices.find(productId);
    return price == prices.end() ? 0 : std::round(price->second * 100.0) / 100;
}

namespace {
struct GameProductConfigItem {
    std::string id;
};
BOOST_DESCRIBE_STRUCT(GameProductConfigItem, (), (id))
}  // namespace

std::vector<std::string> ProductIds() {
    std::vector<std::string> ids;
    for (const auto& [id] :
         RemoteConfigProvider::GetOrDefault<std::vector<GameProductConfigItem>>(keys::AllProductsIds))
        ids.push_back(ToLower(id));
    return ids;
}

}  // namespace Quenvel
