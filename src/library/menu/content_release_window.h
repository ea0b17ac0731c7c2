#pragma once

#include <optional>
#include <string>

#include "engine/text/date_time.h"
#include "engine/view/toggle.h"
#include "library/game_book.h"
#include "library/menu/main_menu_tab_bar.h"
#include "ui/windows/default_window.h"

namespace Quenvel {

// A book in the release calendar.
class ScheduledBookView : public Panel {
  public:
    void SetupView(GameBook& shown, const std::string& newPlace);

  private:
    Element<Pic> bookCover{this, "bookCover"};
    Element<Text> bookTitle{this, "bookTitle"};
    Element<Text> chapters{this, "chapters"};
    Element<Text> description{this, "description"};
    Element<Node> releasedBadge{this, "releasedBadge"};
    Element<Node> upcomingBadge{this, "upcomingBadge"};
    Element<Pic> localizationMarkFlag{this, "localizationMarkFlag"};
    Element<Button> readButton{this, "readButton"};

    void OnCreated() override;

    std::string bookId;
    std::string place;
    Connection coverRequest;
};

// The release calendar: shows which books get new chapters on each day of the week. It covers a page of the menu.
class ContentReleaseWindow : public DefaultWindow {
  public:
    ContentReleaseWindow() : DefaultWindow("NewReleases") {}

  private:
    Element<MainMenuTabBar> container{this, "container"};
    Copies<ScheduledBookView> books{this, "book"};
    Element<Node> noBookReleases{this, "noBookReleases"};
    Element<Node> pulseAnimation{this, "pulseAnimation"};

    void OnCreated() override;
    void OnStarted() override;
    void OnBackKey() override { Close(); }
    Toggle& DayButton(int weekDay) const;
    void MarkNextDay();
    void Choose(int weekDay);
    void ShowBooks();

    int chosenWeekDay = -1;
    std::optional<DateTime> markedDay;
};

}  // namespace Quenvel
