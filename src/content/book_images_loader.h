#pragma once

#include "books/records/book.h"
#include "content/bundles_loader.h"
#include "engine/events/signal.h"

namespace Quenvel {

// Brings the books' covers, all in one table for each language, and their previews, each in a bundle of its own.
class BookImagesLoader {
  public:
    explicit BookImagesLoader(BundlesLoader& itsBundles) : bundles(itsBundles) {}

    // The covers in the player's language. They come through the signal.
    void LoadBookImages();
    Signal<const std::string&, const PicturePtr&> MenuImageLoaded;  // book id

    // For a catalogue that is on its way: ask for its covers, and put them in. That waits only a moment for them; late
    // ones come through the signal as well.
    void PrepareBookImages();
    Task<> ApplyNewBookImages(std::shared_ptr<Books> books);

    // A book's preview in the player's language. It does not end before there is one.
    Task<PicturePtr> LoadCover(std::string bookId, std::vector<LocalizedText> localizedBundles);

  private:
    void Ask(const std::string& table);
    void Show(const std::string& table, std::shared_ptr<BookImages> covers);

    BundlesLoader& bundles;
    std::string wanted;  // names of tables
    std::string shown;
    std::shared_ptr<BookImages> images;
    bool areLate = false;
};

}  // namespace Quenvel
