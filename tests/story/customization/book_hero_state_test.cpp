#include "books/heroes/book_hero_state.h"

#include <gtest/gtest.h>

#include "core/game.h"

namespace Quenvel {
namespace {

class Named : public Picture {
  public:
    explicit Named(std::string its) : name(std::move(its)) {}
    const std::string& Name() const override { return name; }
    Vec Size() const override { return {}; }
    bool IsReady() const override { return true; }
    bool HasFailed() const override { return false; }
    void Prepare(Vec) override {}

  private:
    const std::string name;
};

template <class Item>
std::vector<Item> Things(std::initializer_list<const char*> names) {
    std::vector<Item> items;
    for (const char* const name : names) {
        Item& item = items.emplace_back();
        if constexpr (requires { item.front; })
            item.front = std::make_shared<Named>(name);
        else
            item.item = std::make_shared<Named>(name);
    }
    return items;
}

std::shared_ptr<ChapterHero> Wardrobe() {
    auto hero = std::make_shared<ChapterHero>();
    hero->id = "hero_test";
    hero->bodies = Things<ChapterHeroBody>({"she_female_white", "she_female_latino", "he_male_asian"});
    hero->hairs = Things<ChapterHeroHair>({"bob", "braid", "curls"});
    hero->clothes = Things<ChapterHeroClothes>({"coat", "dress"});
    hero->extraItems = Things<ChapterHeroExtraItem>({"hat", "glasses"});
    return hero;
}

TEST(BookHeroState, WearsOnlyWhatTheWardrobeHas) {
    BookHeroState hero(Wardrobe());
    EXPECT_FALSE(hero.IsBodyChosen());
    EXPECT_EQ(hero.Hair()->Name(), "bob");
    struct Case {
        int place;
        const char* hair;
    };
    for (const auto& [place, hair] : {Case{2, "curls"}, {3, "curls"}, {-1, "curls"}, {0, "bob"}}) {
        hero.SelectHair(place);
        EXPECT_EQ(hero.Hair()->Name(), hair) << place;
    }
    EXPECT_FALSE(hero.SelectClothes("crown"));
    EXPECT_TRUE(hero.SelectClothes("dress"));
    EXPECT_EQ(hero.Clothes()->Name(), "dress");
    EXPECT_TRUE(hero.SelectBody("he_male_asian"));
    EXPECT_TRUE(hero.IsMale());
    EXPECT_TRUE(hero.IsBodyChosen());

    const BookHeroState bare(std::make_shared<ChapterHero>());
    EXPECT_FALSE(bare.Body() || bare.Hair() || bare.Clothes());
}

TEST(BookHeroState, RelativesShareTheRaceOfAChosenBody) {
    BookHeroState parent(Wardrobe());
    BookHeroState child(Wardrobe());
    parent.SelectBody(1);
    BookHeroState undecided(Wardrobe());
    child.TakeRaceOf(undecided);
    EXPECT_FALSE(child.IsBodyChosen());
    child.TakeRaceOf(parent);
    EXPECT_EQ(child.Body()->Name(), "she_female_latino");
    EXPECT_FALSE(child.SelectBodyOfRace({"x_white", "x_black"}));
    EXPECT_TRUE(child.SelectBodyOfRace({"he_male_asian"}));
}

TEST(BookHeroState, WhatWasTakenOffCanBePutOnAgain) {
    BookHeroState hero(Wardrobe());
    EXPECT_TRUE(hero.AddExtraItem("hat", {4}));
    EXPECT_FALSE(hero.AddExtraItem("hat", {4}));
    EXPECT_FALSE(hero.AddExtraItem("crown", {4}));
    hero.RemoveExtraItemsOnLayer(3);
    EXPECT_EQ(hero.ExtraItems().size(), 1u);
    hero.RemoveExtraItemsOnLayer(4);
    EXPECT_TRUE(hero.AddExtraItem("hat", {2, 5}));
    EXPECT_EQ(hero.ExtraItems().front()->additionalLayers, (std::vector{2, 5}));
}

TEST(BookHeroState, SavesKeepTheLookAndTheOneBefore) {
    BookHeroState hero(Wardrobe());
    hero.SelectHair("braid");
    ChapterHeroSavedData saved;
    hero.WriteTo(saved);
    EXPECT_EQ(saved.PreviousHairIndex, 1);
    hero.SelectHair("curls");
    hero.SelectClothes("dress");
    hero.AddExtraItem("glasses", {12});
    hero.WriteTo(saved);
    hero.WriteTo(saved);
    EXPECT_EQ(saved.PreviousHairIndex, 1);
    EXPECT_EQ(saved.PreviousHairName, "curls");
    EXPECT_EQ(saved.PreviousClothesName, "coat");

    // The wardrobe was rearranged, and one hair is gone.
    const auto changed = Wardrobe();
    std::swap(changed->clothes[0], changed->clothes[1]);
    changed->hairs.pop_back();
    BookHeroState later(changed);
    later.Restore(saved);
    EXPECT_EQ(later.Clothes()->Name(), "dress");
    EXPECT_EQ(later.Hair()->Name(), "bob");
    ASSERT_EQ(later.ExtraItems().size(), 1u);
    EXPECT_EQ(later.ExtraItems().front()->layer, 12);
}

TEST(BookHeroState, OlderSavesNameThingsByLayer) {
    ChapterHeroSavedData old;
    old.ID = "hero_test";
    old.ExtraItems = {{2, 1}, {4, 7}};
    BookHeroState hero(Wardrobe());
    hero.Restore(old);
    hero.WriteTo(old);
    EXPECT_TRUE(old.ExtraItems.empty());
    ASSERT_EQ(old.ExtraItemsDatas.size(), 1u);
    EXPECT_EQ(old.ExtraItemsDatas.front().Name, "glasses");
    EXPECT_EQ(old.ExtraItemsDatas.front().Layer, 2);
}

}  // namespace
}  // namespace Quenvel
