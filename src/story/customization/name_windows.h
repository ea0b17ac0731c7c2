#pragma once

#include "books/heroes/book_hero_state.h"
#include "story/customization/pending_callback.h"
#include "story/customization/scene_background.h"
#include "story/stage/hero_item_container.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

// Asks for the name of the player's hero. The player can't close it without a name. If it closes for another reason,
// the hero gets the suggested name.
class NameInputWindowV2 : public DefaultAnimatedWindow,
                          public IOverlayWindow,
                          public IParametrizedWindow<BookHeroStatePtr> {
  public:
    NameInputWindowV2() : DefaultAnimatedWindow("NameInputWindow") {}
    void HandleParameters() override;
    void Close() override;

    PendingCallback<std::string> Named;

  private:
    void OnCreated() override;
    void OnStarted() override;
    void Confirm();

    std::string suggestedName;
    Setting<std::vector<std::string>> potentialNames{this, "potentialNames"};
    Element<SceneBackground> background{this, "background"};
    Element<HeroItemContainer> hero{this, "hero"};
    Element<TextField> inputField{this, "inputField"};
    Element<Node> modal{this, "modal"};
    Element<Button> confirmButton{this, "confirm"};
};

struct ChangeNameParameters {
    std::string heroKey;
    BookHeroStatePtr hero;
    std::function<void(std::string heroKey, std::string name)> onNameEntered;
};

// Lets the player rename another character.
class ChangeNameInputWindow : public DefaultAnimatedWindow,
                              public IOverlayWindow,
                              public IParametrizedWindow<ChangeNameParameters> {
  public:
    ChangeNameInputWindow() : DefaultAnimatedWindow("ChangeNameInputWindow") {}
    void HandleParameters() override;

  private:
    void OnCreated() override;
    void OnStarted() override;
    void Confirm();

    Element<SceneBackground> background{this, "background"};
    Element<HeroItemContainer> hero{this, "hero"};
    Element<TextField> inputField{this, "inputField"};
    Element<Node> modal{this, "modal"};
    Element<Button> confirmButton{this, "confirm"};
};

}  // namespace Quenvel
