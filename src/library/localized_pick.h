#pragma once

#include "books/records/localized_text.h"
#include "ui/localization/localization.h"
#include "userdata/local_settings.h"

namespace Quenvel {

// Returns the entry for the current language. Returns nullptr if there is no translation; the default applies then.
template <class Entry>
const Entry* PickLocalized(const std::vector<Entry>& entries, const std::vector<std::string>& locales) {
    const std::string_view language = Localization::Current().code;
    if (LocalSettings::ignoreLocalizedTag.Get()) {  // for testers: ignores `locales`
        const Entry* const translation = FindLocalized(entries, language);
        return translation ? translation : FindLocalized(entries, "en");
    }
    const bool isTranslated = std::ranges::find(locales, language) != locales.end();
    return isTranslated ? FindLocalized(entries, language) : nullptr;
}

// For a book or a chapter.
template <class Record>
const std::string& GetLocalizedName(const Record& record) {
    const LocalizedText* const text = PickLocalized(record.localizedNames, record.locales);
    return text ? text->text : record.name;
}
template <class Record>
const std::string& GetLocalizedDescription(const Record& record) {
    const LocalizedText* const text = PickLocalized(record.localizedDescriptions, record.locales);
    return text ? text->text : record.description;
}

}  // namespace Quenvel
