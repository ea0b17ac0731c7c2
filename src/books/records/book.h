#pragma once

#include "books/records/localized_text.h"

namespace Quenvel {

// What the library shows of a chapter before the chapter is loaded.
struct ChapterData {
    std::string name;
    std::string description;
    std::string bundleName;  // contains the chapter's `BookChapter`
    std::vector<std::string> locales;
    std::vector<LocalizedText> localizedNames;
    std::vector<LocalizedText> localizedDescriptions;
};
BOOST_DESCRIBE_STRUCT(ChapterData, (), (name, description, bundleName, locales, localizedNames, localizedDescriptions))

// A book's record in the catalog.
struct Book {
    std::string id;
    std::string name;
    std::string description;
    PicturePtr menuImage;     // usually empty: covers have bundles of their own
    PicturePtr previewImage;  // usually empty, too
    bool isMarketingOnly = false;
    bool isFantasy = false;
    bool isFinished = false;  // all chapters have been released
    bool isFresh = false;
    bool isTrending = false;
    bool comingSoon = false;
    bool redesigned = false;            // has new artwork
    std::vector<std::string> frGenres;  // only for fantasy books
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

// The preview picture of a book.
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
