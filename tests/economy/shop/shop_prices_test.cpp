#include "economy/shop/shop_prices.h"

#include <gtest/gtest.h>

#include <set>

#include "core/config/remote_config_provider.h"
#include "economy/shop/shop_lines.h"
#include "tests/helpers/test_game.h"
#include "userdata/sections/purchasing_data.h"
#include "userdata/sections/shop_data.h"
#include "userdata/user_data.h"

namespace Quenvel {
namespace {

class ShopPricesTest : public testing::Test {
  protected:
    void SetUp() override {
        game.Start();
        game.RunFor(0.5);
        shop = RemoteConfigProvider::GetOrDefault<ShopWindowConfig>(keys::ComposedShopWindowData);
    }
    static UserData& Data() { return UserData::Get(); }

    TestGame game{0.25f};
    ShopWindowConfig shop;
};

double PerDollar(const ShopProduct& line) { return line.value / StoreClient::Get().Find(line.productID)->price; }

// "+10%" must not be more than what the player really gets, nor much less.
void ExpectTrueComparison(int percent, const ShopProduct& line, const ShopProduct& smallest) {
    const double more = 100 * (PerDollar(line) / PerDollar(smallest) - 1);
    EXPECT_TRUE(percent <= more && percent > more - 10)
        << line.productID << ": the shop says +" << percent << "%, but the player gets +" << more << "%";
}

TEST_F(ShopPricesTest, SampleShopMakesTrueComparisons) {
    ASSERT_GE(shop.diamonds.size(), 3u);
    double bestPerDollar = 0;
    for (const PackOfferData& pack : shop.oneTimeOffers)
        bestPerDollar = std::max(bestPerDollar, PerDollar({.productID = pack.productId, .value = pack.diamondAmount}));
    for (const ShopProduct& line : shop.diamonds) bestPerDollar = std::max(bestPerDollar, PerDollar(line));
    for (const ShopProduct& line : shop.diamonds) {
        ExpectTrueComparison(line.moreValue, line, shop.diamonds.front());
        EXPECT_TRUE(line.tag != ShopItemTag::BestValue || PerDollar(line) >= bestPerDollar) << line.productID;
    }
    for (const ShopProduct& line : shop.firstPurchaseDiamonds) EXPECT_EQ(line.moreValue, 0) << line.productID;
    for (const ShopProduct& line : shop.tickets)
        ExpectTrueComparison(ShopLines::MoreValueOfTickets(line.value), line, shop.tickets.front());

    EXPECT_EQ(ShopPrices::OldPriceText(shop.hotOffer), "$6.98");
    ASSERT_EQ(shop.oneTimeOffers.size(), 2u);
    EXPECT_EQ(ShopPrices::OldPriceText(shop.oneTimeOffers[0]), "$29.98");
    EXPECT_EQ(ShopPrices::OldPriceText(shop.oneTimeOffers[1]), "$51.98");
}

// A product that is missing in one of the lists can't be sold, or its payments count as 0.
TEST_F(ShopPricesTest, ProductsOnSaleAreKnownToTheStoreAndHaveAPrice) {
    std::set<std::string> known;
    for (const StoreProduct& product : StoreClient::Get().known) {
        known.insert(product.id);
        EXPECT_EQ(AnalyticsPrice(product.id), product.price) << product.id;
    }
    const std::vector<std::string> onSale = ProductIds();
    EXPECT_EQ(std::set(onSale.begin(), onSale.end()), known);
}

TEST_F(ShopPricesTest, OnlyCurrentPricesAreStruckOut) {
    EXPECT_NEAR(*ShopPrices::PriceInSeparatePacks(700, 105), 29.98, 0.001);
    EXPECT_NEAR(*ShopPrices::PriceInSeparatePacks(640, 0), 19.98, 0.001);  // 320 twice
    EXPECT_FALSE(ShopPrices::PriceInSeparatePacks(700, 7));

    PackOfferData pack = shop.hotOffer;
    for (const char* const multiple : {"2", "much", ""}) {
        pack.oldPrice = multiple;
        EXPECT_EQ(ShopPrices::OldPriceText(pack), "") << multiple;
    }
}

TEST_F(ShopPricesTest, FirstPurchasePacksAppearAfterSomeVisits) {
    const auto first = [&] { return ShopLines::Diamonds(shop).front().value; };
    Data().shopData.shopOpensCount.Set(shop.firstPurchaseDiamondsShowCount);
    EXPECT_EQ(first(), 50);
    Data().shopData.shopOpensCount.Add(1);
    EXPECT_EQ(first(), 40);
    Data().purchasingData.madePurchase.Set(true);
    EXPECT_EQ(first(), 50);
}

}  // namespace
}  // namespace Quenvel
