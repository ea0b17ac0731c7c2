#pragma once

#include <memory>
#include <string_view>

#include "books/heroes/chapter_hero.h"
#include "userdata/books/hero_saved_data.h"

namespace Quenvel {

// Published after a hero's look has been saved.
struct HeroSavedDataChangedEvent {
    std::string bookId;
    ChapterHeroSavedData look;
};

// Returns the part of a body's name that all bodies of the same race share: "_latino" in "main_female_latino". Empty if
// there is none.
std::string_view RaceMark(std::string_view bodyName);

// How a hero looks in the open chapter. `GameBook` creates and keeps the states; `GameBook::SaveHeroState` stores one
// in the player's data.
class BookHeroState {
  public:
    // Wears the first item of each kind.
    explicit BookHeroState(std::shared_ptr<ChapterHero> asset);

    const std::string& Id() const { return wardrobe->id; }
    ChapterHero& Wardrobe() const { return *wardrobe; }
    bool IsMainHero() const;
    bool IsMale() const;
    // Whether the player or the story has chosen the body. Until then the first one is a placeholder.
    bool IsBodyChosen() const { return isBodyChosen; }

    // What the hero wears; nullptr if the wardrobe has nothing of that kind.
    const ChapterHeroBody* Body() const { return body.Get(); }
    const ChapterHeroHair* Hair() const { return hair.Get(); }
    const ChapterHeroClothes* Clothes() const { return clothes.Get(); }
    const std::vector<const ChapterHeroExtraItem*>& ExtraItems() const { return extraItems; }

    // Select an item by its index in the wardrobe or by its name. If there is no such item, they return false and
    // change nothing.
    bool SelectBody(int index) { return Select(body, "body", index, isBodyChosen); }
    bool SelectBody(const std::string& name) { return Select(body, "body", name, isBodyChosen); }
    bool SelectBodyOfRace(const std::vector<std::string>& names);  // the only one, or the one of the current race
    void MatchRaceOf(const BookHeroState& parent);                 // does nothing until the parent's body is chosen
    bool SelectHair(int index) { return Select(hair, "hair", index); }
    bool SelectHair(const std::string& name) { return Select(hair, "hair", name); }
    bool SelectClothes(int index) { return Select(clothes, "clothes", index); }
    bool SelectClothes(const std::string& name) { return Select(clothes, "clothes", name); }
    bool AddExtraItem(const std::string& name, const std::vector<int>& layers);  // false if already worn
    void RemoveExtraItemsOnLayer(int layer);
    void RemoveExtraItemsByName(const std::string& name);

    // Read the look from the player's data and write it there. Items are found by name first and by index only as a
    // fallback, because wardrobes get rearranged.
    void Restore(const ChapterHeroSavedData& saved);
    void WriteTo(ChapterHeroSavedData& saved) const;

  private:
    template <class Item>
    struct Selected {
        const std::vector<Item>* all;
        int index = 0;
        const Item* Get() const { return all->empty() ? nullptr : &(*all)[static_cast<std::size_t>(index)]; }
        std::string Name() const { return Get() ? Get()->Name() : std::string(); }
    };
    template <class Item, class Key>
    bool Select(Selected<Item>& part, const char* kind, const Key& key);
    template <class Item, class Key>
    bool Select(Selected<Item>& part, const char* kind, const Key& key, bool& isChosen) {
        return Select(part, kind, key) && (isChosen = true);
    }

    const std::shared_ptr<ChapterHero> wardrobe;
    Selected<ChapterHeroBody> body{&wardrobe->bodies};
    Selected<ChapterHeroHair> hair{&wardrobe->hairs};
    Selected<ChapterHeroClothes> clothes{&wardrobe->clothes};
    std::vector<const ChapterHeroExtraItem*> extraItems;
    bool isBodyChosen = false;
};

using BookHeroStatePtr = std::shared_ptr<BookHeroState>;

}  // namespace Quenvel
