#pragma once

#include <functional>
#include <ostream>
#include <string>
#include <vector>

#include "engine/text/type_name.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

// Tells the test of all windows how to open a window. Each window needs a row in any .cpp file of its feature's tests:
//     const EveryWindow shop = EveryWindow::Of<ShopWindow>();
//     const EveryWindow passes = EveryWindow::Of<PassWindow>({.book = "last_ferry"});     with parameters
//     const EveryWindow offer{"OfferWindow", [] { Offers::Show(…); }};                    opened in another way
struct EveryWindow {
    std::string name;
    std::function<void()> open;
    bool canClose = true;  // whether the player can close it

    static std::vector<EveryWindow>& Rows() {
        static std::vector<EveryWindow> rows;
        return rows;
    }
    EveryWindow(std::string window, std::function<void()> opener, bool playerCanClose = true)
        : name(std::move(window)), open(std::move(opener)), canClose(playerCanClose) {
        Rows().push_back(*this);
    }
    friend void PrintTo(const EveryWindow& row, std::ostream* out) { *out << row.name; }

    template <class T>
    requires(!IsParametrized<T>) static EveryWindow Of() {
        return {ShortTypeName(typeid(T)), [] { WindowsManager::OpenWindow<T>(); }};
    }
    template <class T>
    requires IsParametrized<T>
    static EveryWindow Of(typename T::ParametersType parameters = {}) {
        return {ShortTypeName(typeid(T)), [parameters] { WindowsManager::OpenWindow<T>(parameters); }};
    }
};

}  // namespace Quenvel
