#pragma once

#include <functional>
#include <string>
#include <vector>

#include "books/heroes/book_hero_state.h"
#include "engine/scene/scene.h"
#include "story/customization/story_offers.h"

namespace Quenvel {

// The window in which the player dresses a hero. Its opener calls one of these functions immediately. The callback is
// called exactly once, however the selection ends, and possibly before the function returns. If nothing was chosen, it
// gets false or an empty closure.
class ICustomizationWindow {
  public:
    virtual ~ICustomizationWindow() = default;

    using Finished = std::function<void(bool paid)>;
    virtual void SelectBodyAndHair(Finished finished) = 0;
    virtual void SelectHairAndClothes(const std::vector<int>& hairs, const std::vector<int>& clothes,
                                      Finished finished) = 0;
    virtual void SelectClothesByNames(const std::vector<std::string>& names, Finished finished) = 0;

    using BranchChosen = std::function<void(ScriptClosure nextBlock)>;
    virtual void SelectClothes(std::vector<LookOffer> offers, BranchChosen chosen) = 0;
    virtual void SelectHair(std::vector<LookOffer> offers, BranchChosen chosen) = 0;
    virtual void SelectExtraItems(std::vector<LookOffer> offers, BranchChosen chosen) = 0;
};

namespace CustomizationWindowsOpener {

ICustomizationWindow& OpenCustomizationWindow(BookHeroStatePtr hero, std::string source);
// Whether the wardrobe can show another selection. It stays open for a moment after each one.
bool CanReuseWardrobe();
// `named` is called once, with a name.
void OpenNameInputWindow(BookHeroStatePtr hero, std::string source, std::function<void(std::string name)> named);
// `closed` is called once, whether or not there was a new name.
void OpenChangeNameWindow(std::string heroKey, BookHeroStatePtr hero, std::string source,
                          std::function<void(std::string heroKey, std::string name)> named,
                          std::function<void()> closed);
// `chosen` is called once, with nullptr if the window closes without a choice. The window closes by itself.
void OpenItemSelectionWindow(std::vector<ItemOffer> items, std::string source,
                             std::function<void(const ItemOffer* chosen)> chosen);

}  // namespace CustomizationWindowsOpener

}  // namespace Quenvel
