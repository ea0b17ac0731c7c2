#pragma once

#include <functional>
#include <string>

namespace Quenvel::ShopDefaults {

// The way to the shop from anywhere. `closed` is called once.
void OpenShop(const std::string& place, std::function<void()> closed = {});

}  // namespace Quenvel::ShopDefaults
