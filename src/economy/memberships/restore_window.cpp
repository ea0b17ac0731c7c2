#include "economy/memberships/restore_window.h"

#include "economy/memberships/subscription_service.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

void RestoreWindow::OnCreated() { restoreButton->Tapped.Connect(this, &RestoreWindow::Restore); }

// Also closes the offer below this window, whatever the result.
void RestoreWindow::Restore() {
    SubscriptionService::Get().RefreshAccess(parameters, [window = Ref(this)](bool) {
        if (window) window->Close();
        std::vector<DefaultWindow*> open = WindowsManager::GetOpenWindows();
        std::ranges::reverse(open);
        for (DefaultWindow* const below : open)
            if (below != window.Get() && dynamic_cast<IOfferWindow*>(below)) return below->Close();
    });
}

}  // namespace Quenvel
