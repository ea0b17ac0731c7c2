#pragma once

#include "books/heroes/chapter_hero.h"
#include "books/records/localized_text.h"

namespace Quenvel {

// What a chapter needs to be read: its scripts, and the bundles with its heroes, places and things.
struct BookChapter {
    int index = 0;
    std::string name;
    TextAssetPtr lua;
    TextAssetPtr lua2;
    TextAssetPtr secondPovLua;
    std::vector<TextAssetPtr> abTestLua;
    std::vector<LocalizedLua> localizedLuas;
    std::vector<LocalizedLua> localizedSecondPovLuas;
    std::vector<HeroInfo> heroBundles;  // the main hero's first
    std::string chapterItemsBundle;
    std::string backgroundBundle;
    bool hasTwoPovs = false;
    std::string secondHeroName;
    std::string luaFileNamesJson;  // names of the scripts' sources by the names of the scripts
};
BOOST_DESCRIBE_STRUCT(BookChapter, (),
                      (index, name, lua, lua2, secondPovLua, abTestLua, localizedLuas, localizedSecondPovLuas,
                       heroBundles, chapterItemsBundle, backgroundBundle, hasTwoPovs, secondHeroName, luaFileNamesJson))

std::string GetMainHeroBundleName(const BookChapter& chapter);  // empty when the chapter has no heroes
std::vector<std::string> GetSecondaryHeroesBundleNames(const BookChapter& chapter);
// The main hero's bundle, the places, the things, then the other heroes.
std::vector<std::string> GetAllDependencies(const BookChapter& chapter);

}  // namespace Quenvel
