#include "content/book_cover_sprite.h"

#include "content/books_content_service.h"
#include "core/game_manager.h"
#include "ui/localization/localization.h"

namespace Quenvel {

BookCoverSprite::BookCoverSprite(std::string bookId, std::vector<LocalizedText> localizedBundles,
                                 const LatePicture& menuCover)
    : bookId(std::move(bookId)), localizedBundles(std::move(localizedBundles)), menuCover(menuCover) {
    GameManager::Get().LanguageChanged.Connect(this, &BookCoverSprite::LoadIfNeeded);
}

Connection BookCoverSprite::RequestSprite(Owner* owner, LatePicture::Callback callback) {
    const Connection connection = sprite.Request(owner, callback);
    LoadIfNeeded();  // calls `callback` immediately if the preview has been prepared
    if (!sprite.Current() && menuCover.Current()) callback(menuCover.Current());
    return connection;
}

void BookCoverSprite::OnSpriteLoaded(PicturePtr picture) {
    if (picture) sprite.Set(std::move(picture));
}

void BookCoverSprite::Replace(PicturePtr picture) {
    if (!picture) return;
    loading.Cancel();  // it would bring the default picture back
    language = Localization::Current().code;
    OnSpriteLoaded(std::move(picture));
}

void BookCoverSprite::LoadIfNeeded() {
    const bool isUpToDate = sprite.Current() && language == Localization::Current().code;
    if (loading.IsDone() && sprite.HasListeners() && !isUpToDate) loading = Load();
}

Task<> BookCoverSprite::Load() {
    BooksContentService& content = BooksContentService::Get();
    do {
        language = Localization::Current().code;
        OnSpriteLoaded(co_await content.bookImagesLoader.LoadCover(bookId, localizedBundles));
    } while (language != Localization::Current().code);
}

}  // namespace Quenvel
