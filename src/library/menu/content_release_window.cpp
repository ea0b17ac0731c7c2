#include "library/menu/content_release_window.h"

#include <array>

#include "analytics/analytics_context.h"
#include "analytics/analytics_sender.h"
#include "analytics/events/sections.h"
#include "analytics/screen_path.h"
#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "core/game_manager.h"
#include "core/time/game_time_service.h"
#include "core/utils/useful_coroutines.h"
#include "engine/render/text_block.h"
#include "engine/text/strings.h"
#include "library/books_service.h"
#include "library/localized_pick.h"
#include "library/releases/content_release.h"
#include "ui/localization/localization.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

namespace {

constexpr std::array weekDays{"monday", "tuesday", "wednesday", "thursday", "friday", "saturday", "sunday"};
// The windows that may open on top of the calendar. It closes when any other window opens.
constexpr std::array allowedOnTop{"ContentReleaseWindow", "BookPreviewWindow", "CategoryMenuWindow",
                                  "EnableNotificationWindow"};

}  // namespace

void ScheduledBookView::OnCreated() {
    readButton->Tapped.Connect(this, [this] { GameManager::Get().BookPreviewRequested.Raise(bookId, place, place); });
}

void ScheduledBookView::SetupView(GameBook& shown, const std::string& newPlace) {
    bookId = shown.Id();
    place = newPlace;
    coverRequest.Disconnect();
    bookCover->SetPicture(shown.cover.Current());  // not the one of the book that this view has shown before
    coverRequest = shown.cover.Await(this, [this](const PicturePtr& picture) { bookCover->SetPicture(picture); });
    bookTitle->SetText(EscapeMarkup(GetLocalizedName(shown.record)));
    const WeeklyChapters week = ContentReleases::ChaptersOf(shown);
    Root().ShowState(week.areReleased ? "released" : "upcoming");
    releasedBadge->SetActive(week.areReleased);
    upcomingBadge->SetActive(!week.areReleased);
    const std::string numbers =
        week.first == week.last ? std::to_string(week.last) : fmt::format("{}-{}", week.first, week.last);
    chapters->SetText(fmt::format("{}: {}", Localization::Translate("TXT_CHAPTERS_ABBREVIATED"), numbers));
    const std::vector<ChapterData>& released = shown.record.chaptersData;
    description->SetText(EscapeMarkup(released.empty() ? GetLocalizedDescription(shown.record)
                                                       : GetLocalizedDescription(released.back())));
    const Language& language = Localization::Current();
    localizationMarkFlag->SetActive(language.code != "en" && shown.IsAvailableInCurrentLanguage());
    localizationMarkFlag->SetPicture(language.Flag());
}

void ContentReleaseWindow::OnCreated() {
    WindowsManager::Get().TopWindowChanged.Connect(this, [this](DefaultWindow* top) {
        if (!top || std::ranges::find(allowedOnTop, ShortTypeName(typeid(*top))) == allowedOnTop.end())
            Run(UsefulCoroutines::DoOnNextFrame([this] { Close(); }));
    });
    GameManager::Get().LanguageChanged.Connect(this, &ContentReleaseWindow::ShowBooks);
    BooksService::Get().CatalogChanged.Connect(this, &ContentReleaseWindow::ShowBooks);
    EventsManager::Get().Subscribe<NewDayEvent>(this, [this](const NewDayEvent&) {
        MarkNextDay();
        ShowBooks();  // a new week may have begun
    });
    for (int day = 0; day < static_cast<int>(weekDays.size()); ++day)
        DayButton(day).Tapped.Connect(this, [this, day] { Choose(day); });
}

void ContentReleaseWindow::OnStarted() {
    AnalyticsSender::SendEvent(events::SectionShown2(analyticName, AnalyticsContext::Get().currentPlace));
    BooksService::Get().RebuildLists();  // chapters may have come out since the library opened
    MarkNextDay();
    Choose(WeekDayOf(GameTimeService::Now()));
}

Toggle& ContentReleaseWindow::DayButton(int weekDay) const {
    return *Root().FindNode<Toggle>(weekDays.at(static_cast<std::size_t>(weekDay)));
}

void ContentReleaseWindow::MarkNextDay() {
    markedDay = ContentReleases::MarkedDay();
    pulseAnimation->SetActive(markedDay.has_value());
    if (markedDay) pulseAnimation->MoveTo(DayButton(WeekDayOf(*markedDay)));
}

void ContentReleaseWindow::Choose(int weekDay) {
    DayButton(weekDay).SetOn(true);
    if (std::exchange(chosenWeekDay, weekDay) == weekDay) return;
    ShowBooks();
    AnalyticsSender::SendEvent(
        events::SectionShown2(Capitalised(weekDays.at(static_cast<std::size_t>(weekDay))), GetScreenPath()));
    if (!markedDay || WeekDayOf(*markedDay) != weekDay) return;
    pulseAnimation->SetActive(false);
    ContentReleases::DismissMarkedDay(*std::exchange(markedDay, std::nullopt));
}

void ContentReleaseWindow::ShowBooks() {
    const std::vector<GameBook*> today = ContentReleases::OnDay(chosenWeekDay);
    books.Show(today, [](ScheduledBookView& view, GameBook* book) { view.SetupView(*book, GetScreenPath()); });
    noBookReleases->SetActive(today.empty());
}

}  // namespace Quenvel
