#pragma once

#include <boost/describe.hpp>
#include <string>
#include <vector>

#include "books/records/asset_files.h"
#include "engine/text/json.h"

namespace Quenvel {

struct LocalizedText {
    std::string key;  // language code
    std::string text;
};
BOOST_DESCRIBE_STRUCT(LocalizedText, (), (key, text))

struct LocalizedLua {
    std::string key;
    TextAssetPtr lua;
};
BOOST_DESCRIBE_STRUCT(LocalizedLua, (), (key, lua))

// Returns the first entry for a language, or nullptr.
template <class Entry>
const Entry* FindLocalized(const std::vector<Entry>& entries, std::string_view language) {
    const auto found = std::ranges::find(entries, language, &Entry::key);
    return found == entries.end() ? nullptr : &*found;
}

}  // namespace Quenvel
