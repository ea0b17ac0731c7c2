#pragma once

#include <functional>
#include <string>

// The way to the shop from anywhere. It has not opened yet.
namespace Quenvel::ShopDefaults {

// `closed` is called once.
inline void OpenShop(const std::string& /*place*/, const std::function<void()>& closed = {}) {
    if (closed) closed();
}

}  // namespace Quenvel::ShopDefaults
