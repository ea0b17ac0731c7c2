#pragma once

#include <memory>
#include <optional>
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

    // Returns the script for this player, by point of view, language and A/B test variant. The variant is stored in
    // `save`, so that the player keeps it. Returns nullptr only if the chapter has no script.
    TextAssetPtr ChooseScript(BookSaveData& save, const std::string& bookId, std::string_view language,
                              const std::vector<std::string>& locales);

    // About the script that `ChooseScript` returned last.
    const std::string& LoadedScriptName() const { return loadedScriptName; }
    const std::string& LanguageKey() const { return languageKey; }
    std::string GetLuaFileName() const;  // the source file; empty if unknown

    std::string GetHeroBundleName(std::string_view heroKey) const;  // empty if the chapter has no such hero

    std::vector<std::shared_ptr<BookHeroState>> heroes;  // filled by `GameBook`

    // The number of the chapter's last line, set from the end of the chapter until its scene closes. By then, the
    // player's saved position is already in the next chapter.
    std::optional<int> lastLine;

  private:
    TextAssetPtr ChooseVariant(BookSaveData& save, const std::string& bookId) const;

    const std::shared_ptr<const BookChapter> chapter;
    OrderedMap<std::string, std::string> luaFileNames;  // the source file of each script, by the script's name
    std::string loadedScriptName;
    std::string languageKey = "en";
};

}  // namespace Quenvel
