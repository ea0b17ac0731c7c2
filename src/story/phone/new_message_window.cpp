#include "story/phone/new_message_window.h"

#include "ui/sound/sound_manager.h"

namespace Quenvel {

// A tap anywhere reads on, as everywhere in a story.
void NewMessageWindow::OnCreated() {
    Root().Tapped.Connect(this, [this] { Close(); });
}

void NewMessageWindow::HandleParameters() {
    interlocutor->Show(parameters);
    Game::The<SoundManager>().Player.PlaySfx("phone_message_in");
}

}  // namespace Quenvel
