#pragma once

#include "engine/view/panel.h"
#include "engine/view/text_field.h"
#include "engine/view/toggle.h"
#include "testing/tester_page.h"

namespace Quenvel {

class AutoClickCheat;
class GameBook;

// The main page of the testers' tools: the player and the build, the currencies, and jumps within the open book.
class CheatMainPanel : public Panel {
  public:
    void Refresh();

  private:
    Element<Text> appVersion{this, "appVersion"};
    Element<Text> buildVersion{this, "buildVersion"};
    Element<Text> bundleVersion{this, "bundleVersion"};
    Element<Text> sessionCounter{this, "sessionCounter"};
    Element<Text> segmentationText{this, "segmentationText"};
    Element<Text> userID{this, "userID"};
    Element<Button> userIdButton{this, "userIdButton"};

    Element<Node> diamonds{this, "diamonds"};
    Element<TextField> diamondsInputField{this, "diamondsInputField"};
    Element<Button> giveDiamonds{this, "giveDiamonds"};
    Element<Button> resetDiamonds{this, "resetDiamonds"};
    Element<Node> tickets{this, "tickets"};
    Element<TextField> ticketsInputField{this, "ticketsInputField"};
    Element<Button> giveTickets{this, "giveTickets"};
    Element<Button> resetTickets{this, "resetTickets"};

    Element<Node> bookOnlyItems{this, "bookOnlyItems"};
    Element<TextField> chapterInputField{this, "chapterInputField"};
    Element<Button> goToChapter{this, "goToChapter"};
    Element<TextField> dialogInputField{this, "dialogInputField"};
    Element<Button> goToDialog{this, "goToDialog"};
    Element<TextField> luaNumberInputField{this, "luaNumberInputField"};
    Element<Button> goToLuaNumber{this, "goToLuaNumber"};
    Element<Button> goToNextChapter{this, "goToNextChapter"};
    Element<Button> goToBookEnd{this, "goToBookEnd"};
    Element<Button> luaViewerButton{this, "luaViewerButton"};

    Element<Toggle> fastClickToggle{this, "fastClickToggle"};
    Element<Toggle> jumpClickToggle{this, "jumpClickToggle"};
    Element<Toggle> jumpPayChoiceClickToggle{this, "jumpPayChoiceClickToggle"};
    Element<Toggle> marketingToggle{this, "marketingToggle"};

    Element<TextField> bundleInputField{this, "bundleInputField"};
    Element<Button> applyBundle{this, "applyBundle"};
    Element<Button> autoClickButton{this, "autoClickButton"};
    Element<Button> burnTheCandle{this, "burnTheCandle"};
    Element<Button> showLoadingWindow{this, "showLoadingWindow"};
    Element<Button> throwException{this, "throwException"};
    Element<TesterPage> advancedComponents{this, "advancedComponents"};

    void OnCreated() override;
    void ConnectCurrencies();
    void ConnectBook();
    void ConnectOtherTools();
    static void Give(const TextField& amount, bool areTickets);
    void OpenChapter();
    void OpenDialog();
    void OpenVariant();
    void OnUserIdTapped();

    double lastTap = 0;  // time of the last tap on the player's ID
    int quickTaps = 0;
    Ref<AutoClickCheat> autoClick;
};

}  // namespace Quenvel
