#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "books/records/book_chapter.h"

namespace Quenvel {

class BookHeroState;
class BookSaveData;

// The open chapter of a book: its scripts, and the heroes that have appeared so far.
class BookChapterContent {
  public:
    explicit BookChapterContent(std::shared_ptr<const BookChapter> chapter);

    const BookChapter& Chapter() const { return *chapter; }
    int Index() const { return chapter->index; }

    // The script that this reader gets: the second hero's, the language's, or a variant that is being tried out. A
    // variant once given stays, so it is written down. None only for a chapter without a script.
    TextAssetPtr ChooseScript(BookSaveData& save, const std::string& bookId, std::string_view language,
                              const std::vector<std::string>& locales);

    // Of the script chosen last.
    const std::string& LoadedScriptName() const { return loadedScriptName; }
    const std::string& LanguageKey() const { return languageKey; }
    std::string GetLuaFileName() const;  // of its source; empty when unknown

    std::string GetHeroBundleName(std::string_view heroKey) const;  // empty: the chapter has no such hero

    std::vector<std::shared_ptr<BookHeroState>> heroes;  // kept by `GameBook`

  private:
    TextAssetPtr ChooseVariant(BookSaveData& save, const std::string& bookId) const;

    const std::shared_ptr<const BookChapter> chapter;
    std::string loadedScriptName;
    std::string languageKey = "en";
};

}  // namespace Quenvel
