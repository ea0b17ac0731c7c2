#pragma once

#include <functional>
#include <memory>
#include <string>

#include "library/like_button.h"
#include "library/passes/binge_reading_pass_book_preview_label.h"
#include "library/preview/book_preview_dragger.h"
#include "library/preview/book_preview_model.h"
#include "ui/windows/default_window.h"

namespace Quenvel {

struct BookPreviewParams {
    GameBook* book = nullptr;
    std::function<void(GameBook& book, const std::string& place)> onRead;
    std::function<void()> onAdWatched;  // to unlock the chapter that opens next
    std::function<void(const std::string& key, const std::string& place)> onLabelChosen;
};

// A full-screen preview of a book, with a button to read it.
class BookPreviewWindow : public DefaultAnimatedWindow,
                          public IOverlayWindow,
                          public IParametrizedWindow<BookPreviewParams> {
  public:
    BookPreviewWindow() : DefaultAnimatedWindow("BookPreviewFullscreenWindow") {}
    void HandleParameters() override;

    Signal<> ReadStarted;

  private:
    Element<BookPreviewDragger> rect{this, "rect"};
    Element<Pic> art{this, "art"};
    Element<Node> fader{this, "fader"};  // shown while the book waits for new chapters
    Element<Text> title{this, "title"};
    Element<Text> description{this, "description"};
    Copies<Node> labels{this, "label"};
    Element<LikeButton> likeButton{this, "likeButton"};
    Element<BingeReadingPassBookPreviewLabel> freeLabel{this, "bingeReadingPassBookPreviewLabel"};
    Element<Node> views{this, "views"};

    // One of these buttons is shown.
    Element<Button> play{this, "play"};
    Element<Button> payAndPlay{this, "payAndPlay"};
    Element<Button> playForAd{this, "playForAd"};
    Element<Button> keyFree{this, "keyFree"};
    Element<Button> restart{this, "restart"};
    Element<Node> comingSoon{this, "comingSoon"};
    Element<Node> ticketBadge{this, "ticketBadge"};

    Element<Node> tutorial{this, "tutorial"};
    Element<Text> tutorialText{this, "tutorialText"};
    Element<Button> closeTutorial{this, "close"};

    Element<Button> startOver{this, "startOver"};
    Element<Button> language{this, "language"};
    Element<Node> restartPanel{this, "restartPanel"};
    Element<Button> restartBook{this, "restartBook"};
    Element<Button> restartBookForAd{this, "restartBookForAd"};
    Element<Button> restartChapter{this, "restartChapter"};
    Element<Button> restartChapterForAd{this, "restartChapterForAd"};
    Element<Button> keepPlace{this, "keepPlace"};

    void OnCreated() override;
    void OnBackKey() override;
    void Refresh();
    void ShowButton(PlayButtonState wanted);
    void ShowRestartPanel(bool isShown);
    void ExplainTickets();

    void Read();
    void UsePass();
    void PayAndRead();
    void RestartBook();
    void RestartChapter();
    void ChooseLanguage();
    void ChooseLabel(const std::string& key);
    // Shows an ad, and calls `then` if the player has watched it to the end and the window is still open.
    void AfterAd(const std::string& kind, void (BookPreviewWindow::*then)());
    void ReadForAd();

    std::unique_ptr<BookPreviewModel> model;
    Task<> artChange;
};

}  // namespace Quenvel
