#pragma once

#include <memory>
#include <string_view>

#include "books/heroes/chapter_hero.h"
#include "userdata/books/hero_saved_data.h"

namespace Quenvel {

// The look of a hero of a book was written down.
struct HeroSavedDataChangedEvent {
    std::string bookId;
    ChapterHeroSavedData look;
};

// The mark in names of bodies that says which of them go together: "_latino" in "main_female_latino". Empty: none.
std::string_view RaceMark(std::string_view bodyName);

// How one hero looks in the open chapter. `GameBook` finds and keeps the states; `GameBook::SaveHeroState` writes one
// down.
class BookHeroState {
  public:
    explicit BookHeroState(std::shared_ptr<ChapterHero> asset);  // in the first things of the wardrobe

    const std::string& Id() const { return wardrobe->id; }
    ChapterHero& Wardrobe() const { return *wardrobe; }
    bool IsMainHero() const;
    bool IsMale() const;
    // The reader or the story has decided on the body; the first one counts only until then.
    bool IsBodyChosen() const { return isBodyChosen; }

    // What the hero wears; none when there is no such part.
    const ChapterHeroBody* Body() const { return body.Get(); }
    const ChapterHeroHair* Hair() const { return hair.Get(); }
    const ChapterHeroClothes* Clothes() const { return clothes.Get(); }
    const std::vector<const ChapterHeroExtraItem*>& ExtraItems() const { return extraItems; }

    // By the place in the hero's wardrobe, or by name. False when there is no such thing, and then nothing changes.
    bool SelectBody(int index) { return Select(body, "body", index, isBodyChosen); }
    bool SelectBody(const std::string& name) { return Select(body, "body", name, isBodyChosen); }
    bool SelectBodyOfRace(const std::vector<std::string>& names);  // the one that fits the body's race, or the only one
    void TakeRaceOf(const BookHeroState& parent);                  // once the parent's body is chosen
    bool SelectHair(int index) { return Select(hair, "hair", index); }
    bool SelectHair(const std::string& name) { return Select(hair, "hair", name); }
    bool SelectClothes(int index) { return Select(clothes, "clothes", index); }
    bool SelectClothes(const std::string& name) { return Select(clothes, "clothes", name); }
    bool AddExtraItem(const std::string& name, const std::vector<int>& layers);  // not when it is worn already
    void RemoveExtraItemsOnLayer(int layer);
    void RemoveExtraItemsByName(const std::string& name);

    // From and to the saves of the book. Names count before places: wardrobes are rearranged.
    void Restore(const ChapterHeroSavedData& saved);
    void WriteTo(ChapterHeroSavedData& saved) const;

  private:
    template <class Item>
    struct Worn {
        const std::vector<Item>* all;
        int index = 0;
        const Item* Get() const { return all->empty() ? nullptr : &(*all)[static_cast<std::size_t>(index)]; }
        std::string Name() const { return Get() ? Get()->Name() : std::string(); }
    };
    template <class Item, class Which>
    bool Select(Worn<Item>& part, const char* kind, const Which& which);
    template <class Item, class Which>
    bool Select(Worn<Item>& part, const char* kind, const Which& which, bool& isChosen) {
        return Select(part, kind, which) && (isChosen = true);
    }

    const std::shared_ptr<ChapterHero> wardrobe;
    Worn<ChapterHeroBody> body{&wardrobe->bodies};
    Worn<ChapterHeroHair> hair{&wardrobe->hairs};
    Worn<ChapterHeroClothes> clothes{&wardrobe->clothes};
    std::vector<const ChapterHeroExtraItem*> extraItems;
    bool isBodyChosen = false;
};

using BookHeroStatePtr = std::shared_ptr<BookHeroState>;

}  // namespace Quenvel
