#include "library/menu/recommendation_after_book_window.h"

#include "analytics/analytics_context.h"
#include "analytics/analytics_sender.h"
#include "analytics/events/messages.h"
#include "core/config/remote_config_provider.h"
#include "core/utils/useful_coroutines.h"
#include "engine/render/text_block.h"
#include "library/books_service.h"
#include "library/localized_pick.h"
#include "library/menu/menu_controller.h"
#include "library/preview/book_preview_window.h"
#include "ui/loading/loading_window.h"
#include "ui/windows/windows_manager.h"
#include "userdata/local_settings.h"
#include "userdata/sections/reader_data.h"
#include "userdata/sections/small_sections.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

struct RecommendationData {
    std::string text;  // a text key or the text itself
    std::string recommendedBookName;
};
BOOST_DESCRIBE_STRUCT(RecommendationData, (), (text, recommendedBookName))

// Returns the recommendation that follows the last read book. Its `book` is nullptr if there is none.
Recommendation Find() {
    using Recommendations = std::map<std::string, std::vector<RecommendationData>>;
    const auto all = RemoteConfigProvider::GetOrDefault<Recommendations>(keys::RecommendationAfterBookData);
    const auto found = all.find(*UserData::Get().progressionData.lastBookID);
    if (found == all.end() || found->second.empty()) return {};
    const RecommendationData& first = found->second.front();
    return {BooksService::Get().TryGetBook(first.recommendedBookName), first.text};
}

}  // namespace

// --- The pop-up ------------------------------------------------------------------------------------------------------

bool RecommendationAfterBookWindowChecker::Check() {
    if (!LocalSettings::ThisRun().canShowRecommendationsWindow) return false;
    const GameBook* const book = Find().book;
    return book && book->ChapterCount() > 0 && !book->Saves().bookWasRead && !BooksService::Get().IsBookHidden(*book);
}

void RecommendationAfterBookWindowChecker::Show(std::function<void()> callbackOnClose) {
    if (!Check()) return callbackOnClose();
    LocalSettings::ThisRun().canShowRecommendationsWindow = false;
    WindowsManager::OpenWindow<RecommendationAfterBookWindow>(Find(), AnalyticsContext::Get().currentPlace,
                                                              std::move(callbackOnClose));
}

// --- The window ------------------------------------------------------------------------------------------------------

void RecommendationAfterBookWindow::OnCreated() {
    for (Button* const button : {&*closeButton, &*bookPreviewButton})
        button->Tapped.Connect(this, &RecommendationAfterBookWindow::ShowPreview);
    read->Tapped.Connect(this, &RecommendationAfterBookWindow::Read);
    // It closes when the preview or the book opens.
    WindowsManager::Get().TopWindowChanged.Connect(this, [this](DefaultWindow* top) {
        if (dynamic_cast<BookPreviewWindow*>(top) || dynamic_cast<LoadingWindow*>(top))
            Run(UsefulCoroutines::DoOnNextFrame([this] { Close(); }));
    });
}

void RecommendationAfterBookWindow::HandleParameters() {
    GameBook& book = *parameters.book;
    book.cover.Request(this, [this](const PicturePtr& picture) { bookCover->SetPicture(picture); });
    title->SetText(EscapeMarkup(GetLocalizedName(book.record)));
    genres->SetText(EscapeMarkup(BookListHelper::GenreLine(book, "  •  ")));
    const std::string& text = parameters.text;
    description->SetText(Localization::HasText(text) ? Localization::Translate(text) : EscapeMarkup(text));
    const std::string english = Localization::TextIn("en", text).value_or(text);
    AnalyticsSender::SendEvent(events::MessageShown(english, analyticName, source, "recommendation"));
}

void RecommendationAfterBookWindow::ShowPreview() {
    MenuController::OpenBookPreview(parameters.book->Id(), GetWindowPath());
}

// If the chapter isn't unlocked, the preview opens, which shows the price. Otherwise the book opens, and no further
// pop-ups follow.
void RecommendationAfterBookWindow::Read() {
    const GameBook& book = *parameters.book;
    if (book.Saves().lastPaidChapterIndex == book.ChapterProgress() &&
        !UserData::Get().readerData.IsAnyUnlimitedReader())
        return ShowPreview();
    onClosed = {};
    MenuController::OpenBook(book.Id(), GetWindowPath() + "/" + book.Id());
}

}  // namespace Quenvel
