#include "library/book_list_helper.h"

#include "core/config/remote_config_provider.h"
#include "engine/text/strings.h"
#include "library/game_book.h"
#include "ui/localization/localization.h"

namespace Quenvel {

namespace {

constexpr std::string_view soundTag = "With Music";

struct GenrePicture {
    std::string imageName;
};
BOOST_DESCRIBE_STRUCT(GenrePicture, (), (imageName))

std::string Localize(std::string_view kind, const std::string& word) {
    const std::string text =
        Localization::Translate(fmt::format("TXT_{}_{}", kind, ReplaceAll(ToUpper(word), " ", "_")));
    return text.empty() ? word : text;
}

std::string FormatPlace(const GameBook& book, int chapter) {
    return fmt::format("book_{}_ch{}_d{}", book.Id(), chapter, book.Position().line);
}

}  // namespace

std::string BookListHelper::FormatBookProgress(const GameBook* book) {
    return book ? FormatPlace(*book, book->Position().chapter + 1) : "";
}

std::string BookListHelper::FormatBookReadProgress(const GameBook* book) {
    return book ? FormatPlace(*book, book->Position().chapter) : "";
}

bool BookListHelper::HasExtra(const GameBook& book, std::string_view tag) {
    return std::ranges::any_of(book.record.extra,
                               [&](const std::string& extra) { return EqualsIgnoringCase(extra, tag); });
}

bool BookListHelper::HasMarkedExtra(const GameBook& book) { return HasExtra(book, soundTag); }

bool BookListHelper::IsSoundTag(std::string_view tag) { return EqualsIgnoringCase(tag, soundTag); }

bool BookListHelper::IsSameGenre(const std::string& one, const std::string& other) {
    return EqualsIgnoringCase(ReplaceAll(one, " ", ""), ReplaceAll(other, " ", ""));
}
std::string BookListHelper::LocalizeGenre(const std::string& genre) { return Localize("GENRE", genre); }
std::string BookListHelper::LocalizeExtra(const std::string& tag) { return Localize("EXTRA", tag); }

std::string BookListHelper::GenreLine(const GameBook& book, std::string_view separator) {
    std::vector<std::string> genres;
    const std::size_t maxCount = book.record.isFantasy ? 1 : 2;
    for (const std::string& genre : book.record.isFantasy ? book.record.frGenres : book.record.genres)
        if (genres.size() < maxCount) genres.push_back(LocalizeGenre(genre));
    return fmt::format("{}", fmt::join(genres, separator));
}

std::string BookListHelper::ChapterLine(const GameBook& book) {
    if (book.ChapterCount() == 0) return Localization::Translate("TXT_COMING_SOON");
    const int number = std::min(book.ChapterProgress() + 1, book.ChapterCount());
    return Localization::Translate("TXT_CHAPTER_NUMBER_OF",
                                   {std::to_string(number), std::to_string(book.ChapterCount())});
}

std::string BookListHelper::GetGenrePicture(const std::string& genre) {
    const auto configured =
        RemoteConfigProvider::GetOrDefault<OrderedMap<std::string, GenrePicture>>(keys::MainMenuFooterGenresData);
    const auto found = configured.find(genre);
    const std::string picture = found == configured.end() ? "" : "interface/" + found->second.imageName;
    return PictureExists(picture) ? picture : "interface/star_full";
}

}  // namespace Quenvel
