#pragma once

#include <functional>
#include <string>
#include <vector>

#include "ui/windows/windows_manager.h"

namespace Quenvel {

// How the test of all windows opens one. Each feature has a row for each of its windows, in any .cpp file of its tests:
//     const EveryWindow shop{"ShopWindow", [] { WindowsManager::OpenWindow<ShopWindow>(…); }};
struct EveryWindow {
    std::string name;
    std::function<void()> open;
    bool mayLeave = true;  // false: the player can't close it

    static std::vector<EveryWindow>& Rows() {
        static std::vector<EveryWindow> rows;
        return rows;
    }
    EveryWindow(std::string window, std::function<void()> how, bool playerMayLeave = true)
        : name(std::move(window)), open(std::move(how)), mayLeave(playerMayLeave) {
        Rows().push_back(*this);
    }
};

}  // namespace Quenvel
