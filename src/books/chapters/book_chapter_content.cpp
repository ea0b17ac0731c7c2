#include "books/chapters/book_chapter_content.h"

#include <algorithm>

#include "books/chapters/lua_node_visits.h"
#include "books/story_texts.h"
#include "core/config/remote_config_provider.h"
#include "engine/text/strings.h"
#include "userdata/books/book_save_data.h"
#include "userdata/local_settings.h"

namespace Quenvel {

BookChapterContent::BookChapterContent(std::shared_ptr<const BookChapter> opened) : chapter(std::move(opened)) {
    if (const std::string& names = chapter->luaFileNamesJson; !names.empty())
        luaFileNames = TryFromJson<decltype(luaFileNames)>(names, "names of scripts").value_or(luaFileNames);
}

TextAssetPtr BookChapterContent::ChooseScript(BookSaveData& save, const std::string& bookId, std::string_view language,
                                              const std::vector<std::string>& locales) {
    const bool isSecondHero = save.selectSecondHero && chapter->secondPovLua;
    const TextAssetPtr& original = isSecondHero ? chapter->secondPovLua : chapter->lua;
    const std::vector<LocalizedLua>& localized =
        isSecondHero ? chapter->localizedSecondPovLuas : chapter->localizedLuas;

    const bool ignoresLocales = LocalSettings::ignoreLocalizedTag.Get();  // for testers
    const LocalizedLua* translation = nullptr;
    if (ignoresLocales || std::ranges::find(locales, language) != locales.end())
        translation = FindLocalized(localized, language);
    languageKey = translation ? language : StoryTexts::defaultLanguage;
    if (!translation && ignoresLocales) translation = FindLocalized(localized, StoryTexts::defaultLanguage);

    TextAssetPtr script = translation && translation->lua ? translation->lua : original;
    if (script && script == chapter->lua && !chapter->abTestLua.empty()) script = ChooseVariant(save, bookId);
    loadedScriptName = script ? script->name : std::string();
    return script;
}

TextAssetPtr BookChapterContent::ChooseVariant(BookSaveData& save, const std::string& bookId) const {
    const int number = chapter->index + 1;
    int variant = save.aBTestLua;
    if (variant < 1 && save.CurrentProgress() == StoryTexts::startBlock)
        variant =
            RemoteConfigProvider::GetOrDefault<LuaNodeVisits>(keys::BooksLua).GetLuaNumber(bookId, chapter->index);
    if (const auto used = save.usedABTestLua->find(std::to_string(number)); used != save.usedABTestLua->end())
        variant = used->second;
    save.SetUsedABTestLua(variant, number);
    const bool exists = variant > 0 && variant <= static_cast<int>(chapter->abTestLua.size());
    return exists ? chapter->abTestLua[static_cast<std::size_t>(variant - 1)] : chapter->lua;
}

std::string BookChapterContent::GetLuaFileName() const {
    const auto name = luaFileNames.find(loadedScriptName + ".lua");
    return name == luaFileNames.end() ? std::string() : ReplaceAll(name->second, ".lua", "");
}

std::string BookChapterContent::GetHeroBundleName(std::string_view heroKey) const {
    const auto hero =
        std::ranges::find_if(chapter->heroBundles, [&](const HeroInfo& info) { return info.ContainsNames(heroKey); });
    return hero == chapter->heroBundles.end() ? std::string() : hero->bundleName;
}

}  // namespace Quenvel
