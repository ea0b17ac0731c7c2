#include "books/records/book_chapter.h"

namespace Quenvel {

std::string GetMainHeroBundleName(const BookChapter& chapter) {
    return chapter.heroBundles.empty() ? std::string() : chapter.heroBundles.front().bundleName;
}

std::vector<std::string> GetSecondaryHeroesBundleNames(const BookChapter& chapter) {
    const std::string mainHero = GetMainHeroBundleName(chapter);
    std::vector<std::string> names;
    for (const HeroInfo& hero : chapter.heroBundles)
        if (!hero.bundleName.empty() && hero.bundleName != mainHero) names.push_back(hero.bundleName);
    return names;
}

std::vector<std::string> GetAllDependencies(const BookChapter& chapter) {
    std::vector<std::string> names{GetMainHeroBundleName(chapter), chapter.backgroundBundle,
                                   chapter.chapterItemsBundle};
    std::ranges::move(GetSecondaryHeroesBundleNames(chapter), std::back_inserter(names));
    std::erase(names, "");
    return names;
}

}  // namespace Quenvel
