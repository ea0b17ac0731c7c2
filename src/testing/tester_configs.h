#pragma once

#include <string>

#include "core/config/remote_keys.h"

namespace Quenvel {

// Remote values as a tester sets them on this device. They hold at once and at the next starts.
namespace TesterConfigs {

// A tester may leave the own values aside for a while.
bool AreUsed();
void SetUsed(bool areUsed);

void SetOverride(RemoteKey key, const std::string& value);
std::string ValueOf(std::string_view name);  // empty: none, or not to be used

// All values as one text, and back.
std::string Export();
bool IsExport(std::string_view text);
int Import(std::string_view text);  // gives how many of its entries nobody knows

}  // namespace TesterConfigs

}  // namespace Quenvel
