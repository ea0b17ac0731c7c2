#include "testing/time_setup_window.h"

#include <algorithm>
#include <chrono>

#include "engine/loop/frame_loop.h"
#include "engine/text/json.h"
#include "engine/text/strings.h"
#include "ui/windows/messages/message_windows.h"
#include "ui/windows/windows_manager.h"
#include "userdata/local_settings.h"

namespace Quenvel {

namespace {

// Replaces a text that isn't a number within these limits.
void Correct(TextField& field, int min, int max) {
    const int value = ParseInt(Trim(field.GetText())).value_or(min);
    field.SetText(std::to_string(std::clamp(value, min, max)));
}

}  // namespace

void TimeSetupWindow::OnCreated() {
    ShowTime(FrameLoop::Get().Now());
    const auto checkAfterEditing = [this](TextField& field, std::function<void()> check) {
        field.FocusChanged.Connect(this, [check = std::move(check)](bool hasFocus) {
            if (!hasFocus) check();
        });
    };
    checkAfterEditing(*monthField, [this] { Correct(*monthField, 1, 12); });
    checkAfterEditing(*dayField, [this] { ValidateDay(); });
    checkAfterEditing(*hourField, [this] { Correct(*hourField, 0, 23); });
    checkAfterEditing(*minutesField, [this] { Correct(*minutesField, 0, 59); });
    const auto step = [this](Button& button, DateTime (*move)(DateTime)) {
        button.Tapped.Connect(this, [this, move] {
            ValidateDay();
            ShowTime(move(ComposeTime().value_or(lastValidTime)));
        });
    };
    step(*plusYear, [](DateTime time) { return time.PlusMonths(12); });
    step(*minusYear, [](DateTime time) { return time.PlusMonths(-12); });
    step(*plusMonth, [](DateTime time) { return time.PlusMonths(1); });
    step(*minusMonth, [](DateTime time) { return time.PlusMonths(-1); });
    step(*plusDay, [](DateTime time) { return time.PlusDays(1); });
    step(*minusDay, [](DateTime time) { return time.PlusDays(-1); });
    step(*plusHours, [](DateTime time) { return time.PlusSeconds(3600); });
    step(*minusHours, [](DateTime time) { return time.PlusSeconds(-3600); });
    step(*plusMinutes, [](DateTime time) { return time.PlusSeconds(60); });
    step(*minusMinutes, [](DateTime time) { return time.PlusSeconds(-60); });
    yesButton->Tapped.Connect(this, [this] {
        const std::optional<DateTime> time = ComposeTime();
        time ? Apply(*time) : ShowTime(lastValidTime);
    });
    noButton->Tapped.Connect(this, [this] { Apply(FrameLoop::Get().Now()); });
}

// Shortens the day to the length of the month.
void TimeSetupWindow::ValidateDay() {
    const std::chrono::year year(ParseInt(Trim(yearField->GetText())).value_or(0));
    const std::chrono::month month(static_cast<unsigned>(ParseInt(Trim(monthField->GetText())).value_or(0)));
    const std::chrono::year_month_day_last end = year / month / std::chrono::last;
    Correct(*dayField, 1, end.ok() ? static_cast<int>(static_cast<unsigned>(end.day())) : 31);
}

void TimeSetupWindow::ShowTime(DateTime time) {
    lastValidTime = time;
    for (const auto& [field, pattern] : {std::pair{&*yearField, "y"},
                                         {&*monthField, "M"},
                                         {&*dayField, "d"},
                                         {&*hourField, "H"},
                                         {&*minutesField, "m"}})
        field->SetText(time.Format(pattern));
}

std::optional<DateTime> TimeSetupWindow::ComposeTime() {
    const auto part = [](Element<TextField>& field) { return fmt::format("{:0>2}", Trim(field->GetText())); };
    return DateTime::Parse(fmt::format("{:0>4}-{}-{} {}:{}:{}", Trim(yearField->GetText()), part(monthField),
                                       part(dayField), part(hourField), part(minutesField),
                                       FrameLoop::Get().Now().Format("ss")));
}

void TimeSetupWindow::Apply(DateTime time) {
    LocalSettings::lastInputLocalTime.Set(ToJson(time));
    Close();
}

void AskTesterForTime(std::function<void()> done) {
    bool& isOther = LocalSettings::ThisRun().useLocalTime;
    isOther = false;
    WindowsManager::OpenWindow<MessageWindow>({.title = "Which time should the game use?",
                                               .onClose = [&isOther] { isOther = true; },
                                               .confirmText = "The real time",
                                               .closeText = "Another time"},
                                              "start", [&isOther, done] {
                                                  if (!isOther) return done();
                                                  WindowsManager::OpenWindow<TimeSetupWindow>("start", done);
                                              });
}

}  // namespace Quenvel
