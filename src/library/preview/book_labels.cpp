#include "library/preview/book_labels.h"

#include "library/book_list_helper.h"
#include "library/game_book.h"
#include "ui/localization/localization.h"

namespace Quenvel {

std::vector<BookLabel> GetBookLabels(const GameBook& book) {
    std::vector<BookLabel> labels;
    if (book.ChapterCount() > 0) {
        const std::string line = BookListHelper::ChapterLine(book);
        labels.push_back(
            {"interface/books", book.record.isFinished ? line : Localization::Translate("TXT_MORE_TO_COME", {line})});
    }
    std::vector<std::string> genres = book.record.isFantasy ? book.record.frGenres : book.record.genres;
    if (genres.size() > 2) genres.resize(2);
    for (const std::string& genre : genres)
        labels.push_back({BookListHelper::GetGenrePicture(genre), BookListHelper::LocalizeGenre(genre),
                          book.record.isFantasy ? "" : genre});
    if (book.record.isFantasy) labels.push_back({"interface/crown", BookListHelper::LocalizeGenre("Fantasy")});
    if (book.record.isFinished) labels.push_back({"interface/check_light", Localization::Translate("TXT_COMPLETE")});
    for (const std::string& extra : book.record.extra)
        labels.push_back({BookListHelper::IsSoundTag(extra) ? "interface/music_on_light" : "interface/star_full",
                          BookListHelper::LocalizeExtra(extra), book.record.isFantasy ? "" : extra});
    for (const std::string& series : book.record.series)
        labels.push_back({"interface/star_full", Localization::Translate("TXT_SERIES", {series}), series});
    return labels;
}

}  // namespace Quenvel
