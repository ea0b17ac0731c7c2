#pragma once

#include "library/passes/binge_reading_pass_book_preview_label.h"
#include "ui/windows/default_window.h"

namespace Quenvel {

class BookPreviewModel;
class GameBook;

// A chapter has ended: here is the next one, and how this reader may open it. When nobody touches anything it goes on
// by itself.
class ChapterFinishedWindow : public DefaultWindow {
  public:
    ChapterFinishedWindow() : DefaultWindow("EndDialogCanvasAutoPlayChapter") {}

  private:
    void OnCreated() override;
    void OnStarted() override;
    void OnUpdate(double seconds) override;
    void OnBackKey() override { homeButton->Tap(); }

    void ShowChapter();
    void ShowWayIn();
    void OnAccessChanged(const bool& active);
    void Pass();
    void SpendTicket();
    void WatchAdvertisement();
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
    Element<ProgressBar> bar{this, "bar"};
    Setting<float> secondsToPlay{this, "secondsToPlay", 10};

    // The ways in, each with its button; one shows.
    struct WayIn {
        Element<Button> button;
        void (ChapterFinishedWindow::*take)();
        bool takenByItself = true;
    };
    WayIn play{{this, "play"}, &ChapterFinishedWindow::Pass};
    WayIn payAndPlay{{this, "payAndPlay"}, &ChapterFinishedWindow::SpendTicket};
    WayIn playForAd{{this, "playForAd"}, &ChapterFinishedWindow::WatchAdvertisement};
    WayIn keyFree{{this, "keyFree"}, &ChapterFinishedWindow::ReadFree, false};
    WayIn* shown = nullptr;

    GameBook* book = nullptr;
    double waited = 0;
    bool isWaiting = true;
    bool watchedAd = false;
};

}  // namespace Quenvel
