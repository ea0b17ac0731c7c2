#include "story/stage/top_panel_dialog.h"

#include "analytics/screen_path.h"
#include "core/config/remote_config_provider.h"
#include "core/config/remote_keys.h"
#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "engine/render/screen.h"
#include "library/game_book.h"
#include "story/chapter/early_exit_rate_window.h"
#include "story/chapter/game_controller.h"
#include "story/dialogue/back_to_read_window.h"

namespace Quenvel {

namespace {
constexpr float fadeSeconds = 0.2f;
constexpr float secondsBetweenRows = 0.05f;
constexpr float foldedHeight = 150;
}  // namespace

void TopPanelDialog::OnCreated() {
    settingsButton->Tapped.Connect(this, [this] { TogglePanel(*settingsButton); });
    exitButton->Tapped.Connect(this, &TopPanelDialog::OnExitPressed);
    EventsManager::Get().Subscribe<DialogLineShownEvent>(this, &TopPanelDialog::ClosePanel);
    hidesButton = RemoteConfigProvider::IsEnabled(keys::EnableHideHomeButton);
    HideButtons(hidesButton ? 0 : *hideDelay);
}

// --- The panel -------------------------------------------------------------------------------------------------------

void TopPanelDialog::TogglePanel(const Node& button) {
    ShowButtons();
    if (isOpen)
        ClosePanel();
    else
        OpenPanel(button);
}

void TopPanelDialog::OpenPanel(const Node& button) {
    constexpr float gap = 24;
    isOpen = true;
    settingsButton->ShowState("open");
    panel->ChangeRules().shift.y = button.OnStage().y + button.Place().h + gap;
    panel->ChangeRules().h = {};
    panel->SetActive(true);
    panel->SetInteractive(false);
    Animate(*panel, {Property::Opacity, 0.f, 1, fadeSeconds}, [this] { panel->SetInteractive(isOpen); });
    const float height = panel->Measure(Screen::Get().Size(), {Node::Free, Node::Free}).y;
    Animate(*panel, {Property::Height, foldedHeight, height, fadeSeconds});
    float delay = 0;
    for (Node* const row : panel->Nodes()) {
        Sequence(this).Wait(delay).Append(*row, {Property::Opacity, 0.f, 1, fadeSeconds}).Play();
        delay += secondsBetweenRows;
    }
}

void TopPanelDialog::ClosePanel() {
    if (!std::exchange(isOpen, false)) return;
    settingsButton->ShowState("closed");
    panel->SetInteractive(false);
    Animate(*panel, {Property::Height, {}, foldedHeight, fadeSeconds, Ease::In});
    Animate(*panel, {Property::Opacity, {}, 0, fadeSeconds, Ease::In}, [this] { panel->SetActive(isOpen); });
    HideButtons(hideDelay / 2);
}

// --- The button ------------------------------------------------------------------------------------------------------

void TopPanelDialog::ShowButtons() {
    hiding.Stop();
    Animate(*buttons, {Property::Opacity, {}, 1, fadeSeconds});
    EventsManager::Get().Publish(TopPanelButtonsVisibilityEvent{true});
}

void TopPanelDialog::HideButtons(float delay) {
    const float opacity = hidesButton ? 0.01f : 0.3f;  // a node that is completely transparent can't be tapped
    hiding.Stop();
    hiding = Sequence(this).Wait(delay).Append(*buttons, {Property::Opacity, {}, opacity, fadeSeconds}).Play([] {
        EventsManager::Get().Publish(TopPanelButtonsVisibilityEvent{false});
    });
}

// The first time, asks for a rating, and a player who is in a first chapter then stays there. In all other cases, other
// books are offered before the player leaves.
void TopPanelDialog::OnExitPressed() {
    ClosePanel();
    panel->SetActive(false);  // without fading, because the next window captures the scene as its background
    GameController& story = GameController::Get();
    const auto leave = story.WhileReading([this] { GoToMenu(); });
    const auto offerOtherBooks = story.WhileReading([leave] {
        if (!BackToReadWindow::TryOpen(leave)) leave();
    });
    if (!EarlyExitRateWindow::IsDue()) return offerOtherBooks();
    const bool stays = story.Book().ChapterProgress() == 0;
    WindowsManager::OpenWindow<EarlyExitRateWindow>(GetScreenPath(), stays ? std::function<void()>() : offerOtherBooks);
}

void TopPanelDialog::GoToMenu() {
    exitButton->SetEnabled(false);
    GameController::Get().ExitChapter(true);
}

}  // namespace Quenvel
