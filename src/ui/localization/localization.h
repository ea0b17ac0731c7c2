#pragma once

#include <fmt/format.h>

#include <boost/json/object.hpp>
#include <cstdint>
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
    std::string_view name;     // "German": used in the remote configuration and in layouts
    std::string_view code;     // "de": used in books, settings and analytics
    std::string_view ownName;  // "Deutsch": shown to the player
    std::string Flag() const { return fmt::format("interface/flag_{}", code); }
};

// The texts of the interface, by key. content/texts/*.json has a row for each key with its text in every language. A
// language is available if it has any texts.
//     label->SetText(Localization::Translate("TXT_HOURS_LEFT", {std::to_string(hours)}));
class Localization : public Singleton<Localization> {
  public:
    Localization();

    // Returns the text in the current language, or in English if it isn't translated, or an empty text if the key is
    // unknown. Logs a missing translation or key once.
    static std::string Translate(std::string_view key, const std::vector<std::string>& values = {});
    // For texts that belong to the open book: in English if the book isn't translated into the current language.
    static std::string TranslateForBook(std::string_view key, const std::vector<std::string>& values = {});

    // Abbreviates a number: "1.5K", or "1,5K" in languages with a decimal comma.
    static std::string ShortNumber(std::int64_t number);

    // Returns the text in exactly this language, without falling back to English. Returns nullopt if it is missing
    // and logs nothing.
    static std::optional<std::string> TextIn(std::string_view code, std::string_view key);
    // For analytics and stored records, which must not depend on the player's language.
    static std::string TranslateToEnglish(std::string_view key);
    static bool HasText(std::string_view key) { return Get().texts.contains(key); }

    static const Language& Current() { return *Get().current; }
    // Changes the language and stores the choice. Does nothing if there are no texts in it. All labels are updated
    // before `GameManager::LanguageChanged` is raised.
    static void SetLanguage(std::string_view code);
    Signal<> Localized;

    // The languages that the player can choose: English, and all others that have texts and are allowed by the remote
    // configuration.
    static std::vector<const Language*> Offered();
    static const Language* Find(std::string_view code);

    // Whether the open book is available in the current language. Set by the library.
    std::function<bool()> isOpenBookTranslated;

  private:
    std::string Translate(std::string_view language, std::string_view key, const std::vector<std::string>& values);
    const Language& DefaultLanguage() const;
    bool HasTexts(std::string_view code) const { return codes.contains(code); }
    const boost::json::string* TextOf(std::string_view key, std::string_view code) const;
    void LoadTexts();

    boost::json::object texts;  // by key, then by language
    std::set<std::string, std::less<>> codes;
    std::set<std::string> reported;
    const Language* current;
};

}  // namespace Quenvel
