#pragma once

#include <string>
#include <vector>

#include "story/customization/chapter_item.h"
#include "story/script/script_value.h"

namespace Quenvel {

// Hair, clothes or an extra item that the story offers, with the block that follows the choice.
struct LookOffer {
    std::string name;  // name of its picture; "current" for what the hero wears
    std::string description;
    int price = 0;          // in diamonds
    bool isBought = false;  // bought here before, so it is free
    int layer = -1;         // of an extra item
    ScriptClosure nextBlock;
    std::string rem;
    OrderedMap<std::string, std::string> tags;
};

// An item that the story offers, with the block that follows the choice.
struct ItemOffer : ChapterItem {
    ScriptClosure nextBlock;
    std::string ShownDescription() const;  // in the player's language; analytics get `description`
};

// Returns nullptr if the bundle with the items isn't loaded.
std::shared_ptr<ChapterItems> CurrentChapterItems();

// Converts a table of a script. `layer` is the default for entries without one.
std::vector<LookOffer> ToLookOffers(const ScriptRecord& entries, int layer = -1);
// Takes texts, pictures and prices from the items of the open chapter.
std::vector<ItemOffer> ToChapterItems(const ScriptRecord& entries);
// For entries with names, descriptions and prices of their own.
std::vector<ItemOffer> ToChapterItemsWithDescriptions(const ScriptRecord& entries);

}  // namespace Quenvel
