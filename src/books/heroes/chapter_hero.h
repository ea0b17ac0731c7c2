#pragma once

#include <boost/describe.hpp>
#include <string>
#include <vector>

#include "books/records/asset_files.h"
#include "engine/text/json.h"
#include "engine/text/ordered_map.h"

namespace Quenvel {

// Tells which bundle contains a hero of a chapter.
struct HeroInfo {
    std::vector<std::string> ids;  // names that scripts use for the hero
    std::string bundleName;

    bool ContainsNames(std::string_view id) const {
        for (const std::string& name : ids)
            if (name == id) return true;
        return false;
    }
};
BOOST_DESCRIBE_STRUCT(HeroInfo, (), (ids, bundleName))

// Something to wear. Its name is the name of its picture.
struct ChapterHeroItem {
    PicturePtr item;
    int price = 0;  // in diamonds
    std::string rem;
    OrderedMap<std::string, std::string> tags;

    std::string Name() const { return item ? item->Name() : std::string(); }
    bool IsPaidItem() const { return price > 0; }
};
BOOST_DESCRIBE_STRUCT(ChapterHeroItem, (), (item, price, rem, tags))

struct ChapterHeroBody : ChapterHeroItem {
    std::vector<PicturePtr> emotions;
};
BOOST_DESCRIBE_STRUCT(ChapterHeroBody, (ChapterHeroItem), (emotions))

struct ChapterHeroClothes : ChapterHeroItem {
    std::string description;
};
BOOST_DESCRIBE_STRUCT(ChapterHeroClothes, (ChapterHeroItem), (description))

struct ChapterHeroExtraItem : ChapterHeroItem {
    std::string description;
    int layer = -1;
    PicturePtr secondItem;
    std::vector<int> additionalLayers;
};
BOOST_DESCRIBE_STRUCT(ChapterHeroExtraItem, (ChapterHeroItem), (description, layer, secondItem, additionalLayers))

struct ChapterHeroHair {
    PicturePtr front;  // its name is the name of the hair
    PicturePtr back;   // drawn behind the body; may be missing
    int price = 0;
    std::string description;
    std::string rem;
    OrderedMap<std::string, std::string> tags;

    std::string Name() const { return front ? front->Name() : std::string(); }
    bool IsPaidItem() const { return price > 0; }
};
BOOST_DESCRIBE_STRUCT(ChapterHeroHair, (), (front, back, price, description, rem, tags))

// A hero with a complete wardrobe.
struct ChapterHero {
    std::string id;                  // the same as the bundle's name
    std::vector<std::string> names;  // names that scripts use for the hero
    bool isLoveInterest = false;
    std::string parentId;  // ID of the hero whose race this one shares
    bool isFamiliar = false;
    std::vector<ChapterHeroBody> bodies;
    std::vector<ChapterHeroHair> hairs;
    std::vector<ChapterHeroClothes> clothes;
    std::vector<ChapterHeroExtraItem> extraItems;
};
BOOST_DESCRIBE_STRUCT(ChapterHero, (),
                      (id, names, isLoveInterest, parentId, isFamiliar, bodies, hairs, clothes, extraItems))

}  // namespace Quenvel
