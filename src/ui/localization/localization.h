#pragma once

#include <fmt/format.h>

#include <boost/json/object.hpp>
#include <functional>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "core/game.h"
#include "engine/events/signal.h"

namespace Quenvel {

struct Language {
    std::string_view name;     // "German", as remote configuration and layouts say it
    std::string_view code;     // "de", as books, settings and reports say it
    std::string_view ownName;  // "Deutsch", for its speakers
    std::string Flag() const { return fmt::format("interface/flag_{}", code); }
};

// The texts of the interface, by key: content/texts/*.json holds a row for each key with its text in every language. A
// language can be shown once it has texts.
//     label->SetText(Localization::Translate("TXT_HOURS_LEFT", {std::to_string(hours)}));
class Localization {
  public:
    Localization();
    static Localization& Get();

    // In the language on screen. What it lacks is English; a key that nobody knows gives an empty text. Both are
    // logged once.
    static std::string Translate(std::string_view key, const std::vector<std::string>& values = {});
    // For texts beside a story: in English while the open book isn't translated.
    static std::string TranslateForBook(std::string_view key, const std::vector<std::string>& values = {});

    // Exactly this language's text, none where `Translate` would help itself with English. Tells of nothing that lacks.
    static std::optional<std::string> TextIn(std::string_view code, std::string_view key);
    // For reports and records that every language shares.
    static std::string InEnglish(std::string_view key);
    static bool Knows(std::string_view key) { return Get().texts.contains(key); }

    static const Language& Current() { return *Get().current; }
    // The player's choice, kept for the next starts. All labels change at once; after them hears whoever follows
    // `GameManager::LanguageChanged`.
    static void SetLanguage(std::string_view code);
    Signal<> Localized;

    // Those that the player may choose: English, and what remote configuration allows and has texts.
    static std::vector<const Language*> Offered();
    static const Language* Find(std::string_view code);

    // Whether the book that is being read exists in this language; the library knows.
    std::function<bool(std::string_view code)> isOpenBookIn;

  private:
    std::string Translate(std::string_view language, std::string_view key, const std::vector<std::string>& values);
    const Language& FirstLanguage() const;
    bool HasTexts(std::string_view code) const { return codes.contains(code); }
    const boost::json::string* TextOf(std::string_view key, std::string_view code) const;
    void LoadTexts();

    boost::json::object texts;  // by key, then by language
    std::set<std::string, std::less<>> codes;
    std::set<std::string> reported;
    const Language* current;
};

}  // namespace Quenvel
