#pragma once

#include <functional>
#include <string>

#include "engine/view/panel.h"
#include "library/game_book.h"

namespace Quenvel {

// The cover of a book in a row: tapping it opens the preview. Layouts show what they have room for.
class BookView : public Panel {
  public:
    // `itsCategory`: the row that it stands in, for reports.
    using OpenPreview = std::function<void(const std::string& bookId, const std::string& place)>;
    // `picture` is the address of another one than the cover.
    void Setup(GameBook& shown, OpenPreview open, const std::string& itsCategory, const std::string& picture = {});
    void RefreshTexts();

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
    void ShowProgress();
    void ShowMarks();
    Task<> LoadCover(std::string address);
    void ShowCover(const PicturePtr& picture);

    GameBook* book = nullptr;
    OpenPreview openPreview;
    std::string category;
    Connection coverRequest;
    Connection progressChange;
};

}  // namespace Quenvel
