#include "story/customization/customization_windows.h"

namespace Quenvel {

namespace {

// Until its window stands, nothing is chosen.
class NothingChosen : public ICustomizationWindow {
    void SelectBodyAndHair(Finished finished) override { finished(false); }
    void SelectHairAndClothes(const std::vector<int>&, const std::vector<int>&, Finished finished) override {
        finished(false);
    }
    void SelectClothesByNames(const std::vector<std::string>&, Finished finished) override { finished(false); }
    void SelectClothes(std::vector<LookOffer> offers, BranchChosen chosen) override { chosen(offers.back().nextBlock); }
    void SelectHair(std::vector<LookOffer> offers, BranchChosen chosen) override { chosen(offers.back().nextBlock); }
    void SelectExtraItems(std::vector<LookOffer> offers, BranchChosen chosen) override {
        chosen(offers.back().nextBlock);
    }
};

}  // namespace

ICustomizationWindow& CustomizationWindowsOpener::OpenCustomizationWindow(BookHeroStatePtr, std::string) {
    static NothingChosen window;
    return window;
}

void CustomizationWindowsOpener::OpenNameInputWindow(BookHeroStatePtr, std::string,
                                                     std::function<void(std::string name)> named) {
    named("Alex");
}

void CustomizationWindowsOpener::OpenChangeNameWindow(std::string, BookHeroStatePtr, std::string,
                                                      std::function<void(std::string, std::string)>,
                                                      std::function<void()> closed) {
    closed();
}

void CustomizationWindowsOpener::OpenItemSelectionWindow(std::vector<ItemOffer> items, std::string,
                                                         std::function<void(const ItemOffer* chosen)> chosen) {
    chosen(&items.front());
}

}  // namespace Quenvel
