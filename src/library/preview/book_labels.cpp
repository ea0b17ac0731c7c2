#include "library/preview/book_labels.h"

#include "library/book_list_helper.h"
#include "library/game_book.h"
#include "ui/localization/localization.h"

namespace Quenvel {

std::vector<BookLabel> GetBookLabels(const GameBook& book) {
    std::vector<BookLabel> labels;
    if (book.ChapterCount() > 0) labels.push_back({"interface/books", BookListHelper::ChapterLine(book)});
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
