#pragma once

#include <functional>
#include <optional>

#include "engine/text/date_time.h"
#include "engine/view/text_field.h"
#include "ui/windows/default_window.h"

namespace Quenvel {

// Sets the time at which a tester's clock starts. Fields are corrected when they lose the focus; an invalid date is not
// accepted.
class TimeSetupWindow : public DefaultWindow {
  public:
    TimeSetupWindow() : DefaultWindow("cheats") {}

  private:
    Element<TextField> yearField{this, "yearField"};
    Element<TextField> monthField{this, "monthField"};
    Element<TextField> dayField{this, "dayField"};
    Element<TextField> hourField{this, "hourField"};
    Element<TextField> minutesField{this, "minutesField"};
    Element<Button> plusYear{this, "plusYear"}, minusYear{this, "minusYear"};
    Element<Button> plusMonth{this, "plusMonth"}, minusMonth{this, "minusMonth"};
    Element<Button> plusDay{this, "plusDay"}, minusDay{this, "minusDay"};
    Element<Button> plusHours{this, "plusHours"}, minusHours{this, "minusHours"};
    Element<Button> plusMinutes{this, "plusMinutes"}, minusMinutes{this, "minusMinutes"};
    Element<Button> yesButton{this, "yesButton"};
    Element<Button> noButton{this, "noButton"};

    void OnCreated() override;
    void OnBackKey() override { noButton->Tap(); }
    void ValidateDay();
    void ShowTime(DateTime time);
    std::optional<DateTime> ComposeTime();
    void Apply(DateTime time);

    DateTime lastValidTime;
};

// Asks the tester, before the game starts, whether to use the real time or another one. `done` is called once.
void AskTesterForTime(std::function<void()> done);

}  // namespace Quenvel
