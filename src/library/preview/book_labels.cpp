#include "library/preview/book_labels.h"

#include "library/book_list_helper.h"
#include "library/game_book.h"
#include "ui/localization/localization.h"

namespace Quenvel {

std::vector<BookLabel> GetBookLabels(const GameBook& book) {
    std::vector<BookLabel> labels;
    if (const int chapters = book.ChapterCount(); chapters > 0) {
        const int number = std::min(book.ChapterProgress() + 1, chapters);
        labels.push_back(
            {"interface/books",
             Localization::Translate("TXT_CHAPTER_NUMBER_OF", {std::to_string(number), std::to_string(chapters)})});
    }
    std::vector<std::string> genres = book.record.isFantasy ? book.record.frGenres : book.record.genres;
    if (genres.size() > 2) genres.resize(2);
    const OrderedMap<std::string, std::string> pictures = BookListHelper::GetGenrePictures();
    for (const std::string& genre : genres) {
        const auto picture = pictures.find(genre);
        labels.push_back({picture == pictures.end() ? "interface/star_full" : picture->second,
                          BookListHelper::LocalizeGenre(genre)});
    }
    if (BookListHelper::HasMarkedExtra(book))
        labels.push_back({"interface/music_on_light", Localization::Translate("TXT_WITH_MUSIC")});
    for (const std::string& series : book.record.series)
        labels.push_back({"interface/star_full", Localization::Translate("TXT_SERIES", {series})});
    return labels;
}

}  // namespace Quenvel
