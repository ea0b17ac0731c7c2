#include "story/customization/customization_windows_opener.h"

#include "story/customization/customization_window.h"
#include "story/customization/item_selection_window.h"
#include "story/customization/name_windows.h"

namespace Quenvel {

ICustomizationWindow& CustomizationWindowsOpener::OpenCustomizationWindow(BookHeroStatePtr hero, std::string source) {
    CustomizationWindowV2* const open = WindowsManager::GetOpenWindow<CustomizationWindowV2>();
    if (open && (!open->IsFinished() || (open->AwaitsNextSelection() && open->parameters == hero))) return *open;
    return WindowsManager::OpenWindow<CustomizationWindowV2>(std::move(hero), std::move(source));
}

bool CustomizationWindowsOpener::CanReuseWardrobe() {
    const CustomizationWindowV2* const open = WindowsManager::GetOpenWindow<CustomizationWindowV2>();
    return open && open->AwaitsNextSelection();
}

void CustomizationWindowsOpener::OpenNameInputWindow(BookHeroStatePtr hero, std::string source,
                                                     std::function<void(std::string name)> named) {
    WindowsManager::OpenWindow<NameInputWindowV2>(std::move(hero), std::move(source)).Named.Set(std::move(named));
}

void CustomizationWindowsOpener::OpenChangeNameWindow(std::string heroKey, BookHeroStatePtr hero, std::string source,
                                                      std::function<void(std::string heroKey, std::string name)> named,
                                                      std::function<void()> closed) {
    WindowsManager::OpenWindow<ChangeNameInputWindow>({std::move(heroKey), std::move(hero), std::move(named)},
                                                      std::move(source), std::move(closed));
}

void CustomizationWindowsOpener::OpenItemSelectionWindow(std::vector<ItemOffer> items, std::string source,
                                                         std::function<void(const ItemOffer* chosen)> chosen) {
    if (items.empty()) return chosen(nullptr);
    WindowsManager::OpenWindow<ItemSelectionWindowV2>(std::move(items), std::move(source))
        .ItemSelected.Set(std::move(chosen));
}

}  // namespace Quenvel
