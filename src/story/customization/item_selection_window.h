#pragma once

#include "library/books_service.h"
#include "story/customization/offer_picker.h"
#include "story/customization/pending_callback.h"
#include "story/customization/scene_background.h"
#include "story/customization/story_offers.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

// Lets the player take one of the items that the story offers. A single item is handed over automatically and for free.
class ItemSelectionWindowV2 : public DefaultAnimatedWindow,
                              public IOverlayWindow,
                              public IParametrizedWindow<std::vector<ItemOffer>> {
  public:
    ItemSelectionWindowV2() : DefaultAnimatedWindow("ItemSelectionWindow") {}
    void HandleParameters() override;
    void Close() override;

    PendingCallback<const ItemOffer*> ItemSelected;  // nullptr if the window closed without a choice

  private:
    void OnCreated() override;
    void OnItemShown(int index);
    void Confirm(int index);
    void Select(int index, std::string_view paymentName);

    GameBook* const book = BooksService::Get().SelectedBook();
    Element<SceneBackground> background{this, "background"};
    Element<OfferPicker> picker{this, "picker"};
    Element<Node> wallet{this, "wallet"};
};

}  // namespace Quenvel
