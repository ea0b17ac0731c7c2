#include "ui/localization/localization.h"

#include <SDL2/SDL_locale.h>
#include <SDL2/SDL_stdinc.h>

#include <algorithm>

#include "analytics/analytics_context.h"
#include "core/config/remote_config_provider.h"
#include "core/game_manager.h"
#include "core/logging/logger.h"
#include "core/scenes/scenes_service.h"
#include "core/utils/numbers.h"
#include "engine/storage/device_settings.h"
#include "engine/storage/files.h"
#include "engine/text/json.h"
#include "engine/text/strings.h"
#include "userdata/local_settings.h"

namespace Quenvel {

namespace {
constexpr std::string_view baseLanguage = "en";

const std::vector<Language>& All() {
    static const std::vector<Language> languages{{"English", "en", "English"},
                                                 {"Spanish", "es", "Español"},
                                                 {"German", "de", "Deutsch"},
                                                 {"French", "fr", "Français"},
                                                 {"Dutch", "nl", "Nederlands"},
                                                 {"Portuguese", "pt", "Português"},
                                                 {"Italian", "it", "Italiano"},
                                                 {"Polish", "pl", "Polski"},
                                                 {"Swedish", "sv", "Svenska"},
                                                 {"Danish", "da", "Dansk"},
                                                 {"Norwegian", "no", "Norsk"},
                                                 {"Finnish", "fi", "Suomi"},
                                                 {"Indonesian", "id", "Bahasa Indonesia"},
                                                 {"Czech", "cs", "Čeština"},
                                                 {"Romanian", "ro", "Română"},
                                                 {"Hungarian", "hu", "Magyar"},
                                                 {"Turkish", "tr", "Türkçe"},
                                                 {"Portuguese (Brazil)", "pt-BR", "Português (Brasil)"},
                                                 {"Korean", "ko", "한국어"},
                                                 {"Japanese", "ja", "日本語"}};
    return languages;
}

}  // namespace

const Language* Localization::Find(std::string_view code) {
    for (const Language& language : All())
        if (language.code == code) return &language;
    return nullptr;
}

Localization::Localization() {
    LoadTexts();
    current = Find(DeviceSettings::Get().GetText(LocalSettings::lastSelectedLanguage.key));
    if (!current || !HasTexts(current->code)) current = &DefaultLanguage();
    AnalyticsContext::Get().language = [] { return std::string(Current().code); };
}

void Localization::LoadTexts() {
    std::error_code error;
    for (const auto& file : std::filesystem::directory_iterator(Game::Content() / "texts", error)) try {
            json::value rows = ParseJson(ReadFile(file.path()).value_or("{}"));
            for (auto& [key, row] : rows.as_object()) {
                for (const auto& [code, text] : row.as_object())
                    if (text.as_string(); !HasTexts(code)) codes.emplace(code);
                if (!texts.emplace(key, std::move(row)).second)
                    Logger::LogError(*this, "{} is defined twice", std::string_view(key));
            }
        } catch (const std::exception& failure) {
            Logger::LogError(*this, "{}: {}", file.path().filename().string(), failure.what());
        }
    if (error) Logger::LogError(*this, "the texts can't be read: {}", error.message());
}

// The device's preferred language if the game has texts in it, else English.
const Language& Localization::DefaultLanguage() const {
    const Language* result = Find(baseLanguage);
    SDL_Locale* const preferred = SDL_GetPreferredLocales();
    for (const SDL_Locale* locale = preferred; locale && locale->language; ++locale) {
        const std::string region = locale->country ? fmt::format("{}-{}", locale->language, locale->country) : "";
        const Language* const exact = Find(region);
        const Language* const found = exact && HasTexts(exact->code) ? exact : Find(locale->language);
        if (!found || !HasTexts(found->code)) continue;
        result = found;
        break;
    }
    SDL_free(preferred);
    return *result;
}

std::vector<const Language*> Localization::Offered() {
    const auto names = RemoteConfigProvider::GetOrDefault<std::vector<std::string>>(keys::AvailableLocales);
    std::vector<const Language*> offered;
    for (const Language& language : All())
        if (language.code == baseLanguage ||
            (std::ranges::find(names, language.name) != names.end() && Get().HasTexts(language.code)))
            offered.push_back(&language);
    return offered;
}

const json::string* Localization::TextOf(std::string_view key, std::string_view code) const {
    const json::value* const row = texts.if_contains(key);
    const json::value* const text = row ? row->get_object().if_contains(code) : nullptr;
    return text ? &text->get_string() : nullptr;
}

std::string Localization::Translate(std::string_view language, std::string_view key,
                                    const std::vector<std::string>& values) {
    if (!texts.contains(key)) {
        if (reported.insert(std::string(key)).second) Logger::LogError(*this, "there is no text {}", key);
        return "";
    }
    for (const std::string_view code : {language, baseLanguage}) {
        if (const json::string* const text = TextOf(key, code))
            return values.empty() ? std::string(*text) : ReplacePlaceholders(*text, values);
        if (reported.insert(fmt::format("{} {}", key, code)).second)
            Logger::LogError(*this, "{} has no text in {}", key, code);
    }
    return "";
}

std::string Localization::Translate(std::string_view key, const std::vector<std::string>& values) {
    return Get().Translate(Current().code, key, values);
}

std::string Localization::ShortNumber(std::int64_t number) {
    return ReplaceAll(FormatNumber(number), ".", Translate("TXT_DECIMAL_MARK"));
}

std::optional<std::string> Localization::TextIn(std::string_view code, std::string_view key) {
    const json::string* const text = Get().TextOf(key, code);
    return text ? std::optional<std::string>(*text) : std::nullopt;
}

std::string Localization::TranslateToEnglish(std::string_view key) { return Get().Translate(baseLanguage, key, {}); }

std::string Localization::TranslateForBook(std::string_view key, const std::vector<std::string>& values) {
    Localization& self = Get();
    const std::string_view language = Current().code;
    const bool isReading = ScenesService::IsGameSceneActive() && self.isOpenBookTranslated;
    return self.Translate(isReading && !self.isOpenBookTranslated() ? baseLanguage : language, key, values);
}

void Localization::SetLanguage(std::string_view code) {
    Localization& self = Get();
    const Language* const language = Find(code);
    if (!language || !self.HasTexts(code)) return;
    LocalSettings::lastSelectedLanguage.Set(std::string(code));
    if (std::exchange(self.current, language) == language) return;
    self.Localized.Raise();
    GameManager::Get().LanguageChanged.Raise();
}

}  // namespace Quenvel
