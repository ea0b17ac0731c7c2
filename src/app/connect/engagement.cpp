#include "app/connect/connect.h"
#include "engagement/email_subscription_window.h"

namespace Quenvel {

void ConnectEngagement() { Game::The<PopUpKinds>().Add<EmailSubShowChecker>(); }

}  // namespace Quenvel
