#pragma once

#include "library/menu/book_view.h"

namespace Quenvel {

// The books that the player likes, as a row in the settings.
class PlayerProfileFavoriteBooks : public Panel {
    Element<Node> seeMore{this, "seeMore"};
    Copies<BookView> books{this, "book"};
    Copies<Node> blanks{this, "empty"};

    void OnCreated() override;
    void Fill();
};

}  // namespace Quenvel
