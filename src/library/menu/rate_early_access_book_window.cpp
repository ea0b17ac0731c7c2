#include "library/menu/rate_early_access_book_window.h"

#include "analytics/analytics_context.h"
#include "engine/render/text_block.h"
#include "library/books_service.h"
#include "library/early_access_book_check.h"
#include "library/localized_pick.h"
#include "library/menu/menu_controller.h"
#include "ui/localization/localization.h"
#include "ui/windows/windows_manager.h"
#include "userdata/sections/common_data.h"
#include "userdata/sections/onboarding_data.h"
#include "userdata/sections/small_sections.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {
const GameBook* LastBook() { return BooksService::Get().TryGetBook(*UserData::Get().progressionData.lastBookID); }
}  // namespace

void RateEarlyAccessBookWindow::OnCreated() {
    ratePanel->Rated.Connect(this, [this] { submitButton->SetEnabled(true); });
    submitButton->Tapped.Connect(this, &RateEarlyAccessBookWindow::Submit);
}

void RateEarlyAccessBookWindow::HandleParameters() {
    if (const GameBook* const book = LastBook())
        question->SetText(
            Localization::Translate("TXT_HOW_DO_YOU_LIKE", {EscapeMarkup(GetLocalizedName(book->record))}));
    const auto openPreview = [](const std::string& id, const std::string& place) {
        MenuController::OpenBookPreview(id, place);
    };
    books.Show(parameters, [&](BookView& view, GameBook* book) { view.Setup(*book, openPreview, analyticName); });
}

// After rating, the player can read on in the book and isn't asked again.
void RateEarlyAccessBookWindow::Submit() {
    ratePanel->SendRating("pilotBook");
    ratePanel->SendFeedback();
    CommonData& data = UserData::Get().commonData;
    data.earlyAccessBookRated.Set(true);
    data.pilotBookRated.Set(true);
    if (parameters.empty()) return Close();
    ratePanelObject->SetActive(false);
    submitButton->SetActive(false);
    recommendationsPanel->SetActive(true);
}

bool RateEarlyAccessBookWindowChecker::Check() {
    const UserData& player = UserData::Get();
    const std::string& first = player.onboardingData.selectedBookId;
    const GameBook* const book = LastBook();
    return !player.commonData.earlyAccessBookRated && book && book->Id() == first && book->ChapterProgress() > 0 &&
           EarlyAccessBookCheck::Find(first);
}

void RateEarlyAccessBookWindowChecker::Show(std::function<void()> callbackOnClose) {
    if (!Check()) return callbackOnClose();
    BookList recommended;
    const EarlyAccessBook early = *EarlyAccessBookCheck::Find(LastBook()->Id());
    const BooksService& library = BooksService::Get();
    for (const std::string& id : early.recommendedBooks)
        if (GameBook* const book = library.TryGetBook(id); book && !library.IsBookHidden(*book))
            recommended.push_back(book);
    WindowsManager::OpenWindow<RateEarlyAccessBookWindow>(std::move(recommended), AnalyticsContext::Get().currentPlace,
                                                          std::move(callbackOnClose));
}

}  // namespace Quenvel
