#include "support/survey_window.h"

#include <algorithm>

#include "analytics/analytics_sender.h"
#include "analytics/events/links.h"
#include "analytics/events/messages.h"
#include "core/config/remote_config_provider.h"
#include "engine/net/url.h"
#include "library/books_service.h"
#include "platform/cloud_accounts.h"
#include "ui/links.h"
#include "userdata/sections/offers_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

struct SurveyWindowJsonData {
    std::string Version;
    std::string Url;
    std::vector<int> ShowAfterChapter;    // from 1
    std::vector<std::string> ShowInBook;  // empty: in all books
};
BOOST_DESCRIBE_STRUCT(SurveyWindowJsonData, (), (Version, Url, ShowAfterChapter, ShowInBook))

SurveyWindowJsonData Survey() {
    return RemoteConfigProvider::GetOrDefault<SurveyWindowJsonData>(keys::SurveyWindowData);
}

template <class T>
bool Has(const std::vector<T>& list, const T& item) {
    return std::ranges::find(list, item) != list.end();
}

GameBook* SelectedBook() { return BooksService::Get().SelectedBook(); }

}  // namespace

bool SurveyWindowInBookChecker::Check() {
    const GameBook* const book = SelectedBook();
    if (!book || !RemoteConfigProvider::IsEnabled(keys::EnableSurveyWindow)) return false;
    const SurveyWindowJsonData survey = Survey();
    return survey.Version != *UserData::Get().offerData.lastShownSurveyOfferVersion &&
           Has(survey.ShowAfterChapter, book->ChapterProgress() + 1) &&
           (survey.ShowInBook.empty() || Has(survey.ShowInBook, book->Id()));
}

void SurveyWindowInBookChecker::Show(std::function<void()> callbackOnClose) {
    const SurveyWindowJsonData survey = Survey();
    const GameBook* const last = BooksService::Get().GetLastReadBook();
    const std::string address =
        fmt::format("{}{}user={}&book={}", survey.Url, survey.Url.find('?') == std::string::npos ? '?' : '&',
                    EncodeUrlPart(CloudAccounts::Get().UserId()), EncodeUrlPart(last ? last->Id() : ""));
    WindowsManager::OpenWindow<SurveyWindow>({.address = address, .version = survey.Version},
                                             BookListHelper::FormatBookProgress(SelectedBook()),
                                             std::move(callbackOnClose));
}

void SurveyWindow::OnCreated() {
    fillButton->Tapped.Connect(this, &SurveyWindow::OnFillPressed);
    laterButton->Tapped.Connect(this, [this] { Close(); });
}

// This version of the survey counts as shown, even if the player doesn't open it.
void SurveyWindow::HandleParameters() {
    OffersData& offers = UserData::Get().offerData;
    (parameters.isUnsubscribe ? offers.lastShownSurveyUnsubscribeVersion : offers.lastShownSurveyOfferVersion)
        .Set(parameters.version);
}

void SurveyWindow::OnStarted() {
    AnalyticsSender::SendEvent(events::MessageShown(text->GetText(), analyticName, GetWindowPath(), "survey"));
}

void SurveyWindow::OnFillPressed() {
    AnalyticsSender::SendEvent(
        events::LinkPressed(parameters.address, "Survey", GetWindowPath(), "open_survey", "enter"));
    Links::Open(parameters.address, [self = Ref(this)] {
        if (self) self->Close();
    });
}

}  // namespace Quenvel
