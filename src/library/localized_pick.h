#pragma once

#include "books/records/localized_text.h"
#include "ui/localization/localization.h"
#include "userdata/local_settings.h"

namespace Quenvel {

// What the player gets in the language on screen: none when it isn't translated, and then the default counts.
template <class Entry>
const Entry* PickLocalized(const std::vector<Entry>& entries, const std::vector<std::string>& locales) {
    const std::string_view language = Localization::Current().code;
    if (LocalSettings::ignoreLocalizedTag.Get()) {  // for testers: whatever there is
        const Entry* const own = FindLocalized(entries, language);
        return own ? own : FindLocalized(entries, "en");
    }
    const bool isTranslated = std::ranges::find(locales, language) != locales.end();
    return isTranslated ? FindLocalized(entries, language) : nullptr;
}

// Of a book or a chapter.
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
