#pragma once

#include <string>

#include "library/game_book.h"
#include "ui/popups/pop_up_queue.h"
#include "ui/windows/default_window.h"

namespace Quenvel {

struct Recommendation {
    GameBook* book = nullptr;
    std::string text;
};

// Recommends another book when the player has finished one, and says why.
class RecommendationAfterBookWindow : public DefaultAnimatedWindow,
                                      public IOverlayWindow,
                                      public IParametrizedWindow<Recommendation> {
  public:
    RecommendationAfterBookWindow() : DefaultAnimatedWindow("RecommendationsAfterBookFinishedWindow") {}
    void HandleParameters() override;

  private:
    Element<Pic> bookCover{this, "bookCover"};
    Element<Text> title{this, "title"};
    Element<Text> genres{this, "genres"};
    Element<Text> description{this, "description"};
    Element<Button> bookPreviewButton{this, "bookPreviewButton"};
    Element<Button> read{this, "read"};

    void OnCreated() override;
    void ShowPreview();
    void Read();
};

class RecommendationAfterBookWindowChecker : public IPopUp {
    bool Check() override;
    void Show(std::function<void()> callbackOnClose) override;
};

}  // namespace Quenvel
