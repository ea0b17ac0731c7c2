#include "story/phone/new_message_window.h"

#include "ui/sound/sound_manager.h"

namespace Quenvel {

// A tap anywhere continues, as in the rest of the story.
void NewMessageWindow::OnCreated() {
    Root().Tapped.Connect(this, [this] { Close(); });
}

void NewMessageWindow::HandleParameters() {
    interlocutor->Show(parameters);
    SoundManager::Get().Player.PlaySfx("phone_message_in");
}

}  // namespace Quenvel
