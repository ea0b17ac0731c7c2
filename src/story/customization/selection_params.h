#pragma once

#include <string>
#include <vector>

#include "story/customization/chapter_item.h"
#include "story/script/script_value.h"

namespace Quenvel {

// Hair, clothes or something to put on that a story offers, and where it goes on with it.
struct LookOffer {
    std::string name;  // that of its picture; "current" is what the hero wears
    std::string description;
    int price = 0;          // in diamonds
    bool isBought = false;  // here, earlier: it costs nothing more
    int layer = -1;         // of something to put on
    ScriptClosure nextBlock;
    std::string rem;
    OrderedMap<std::string, std::string> tags;
};

// A thing that a story offers, and where it goes on with it.
struct ItemOffer : ChapterItem {
    ScriptClosure nextBlock;
};

// None when their bundle is not open.
std::shared_ptr<ChapterItems> ItemsOfOpenChapter();

// From the tables of a script. `layer` counts for entries that name none.
std::vector<LookOffer> ToLookOffers(const ScriptRecord& entries, int layer = -1);
// With pictures and prices of the open chapter's catalogue.
std::vector<ItemOffer> ToChapterItems(const ScriptRecord& entries);
// These bring names, descriptions and prices of their own.
std::vector<ItemOffer> ToChapterItemsWithDescriptions(const ScriptRecord& entries);

}  // namespace Quenvel
