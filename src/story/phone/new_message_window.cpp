#include "story/phone/new_message_window.h"

#include "ui/sound/sound_manager.h"

namespace Quenvel {

void NewMessageWindow::HandleParameters() {
    interlocutor->Show(parameters);
    Game::The<SoundManager>().Player.PlaySfx("phone_message_in");
}

}  // namespace Quenvel
