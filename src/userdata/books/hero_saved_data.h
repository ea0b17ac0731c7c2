#pragma once

#include <boost/describe.hpp>
#include <string>
#include <vector>

#include "engine/text/ordered_map.h"

namespace Quenvel {

struct ExtraItemData {
    std::string Name;
    std::string Description;
    int Layer = 0;
    std::string SecondItemName;
    std::vector<int> AdditionalLayers;
    int Position = 0;
};
BOOST_DESCRIBE_STRUCT(ExtraItemData, (), (Name, Description, Layer, SecondItemName, AdditionalLayers, Position))

// The look of a hero in a book. The names identify the items. The indexes may be outdated, as they are from the time
// when the look was chosen.
struct ChapterHeroSavedData {
    std::string ID;
    int BodyIndex = 0;
    int HairIndex = 0;
    int PreviousHairIndex = 0;
    int ClothesIndex = 0;
    int PreviousClothesIndex = 0;
    std::string BodyName;
    std::string HairName;
    std::string PreviousHairName;
    std::string ClothesName;
    std::string PreviousClothesName;
    std::string SelectedClothesName;
    bool BodyWasSelected = false;
    bool NeedSkipFirstClothesSelection = false;
    OrderedMap<int, int> ExtraItems;  // the items by layer, in the format of older versions
    std::vector<ExtraItemData> ExtraItemsDatas;
};
BOOST_DESCRIBE_STRUCT(ChapterHeroSavedData, (),
                      (ID, BodyIndex, HairIndex, PreviousHairIndex, ClothesIndex, PreviousClothesIndex, BodyName,
                       HairName, PreviousHairName, ClothesName, PreviousClothesName, SelectedClothesName,
                       BodyWasSelected, NeedSkipFirstClothesSelection, ExtraItems, ExtraItemsDatas))

}  // namespace Quenvel
