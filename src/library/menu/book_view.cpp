#include "library/menu/book_view.h"

#include "analytics/analytics_context.h"
#include "engine/motion/tween.h"
#include "engine/render/text_block.h"
#include "library/book_list_helper.h"
#include "library/localized_pick.h"
#include "userdata/user_data.h"

namespace Quenvel {

void BookView::OnCreated() {
    Root().Tapped.Connect(this, [this] {
        if (openPreview) openPreview(book->Id(), place);
    });
}

void BookView::Setup(GameBook& shown, OpenPreview open, const std::string& category) {
    openPreview = std::move(open);
    place = Game::The<AnalyticsContext>().currentPlace + (category.empty() ? "" : "/" + category);
    if (std::exchange(book, &shown) != &shown) {
        coverRequest.Disconnect();
        progressChange.Disconnect();
        cover->SetPicture(PicturePtr());
        coverRequest = book->cover.Request(this, [this](const PicturePtr& picture) { cover->SetPicture(picture); });
        progressChange = book->Saves().ChapterProgressChanged.Connect(this, [this](const int&) { ShowProgress(); });
    }
    const bool isInPass = UserData::Get().bookPassData.IsBookInPass(book->Id());
    passMark->SetActive(isInPass);
    isNew = !isInPass && !book->record.comingSoon && (book->record.isFresh || !book->record.isFinished);
    soonBadge->SetActive(book->record.comingSoon);
    RefreshTexts();
    ShowProgress();
}

void BookView::RefreshTexts() {
    if (!book) return;
    const Language& language = Localization::Current();
    title->SetText(EscapeMarkup(GetLocalizedName(book->record)));
    genres->SetText(EscapeMarkup(BookListHelper::GenreLine(*book)));
    flag->SetActive(language.code != "en" && book->IsAvailableInCurrentLanguage());
    flag->SetPicture(language.Flag());
}

void BookView::ShowProgress() {
    const bool isStarted = book->Saves().HasProgress();
    newBadge->SetActive(isNew && !isStarted);
    progress->SetActive(isStarted);
    progress->SetFilled(book->ProgressPercent());
}

}  // namespace Quenvel
