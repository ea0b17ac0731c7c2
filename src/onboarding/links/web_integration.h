#pragma once

#include <string>

#include "engine/events/signal.h"
#include "engine/text/ordered_map.h"
#include "ui/windows/windows_manager.h"

// A book that was begun on our web page goes on in the game: as far as it was read there, and with the same looks.
namespace Quenvel {

// What the page says about the book.
struct BookSetupData {
    std::string book_name;  // its id
    int chapter_num = 0;    // from 1
    int dialogue_number = 0;
    std::string mainhero_name;
    std::string mainhero_body, mainhero_hair, mainhero_cloths;
    std::string secondhero_body, secondhero_hair, secondhero_cloths;
    std::string mainhero_id, secondhero_id;  // as remote configuration knows them
};

class WebIntegration : public Owner {
  public:
    // The parameters of a link. The first good ones of a player count.
    void Take(const OrderedMap<std::string, std::string>& parameters);

  private:
    void Accept(const BookSetupData& data);
    bool isTaken = false;
};

// Empty: nothing is missing.
std::string FindFault(const BookSetupData& data);

class WebIntegrationInfoWindow : public DefaultAnimatedWindow, public IParametrizedWindow<std::string> {
  public:
    void HandleParameters() override;  // the book's id

  private:
    void OnBackKey() override { continueButton->Tap(); }

    Element<Text> header{this, "header"};
    Element<Text> bookName{this, "bookName"};
    Element<Pic> preview{this, "preview"};
    Element<Button> continueButton{this, "continueButton"};
};

}  // namespace Quenvel
