#pragma once

#include "library/book_list_helper.h"
#include "library/menu/book_view.h"
#include "ui/popups/pop_up_queue.h"
#include "ui/rating/new_rate_panel.h"
#include "ui/windows/default_window.h"

namespace Quenvel {

// Asks the player to rate a book before its release, then recommends other books.
class RateEarlyAccessBookWindow : public DefaultAnimatedWindow,
                                  public IParametrizedWindow<BookList>,
                                  public IOverlayWindow {
  public:
    RateEarlyAccessBookWindow() : DefaultAnimatedWindow("RatePilotBookWindow") {}
    void HandleParameters() override;

  private:
    void OnCreated() override;
    void Submit();

    Element<Text> question{this, "question"};
    Element<Node> ratePanelObject{this, "ratePanelObject"};
    Element<NewRatePanel> ratePanel{this, "ratePanel"};
    Element<Node> recommendationsPanel{this, "recommendationsPanel"};
    Copies<BookView> books{this, "book"};
    Element<Button> submitButton{this, "submitButton"};
};

// Opens the window when the player returns from the book, until it has been rated.
class RateEarlyAccessBookWindowChecker : public IPopUp {
  public:
    bool Check() override;
    void Show(std::function<void()> callbackOnClose) override;
};

}  // namespace Quenvel
