#pragma once

#include "books/records/localized_text.h"
#include "content/late_picture.h"
#include "engine/loop/task.h"

namespace Quenvel {

// A book's large preview. It is loaded once for each language, when somebody wants to show it; the cover of the menu
// stands in until then.
class BookCoverSprite : public Owner {
  public:
    BookCoverSprite(std::string itsBookId, std::vector<LocalizedText> itsLocalizedBundles, const LatePicture& itsCover);

    Connection RequestSprite(Owner* owner, LatePicture::Callback callback);
    const PicturePtr& CurrentSprite() const { return sprite.Current() ? sprite.Current() : menuCover.Current(); }
    void OnSpriteLoaded(PicturePtr picture);

  private:
    void LoadIfNeeded();
    Task<> Load();

    const std::string bookId;
    const std::vector<LocalizedText> localizedBundles;
    const LatePicture& menuCover;
    LatePicture sprite;
    std::string language;  // of the last load
    Task<> loading;
};

}  // namespace Quenvel
