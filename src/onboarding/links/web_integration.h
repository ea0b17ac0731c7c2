#pragma once

#include <string>

#include "core/game.h"
#include "engine/events/signal.h"
#include "engine/text/ordered_map.h"
#include "ui/windows/windows_manager.h"

// Imports a book that the player has started to read on our website, with the progress and the looks of the heroes.
namespace Quenvel {

// The data of the book from the website.
struct BookSetupData {
    std::string book_name;  // the book's ID
    int chapter_num = 0;    // from 1
    int dialogue_number = 0;
    std::string mainhero_name;
    std::string mainhero_body, mainhero_hair, mainhero_cloths;
    std::string secondhero_body, secondhero_hair, secondhero_cloths;
    std::string mainhero_id, secondhero_id;  // from the remote configuration
};

class WebIntegration : public Owner, public Singleton<WebIntegration> {
  public:
    // Imports the book from the parameters of a link. Only a player's first valid link has an effect.
    void Import(const OrderedMap<std::string, std::string>& parameters);

  private:
    void Accept(const BookSetupData& data);
};

class WebIntegrationInfoWindow : public DefaultAnimatedWindow, public IParametrizedWindow<std::string> {
  public:
    void HandleParameters() override;  // the parameter is the book's ID

  private:
    void OnBackKey() override { continueButton->Tap(); }

    Element<Text> header{this, "header"};
    Element<Text> bookName{this, "bookName"};
    Element<Pic> preview{this, "preview"};
    Element<Button> continueButton{this, "continueButton"};
};

}  // namespace Quenvel
