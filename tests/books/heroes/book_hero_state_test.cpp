#include "books/heroes/book_hero_state.h"

#include <gtest/gtest.h>

#include "core/game.h"

namespace Quenvel {
namespace {

class NamedPicture : public Picture {
  public:
    explicit NamedPicture(std::string name_) : name(std::move(name_)) {}
    const std::string& Name() const override { return name; }
    Vec Size() const override { return {}; }
    bool IsReady() const override { return true; }
    bool HasFailed() const override { return false; }
    void Prepare(Vec) override {}

  private:
    const std::string name;
};

template <class Item>
std::vector<Item> MakeItems(std::initializer_list<const char*> names) {
    std::vector<Item> items;
    for (const char* const name : names) {
        Item& item = items.emplace_back();
        if constexpr (requires { item.front; })
            item.front = std::make_shared<NamedPicture>(name);
        else
            item.item = std::make_shared<NamedPicture>(name);
    }
    return items;
}

std::shared_ptr<ChapterHero> Wardrobe() {
    auto hero = std::make_shared<ChapterHero>();
    hero->id = "hero_test";
    hero->bodies =
        MakeItems<ChapterHeroBody>({"she_female_white", "she_female_latino", "he_male_asian", "she_older_latino"});
    hero->hairs = MakeItems<ChapterHeroHair>({"bob", "braid", "curls"});
    hero->clothes = MakeItems<ChapterHeroClothes>({"coat", "dress"});
    hero->extraItems = MakeItems<ChapterHeroExtraItem>({"hat", "glasses"});
    return hero;
}

TEST(BookHeroState, SelectsOnlyItemsOfTheWardrobe) {
    BookHeroState hero(Wardrobe());
    EXPECT_FALSE(hero.IsBodyChosen());
    EXPECT_EQ(hero.Hair()->Name(), "bob");
    struct Case {
        int index;
        const char* hair;
    };
    for (const auto& [index, hair] : {Case{2, "curls"}, {3, "curls"}, {-1, "curls"}, {0, "bob"}}) {
        hero.SelectHair(index);
        EXPECT_EQ(hero.Hair()->Name(), hair) << index;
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

TEST(BookHeroState, RelativesShareTheRaceOfTheChosenBody) {
    BookHeroState parent(Wardrobe());
    BookHeroState child(Wardrobe());
    parent.SelectBody(1);
    BookHeroState undecided(Wardrobe());
    child.MatchRaceOf(undecided);
    EXPECT_FALSE(child.IsBodyChosen());
    child.MatchRaceOf(parent);
    EXPECT_EQ(child.Body()->Name(), "she_female_latino");
    child.SelectBody("she_older_latino");
    child.MatchRaceOf(parent);
    EXPECT_EQ(child.Body()->Name(), "she_older_latino");
    EXPECT_FALSE(child.SelectBodyOfRace({"x_white", "x_black"}));
    EXPECT_TRUE(child.SelectBodyOfRace({"he_male_asian"}));
}

TEST(BookHeroState, RemovedExtraItemCanBeAddedAgain) {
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

TEST(BookHeroState, SavedDataContainsTheCurrentAndThePreviousLook) {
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

    // The wardrobe was rearranged, and one hairstyle was removed.
    const auto changed = Wardrobe();
    std::swap(changed->clothes[0], changed->clothes[1]);
    changed->hairs.pop_back();
    BookHeroState restored(changed);
    restored.Restore(saved);
    EXPECT_EQ(restored.Clothes()->Name(), "dress");
    EXPECT_EQ(restored.Hair()->Name(), "bob");
    ASSERT_EQ(restored.ExtraItems().size(), 1u);
    EXPECT_EQ(restored.ExtraItems().front()->layer, 12);
}

TEST(BookHeroState, OldSavesWithItemsByLayerAreConverted) {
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
