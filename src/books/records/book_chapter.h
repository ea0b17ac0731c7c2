#pragma once

#include "books/heroes/chapter_hero.h"
#include "books/records/localized_text.h"

namespace Quenvel {

// The contents of a chapter: its scripts, and the bundles with its heroes, backgrounds and items.
struct BookChapter {
    int index = 0;
    std::string name;
    TextAssetPtr lua;
    TextAssetPtr lua2;                    // not used
    TextAssetPtr secondPovLua;            // the chapter from the second hero's point of view
    std::vector<TextAssetPtr> abTestLua;  // variants of `lua`, chosen by keys::BooksLua
    std::vector<LocalizedLua> localizedLuas;
    std::vector<LocalizedLua> localizedSecondPovLuas;
    std::vector<HeroInfo> heroBundles;  // the main hero is the first
    std::string chapterItemsBundle;
    std::string backgroundBundle;
    bool hasTwoPovs = false;
    std::string secondHeroName;
    std::string luaFileNamesJson;  // the source file of each script, by the script's name
};
BOOST_DESCRIBE_STRUCT(BookChapter, (),
                      (index, name, lua, lua2, secondPovLua, abTestLua, localizedLuas, localizedSecondPovLuas,
                       heroBundles, chapterItemsBundle, backgroundBundle, hasTwoPovs, secondHeroName, luaFileNamesJson))

std::string GetMainHeroBundleName(const BookChapter& chapter);  // empty if the chapter has no heroes
std::vector<std::string> GetSecondaryHeroesBundleNames(const BookChapter& chapter);
// Returns the main hero's bundle, the backgrounds, the items and then the other heroes.
std::vector<std::string> GetAllDependencies(const BookChapter& chapter);

}  // namespace Quenvel
