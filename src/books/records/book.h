#pragma once

#include "books/records/localized_text.h"

namespace Quenvel {

// What the library says of a chapter before it is loaded.
struct ChapterData {
    std::string name;
    std::string description;
    std::string bundleName;  // holds the chapter's `BookChapter`
    std::vector<std::string> locales;
    std::vector<LocalizedText> localizedNames;
    std::vector<LocalizedText> localizedDescriptions;
};
BOOST_DESCRIBE_STRUCT(ChapterData, (), (name, description, bundleName, locales, localizedNames, localizedDescriptions))

// A book as the catalogue knows it.
struct Book {
    std::string id;
    std::string name;
    std::string description;
    PicturePtr menuImage;     // usually none: covers come in bundles of their own
    PicturePtr previewImage;  // likewise
    bool isMarketingOnly = false;
    bool isFantasy = false;
    bool isFinished = false;  // all chapters are out
    bool isFresh = false;
    bool isTrending = false;
    bool comingSoon = false;
    bool redesigned = false;            // its art was drawn anew
    std::vector<std::string> frGenres;  // of a fantasy book
    std::vector<std::string> locales;
    std::vector<LocalizedText> localizedNames;
    std::vector<LocalizedText> localizedDescriptions;
    std::vector<LocalizedText> localizedPreviewBundleNames;
    std::vector<ChapterData> chaptersData;
    std::vector<std::string> genres;
    std::vector<std::string> extra;
    std::vector<std::string> series;
};
BOOST_DESCRIBE_STRUCT(Book, (),
                      (id, name, description, menuImage, previewImage, isMarketingOnly, isFantasy, isFinished, isFresh,
                       isTrending, comingSoon, redesigned, frGenres, locales, localizedNames, localizedDescriptions,
                       localizedPreviewBundleNames, chaptersData, genres, extra, series))

struct Books {
    std::vector<Book> newBooks;

    bool ContainsId(std::string_view id) const { return std::ranges::find(newBooks, id, &Book::id) != newBooks.end(); }
};
BOOST_DESCRIBE_STRUCT(Books, (), (newBooks))

// One picture of one book: its preview.
struct BookImage {
    std::string bookId;
    PicturePtr sprite;
};
BOOST_DESCRIBE_STRUCT(BookImage, (), (bookId, sprite))

// The covers of all books.
struct BookImages {
    std::vector<BookImage> images;
};
BOOST_DESCRIBE_STRUCT(BookImages, (), (images))

}  // namespace Quenvel
