#pragma once

#include <functional>
#include <string>

namespace Quenvel::ShopDefaults {

// Opens the shop from any screen. Calls `closed` once.
void OpenShop(const std::string& place, std::function<void()> closed = {});

}  // namespace Quenvel::ShopDefaults
