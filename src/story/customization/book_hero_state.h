#pragma once

#include <memory>

#include "story/customization/chapter_hero.h"

namespace Quenvel {

// How one hero looks in the open chapter. `GameBook` finds and keeps the states; `GameBook::SaveHeroState` writes one
// down.
class BookHeroState {
  public:
    explicit BookHeroState(std::shared_ptr<ChapterHero> asset);

    const std::string& Id() const;

    // What the hero wears; none when there is no such part.
    const ChapterHeroBody* Body() const;
    const ChapterHeroHair* Hair() const;
    const ChapterHeroClothes* Clothes() const;
    const std::vector<const ChapterHeroExtraItem*>& ExtraItems() const;

    // By the place in the hero's wardrobe, or by name. False when there is no such thing, and then nothing changes.
    bool SelectBody(int index);
    bool SelectBody(const std::string& name);
    bool SelectBodyOfRace(const std::vector<std::string>& names);  // the one that fits the body's race, or the only one
    bool SelectHair(int index);
    bool SelectHair(const std::string& name);
    bool SelectClothes(int index);
    bool SelectClothes(const std::string& name);
    bool AddExtraItem(const std::string& name, const std::vector<int>& layers);  // not when it is worn already
    void RemoveExtraItemsOnLayer(int layer);
    void RemoveExtraItemsByName(const std::string& name);
};

using BookHeroStatePtr = std::shared_ptr<BookHeroState>;

}  // namespace Quenvel
