#include "economy/memberships/restore_window.h"

#include "economy/memberships/subscription_service.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

void RestoreWindow::OnCreated() { restoreButton->Tapped.Connect(this, &RestoreWindow::Restore); }

// Whatever comes of it, the offer below has served.
void RestoreWindow::Restore() {
    GameServices::Get<SubscriptionService>()->RefreshAccess(parameters, [window = Ref(this)](bool) {
        if (window) window->Close();
        for (DefaultWindow* const below : WindowsManager::GetOpenWindows())
            if (below != window.Get() && dynamic_cast<IOfferWindow*>(below)) return below->Close();
    });
}

}  // namespace Quenvel
