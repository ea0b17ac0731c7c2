#pragma once

#include <functional>
#include <string>

#include "engine/view/panel.h"
#include "library/game_book.h"

namespace Quenvel {

// A book in a row of the library. A tap opens its preview. Layouts may leave out the optional elements.
class BookView : public Panel {
  public:
    using OpenPreview = std::function<void(const std::string& bookId, const std::string& place)>;
    // `row` is the name of the book's row, for analytics. `picture` is the address of a picture to show instead of the
    // cover.
    void Setup(GameBook& shown, OpenPreview open, const std::string& row, const std::string& picture = {});

  private:
    Element<Pic> cover{this, "cover"};
    Element<Text> title{this, "title"};
    Element<Text> genres{this, "genres", Optional};
    Element<Text> chaptersLabel{this, "chaptersLabel", Optional};
    Element<Node> newBadge{this, "newBadge", Optional};
    Element<Node> soonBadge{this, "soonBadge", Optional};
    Element<Node> passMark{this, "passMark", Optional};
    Element<ProgressBar> progress{this, "progress", Optional};
    Element<Pic> flag{this, "flag", Optional};
    Element<Node> views{this, "views", Optional};

    void OnCreated() override;
    void RefreshTexts();
    void ShowProgress();
    void ShowBadges();
    Task<> LoadCover(std::string address);
    void ShowCover(const PicturePtr& picture);

    GameBook* book = nullptr;
    OpenPreview openPreview;
    std::string category;
    Connection coverRequest;
    Connection progressChange;
};

}  // namespace Quenvel
