#pragma once

#include "books/records/localized_text.h"
#include "engine/text/ordered_map.h"
#include "ui/unlock_type.h"

namespace Quenvel {

// An item that the story offers.
struct ChapterItem {
    std::string id;
    std::string name;
    std::string description;
    std::vector<LocalizedText> localizedNames;
    std::vector<LocalizedText> localizedDescriptions;
    PicturePtr image;
    UnlockType type = UnlockType::Free;
    int price = 0;  // in diamonds
    std::string rem;
    OrderedMap<std::string, std::string> tags;
};
BOOST_DESCRIBE_STRUCT(ChapterItem, (),
                      (id, name, description, localizedNames, localizedDescriptions, image, type, price, rem, tags))

struct ChapterItems {
    std::vector<ChapterItem> items;
};
BOOST_DESCRIBE_STRUCT(ChapterItems, (), (items))

}  // namespace Quenvel
