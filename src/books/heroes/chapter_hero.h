#pragma once

#include <boost/describe.hpp>
#include <string>
#include <vector>

#include "books/records/asset_files.h"
#include "engine/text/json.h"
#include "engine/text/ordered_map.h"

namespace Quenvel {

// Which of a chapter's heroes is in which bundle.
struct HeroInfo {
    std::vector<std::string> ids;  // the names by which scripts know the hero
    std::string bundleName;

    bool ContainsNames(std::string_view id) const {
        for (const std::string& name : ids)
            if (name == id) return true;
        return false;
    }
};
BOOST_DESCRIBE_STRUCT(HeroInfo, (), (ids, bundleName))

// Things to wear are known by the names of their pictures.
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
    PicturePtr front;  // gives the hair its name
    PicturePtr back;   // behind the body; may be missing
    int price = 0;
    std::string description;
    std::string rem;
    OrderedMap<std::string, std::string> tags;

    std::string Name() const { return front ? front->Name() : std::string(); }
    bool IsPaidItem() const { return price > 0; }
};
BOOST_DESCRIBE_STRUCT(ChapterHeroHair, (), (front, back, price, description, rem, tags))

// A hero with the whole wardrobe.
struct ChapterHero {
    std::string id;                  // that of the bundle
    std::vector<std::string> names;  // by which scripts know the hero
    bool isLoveInterest = false;
    std::string parentId;  // of the hero whose race this one shares
    bool isFamiliar = false;
    std::vector<ChapterHeroBody> bodies;
    std::vector<ChapterHeroHair> hairs;
    std::vector<ChapterHeroClothes> clothes;
    std::vector<ChapterHeroExtraItem> extraItems;
};
BOOST_DESCRIBE_STRUCT(ChapterHero, (),
                      (id, names, isLoveInterest, parentId, isFamiliar, bodies, hairs, clothes, extraItems))

}  // namespace Quenvel
