#pragma once

#include <string>

#include "core/config/remote_keys.h"

namespace Quenvel {

// Remote values that a tester has overridden on this device. They apply immediately and at the next starts.
namespace TesterConfigs {

// Whether the overrides apply. A tester can switch them off without losing them.
bool AreEnabled();
void SetEnabled(bool areEnabled);

void SetOverride(RemoteKey key, const std::string& value);
std::string ValueOf(std::string_view name);  // empty if there is none or overrides are off

// Copies all values into one text and back.
std::string Export();
bool IsExport(std::string_view text);
int Import(std::string_view text);  // returns the number of unknown entries

}  // namespace TesterConfigs

}  // namespace Quenvel
