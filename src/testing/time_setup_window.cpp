#include "testing/time_setup_window.h"

#include "engine/loop/frame_loop.h"
#include "engine/text/json.h"
#include "engine/text/strings.h"
#include "ui/windows/messages/message_windows.h"
#include "ui/windows/windows_manager.h"
#include "userdata/local_settings.h"

namespace Quenvel {

void TimeSetupWindow::OnCreated() {
    ShowTime(FrameLoop::Get().Now());
    const auto step = [this](Button& button, DateTime (*move)(DateTime)) {
        button.Tapped.Connect(this, [this, move] { ShowTime(move(ComposeTime().value_or(lastValidTime))); });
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
    WindowsManager::OpenWindow<MessageWindow>(
        {.title = "Which time should the game use?",
         .onConfirm = [&isOther, done] { isOther = false, done(); },
         .onClose = [&isOther, done] { isOther = true, WindowsManager::OpenWindow<TimeSetupWindow>("start", done); },
         .confirmText = "The real time",
         .closeText = "Another time"},
        "start");
}

}  // namespace Quenvel
