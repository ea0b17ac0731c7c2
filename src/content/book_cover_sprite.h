#pragma once

#include "books/records/localized_text.h"
#include "content/late_picture.h"
#include "engine/loop/task.h"

namespace Quenvel {

// A book's full-screen preview picture. It is loaded when it is first requested in a language; until then the menu
// cover is shown instead.
class BookCoverSprite : public Owner {
  public:
    // How long the cover fades into the preview. Both show the same faces, which look double meanwhile.
    static constexpr float fadeSeconds = 0.1f;

    BookCoverSprite(std::string bookId, std::vector<LocalizedText> localizedBundles, const LatePicture& menuCover);

    Connection RequestSprite(Owner* owner, LatePicture::Callback callback);
    const PicturePtr& CurrentSprite() const { return sprite.Current() ? sprite.Current() : menuCover.Current(); }
    void OnSpriteLoaded(PicturePtr picture);
    // Replaces the picture until the language changes. Does nothing for nullptr.
    void Replace(PicturePtr picture);

  private:
    void LoadIfNeeded();
    Task<> Load();

    const std::string bookId;
    const std::vector<LocalizedText> localizedBundles;
    const LatePicture& menuCover;
    LatePicture sprite;
    std::string language = "en";  // of the picture; the one in the catalog is in English
    Task<> loading;
};

}  // namespace Quenvel
