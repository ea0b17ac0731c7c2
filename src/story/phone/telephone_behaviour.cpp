#include "story/phone/telephone_behaviour.h"

#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "library/game_book.h"
#include "story/chapter/game_controller.h"
#include "story/dialogue/dialog_system.h"
#include "story/phone/smartphone_window.h"

namespace Quenvel {

void TelephoneBehaviour::OnCreated() {
    EventsManager::Get().Subscribe<GoBackEvent>(
        this, [](const GoBackEvent&) { SmartphoneMessageHistory::RollBack(CurrentBook()); });
}

// Closes the phone without an animation: a message that is still being typed would need the story when it arrives.
void TelephoneBehaviour::OnDisabled() {
    if (phone) phone->DefaultWindow::Close();
}

Task<> TelephoneBehaviour::ShowPhoneLine(DialogLine line) {
    if (!phone) {
        co_await DialogSystem::UntilWindowsAreClosed();
        OpenPhone();
    }
    const Promise<bool> read;  // the block of an answer may show the next line before this one has ended
    lineRead = read;
    phone->ShowLine(line);
    co_await read;
}

void TelephoneBehaviour::OpenPhone() {
    const auto end = [this] { lineRead.Set(true); };
    phone = WindowsManager::OpenWindow<SmartphoneWindow>(GameController::Get().Place());
    phone->LineRead.Connect(this, end);
    phone->choices->AnswerChosen.Connect(this, end);
    phone->choices->FreeChosenOverPaid.Connect(this, [this] { FreeChosenOverPaid.Raise(); });
    phone->SwitchBackground(wallpaper);
}

void TelephoneBehaviour::ClosePhone() {
    if (phone) phone->Close();
    phone = nullptr;
    wallpaper.clear();
    lineRead.Set(true);
}

void TelephoneBehaviour::ChangeBackground(const std::string& background) {
    wallpaper = background;
    if (phone) phone->SwitchBackground(wallpaper);
}

}  // namespace Quenvel
