#include "library/menu/book_view.h"

#include "analytics/analytics_context.h"
#include "content/content_address.h"
#include "content/sprite_cached_loading_service.h"
#include "core/events/events_manager.h"
#include "core/game_manager.h"
#include "engine/motion/tween.h"
#include "engine/render/text_block.h"
#include "library/book_list_helper.h"
#include "library/likes_service.h"
#include "library/localized_pick.h"
#include "library/passes/free_books.h"
#include "userdata/events.h"
#include "userdata/sections/book_pass_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

void BookView::OnCreated() {
    Root().Tapped.Connect(this, [this] {
        const std::string& place = AnalyticsContext::Get().currentPlace;
        if (openPreview) openPreview(book->Id(), place + "/" + category);
    });
    FreeBooks::SubscribeToChanges(this, [this] {
        if (book) ShowBadges();
    });
    // The player may have read on with another device.
    EventsManager::Get().Subscribe<PlayerDataMergedEvent>(this, [this](const PlayerDataMergedEvent&) {
        if (book) ShowProgress();
    });
    GameManager::Get().LanguageChanged.Connect(this, &BookView::RefreshTexts);
}

void BookView::Setup(GameBook& shown, OpenPreview open, const std::string& row, const std::string& picture) {
    openPreview = std::move(open);
    category = row;
    if (std::exchange(book, &shown) != &shown) {
        coverRequest.Disconnect();
        progressChange.Disconnect();
        CancelTasks();
        cover->SetPicture(picture.empty() ? book->cover.Current() : nullptr);
        if (picture.empty())
            coverRequest = book->cover.Await(this, [this](const PicturePtr& loaded) { ShowCover(loaded); });
        else
            Run(LoadCover(picture));
        progressChange = book->Saves().ChapterProgressChanged.Connect(this, [this](const int&) { ShowProgress(); });
    }
    ShowBadges();
    soonBadge->SetActive(book->IsComingSoon());
    RefreshTexts();
    ShowProgress();
}

void BookView::ShowBadges() {
    passMark->SetActive(UserData::Get().bookPassData.IsBookInPass(book->Id()));
    newBadge->SetActive(!book->IsComingSoon() && (book->record.isFresh || !book->record.isFinished));
}

void BookView::RefreshTexts() {
    if (!book) return;
    const Language& language = Localization::Current();
    title->SetText(EscapeMarkup(GetLocalizedName(book->record)));
    genres->SetText(EscapeMarkup(BookListHelper::GenreLine(*book)));
    flag->SetActive(language.code != "en" && book->IsAvailableInCurrentLanguage());
    flag->SetPicture(language.Flag());
    const std::int64_t count = views.Exists() ? LikesService::Get().CountViews(book->Id()) : 0;
    views->SetActive(count > 0);
    views->SetText(Localization::Translate("TXT_VIEWS", {Localization::ShortNumber(count)}));
}

Task<> BookView::LoadCover(std::string address) {
    const PicturePtr picture = co_await SpriteCachedLoadingService::LoadSprite(ContentAddress(address));
    if (picture) ShowCover(picture);
}

void BookView::ShowCover(const PicturePtr& picture) {
    cover->SetPicture(picture);
    Animate(*cover, {Property::Opacity, 0, 1, 0.3f});
}

void BookView::ShowProgress() {
    chaptersLabel->SetText(BookListHelper::ChapterLine(*book));
    progress->SetActive(book->Saves().IsBegun());
    progress->SetFilled(book->ProgressPercent());
}

}  // namespace Quenvel
