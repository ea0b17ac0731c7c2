#pragma once

#include <string>

#include "ui/popups/pop_up_queue.h"
#include "ui/widgets/timer_text.h"
#include "ui/windows/default_window.h"

namespace Quenvel {

class GameBook;

struct BookPassWindowData {
    GameBook* book = nullptr;
    int lastingHours = 0;
};

// Announces a pass for a book. The player can start reading or look at the book's preview.
class BookPassV7Window : public DefaultWindow, public IOverlayWindow, public IParametrizedWindow<BookPassWindowData> {
  public:
    explicit BookPassV7Window(std::string name = "BookPassV7Window", std::string kindForReports = "BookPass7")
        : DefaultWindow(std::move(name)), kind(std::move(kindForReports)) {}
    void HandleParameters() override;
    void Close() override;

  private:
    Element<Pic> bookCover{this, "bookCover"};
    Element<Text> bookName{this, "bookName"};
    Element<Text> descriptionText{this, "descriptionText"};
    Element<TimerText> timer{this, "timer"};
    Element<Node> particles{this, "particles"};
    Element<Node> closeButtonCanvasGroup{this, "closeButtonCanvasGroup"};
    Element<Button> exitButton{this, "exitButton"};
    Element<Button> readButton{this, "readButton"};
    Element<Button> saveForLaterButton{this, "saveForLaterButton"};

    void OnCreated() override;
    void OnBackKey() override { ShowBook(); }
    void Read();
    void ShowBook();

    const std::string kind;
};

class BookPassV8Window : public BookPassV7Window {
  public:
    BookPassV8Window() : BookPassV7Window("BookPassV8Window", "BookPass8") {}
};

class BookPassV7PopUpChecker : public IPopUp {
    bool Check() override;
    void Show(std::function<void()> callbackOnClose) override;

    std::string bookId;
};

class BookPassV8Checker : public IPopUp {
    bool Check() override;
    void Show(std::function<void()> callbackOnClose) override;
};

}  // namespace Quenvel
