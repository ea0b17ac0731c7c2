#pragma once

#include "library/books_service.h"
#include "story/customization/customization_windows_opener.h"
#include "story/customization/hero_customization_controller.h"
#include "story/customization/offer_picker.h"
#include "story/customization/pending_callback.h"
#include "story/customization/scene_background.h"
#include "ui/motion/scale_animation_preparator.h"
#include "ui/widgets/small_widgets.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

// The window in which the player dresses a hero, step by step. It closes after the last choice.
class CustomizationWindowV2 : public DefaultAnimatedWindow,
                              public IOverlayWindow,
                              public IParametrizedWindow<BookHeroStatePtr>,
                              public ICustomizationWindow,
                              public ICustomizationView {
  public:
    CustomizationWindowV2() : DefaultAnimatedWindow("CustomizationWindow") {}
    void HandleParameters() override {}
    void Close() override;
    bool IsFinished() const { return isFinished; }
    bool AwaitsNextSelection() const { return awaitsNextSelection; }

    void SelectBodyAndHair(Finished finished) override;
    void SelectHairAndClothes(const std::vector<int>& hairs, const std::vector<int>& clothes,
                              Finished finished) override;
    void SelectClothesByNames(const std::vector<std::string>& names, Finished finished) override;
    void SelectClothes(std::vector<LookOffer> offers, BranchChosen chosen) override;
    void SelectHair(std::vector<LookOffer> offers, BranchChosen chosen) override;
    void SelectExtraItems(std::vector<LookOffer> offers, BranchChosen chosen) override;

  private:
    void OnCreated() override;
    using Done = std::function<void(CustomizationResult)>;
    void StartSelection(Done done, const std::function<void(HeroCustomizationController&)>& offer);
    void SelectBranch(LookKind kind, std::vector<LookOffer> offers, BranchChosen chosen);
    Task<> Select();
    Task<> WaitForNextSelection();

    Task<int> Choose(CustomizationStep next) override;
    void ShowStep();
    PickedOffer ToPicked(std::size_t index) const;
    void OnLookShown(int index);
    bool TryBuy(int index);
    Task<> ShowItemChosen();
    Task<bool> ConfirmLook();
    void ShowSheet(const Node& question);
    void HideSheet();
    void ToggleSheet();
    void ShowWholeHero(bool isWhole);

    GameBook* const book = BooksService::Get().SelectedBook();
    std::unique_ptr<HeroCustomizationController> customization;
    PendingCallback<CustomizationResult> pendingDone;
    CustomizationStep step;
    Promise<int> confirmed;
    Promise<bool> liked;
    bool isFinished = false;
    bool awaitsNextSelection = false;
    bool isFolded = false;

    Element<SceneBackground> background{this, "background"};
    Element<ScaleAnimationPreparator> scenery{this, "background"};
    Element<OfferPicker> picker{this, "picker"};
    Element<Node> pages{this, "pages"};
    Element<Node> sheet{this, "sheet"};
    Element<Button> fold{this, "fold"};
    Element<Node> steps{this, "steps"};
    Element<Node> choosing{this, "choosing"};
    Element<Node> confirmPanel{this, "confirmPanel"};
    Element<Button> yes{this, "yes"};
    Element<Button> no{this, "no"};
    Element<ItemChosenBadge> itemChosenBadge{this, "itemChosenBadge"};
    Element<Node> wallet{this, "wallet"};
};

}  // namespace Quenvel
