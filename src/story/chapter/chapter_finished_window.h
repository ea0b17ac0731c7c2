#pragma once

#include "library/passes/binge_reading_pass_book_preview_label.h"
#include "ui/widgets/time_filling_slider.h"
#include "ui/windows/default_window.h"

namespace Quenvel {

class BookPreviewModel;
class GameBook;

// Shown at the end of a chapter. Presents the next chapter with the button that fits the player, and opens it
// automatically when a countdown ends.
class ChapterFinishedWindow : public DefaultWindow {
  public:
    ChapterFinishedWindow() : DefaultWindow("EndDialogCanvasAutoPlayChapter") {}

  private:
    void OnCreated() override;
    void OnStarted() override;
    void OnUpdate(double seconds) override;
    void OnBackKey() override { homeButton->Tap(); }

    void ShowChapter();
    void ShowPlayOption();
    void OnAccessChanged(const bool& active);
    void StopCountdown();
    void UsePass();
    void SpendTicket();
    void WatchAd();
    void ReadFree();
    BookPreviewModel NextChapter() const;
    void LoadNextChapter();
    void GoHome();
    void ReportClosed(const char* reason) const;
    bool IsPaid() const;

    Element<Pic> background{this, "background"};
    Element<Text> progress{this, "progress"};
    Element<Text> name{this, "name"};
    Element<Text> description{this, "description"};
    Element<BingeReadingPassBookPreviewLabel> freeLabel{this, "bingeReadingPassBookPreviewLabel"};
    Element<Button> homeButton{this, "homeButton"};
    Element<Button> wallet{this, "wallet"};
    Element<Node> countdown{this, "countdown"};
    Element<TimeFillingSlider> timeSlider{this, "timeSlider"};

    // The ways to open the next chapter, each with its button. Only one is shown at a time.
    struct PlayOption {
        Element<Button> button;
        void (ChapterFinishedWindow::*open)();
        bool isAutomatic = true;
    };
    PlayOption play{{this, "play"}, &ChapterFinishedWindow::UsePass};
    PlayOption payAndPlay{{this, "payAndPlay"}, &ChapterFinishedWindow::SpendTicket};
    PlayOption playForAd{{this, "playForAd"}, &ChapterFinishedWindow::WatchAd};
    PlayOption keyFree{{this, "keyFree"}, &ChapterFinishedWindow::ReadFree, false};
    PlayOption* shown = nullptr;

    GameBook* book = nullptr;
    bool isCountingDown = true;
    bool isLeaving = false;
    bool watchedAd = false;
};

}  // namespace Quenvel
