#pragma once

#include "books/records/book.h"
#include "content/bundles_loader.h"
#include "engine/events/signal.h"

namespace Quenvel {

// Loads the books' covers and previews. One bundle contains all covers for a language; each preview has its own bundle.
class BookImagesLoader {
  public:
    explicit BookImagesLoader(BundlesLoader& bundles) : bundles(bundles) {}

    // Loads the covers in the player's language. Each one is passed to `MenuImageLoaded`.
    void LoadBookImages();
    Signal<const std::string&, const PicturePtr&> MenuImageLoaded;  // book ID

    // Used while the catalog loads: `PrepareBookImages` starts loading the covers, and `ApplyNewBookImages` adds them
    // to the books. It waits only for a moment; covers that arrive later are passed to `MenuImageLoaded`.
    void PrepareBookImages();
    Task<> ApplyNewBookImages(std::shared_ptr<Books> books);

    // Loads a book's preview before the catalog is known, so that `LoadCover` returns it immediately.
    static Task<> PreparePreview(std::string bookId);
    // Returns a book's preview in the player's language. It keeps trying until there is one.
    Task<PicturePtr> LoadCover(std::string bookId, std::vector<LocalizedText> localizedBundles);

  private:
    void LoadTable(const std::string& table);
    void OnTableLoaded(const std::string& table, std::shared_ptr<BookImages> covers);

    static constexpr const char* defaultTable = "book_images";  // bundle names
    BundlesLoader& bundles;
    std::string requestedTable = defaultTable;
    std::string shownTable;
    std::shared_ptr<BookImages> images;
    bool areCoversLate = false;
};

}  // namespace Quenvel
