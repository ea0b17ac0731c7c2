#pragma once

#include <functional>

#include "engine/loop/task.h"
#include "userdata/local_settings.h"

namespace Quenvel {

// The testers' tools for stored data. Data is removed within `ApplyAndQuit`, so that the next start finds the changes.
namespace TesterData {

// Whether the dangerous tools are shown. Set by several quick taps on the player's ID.
inline const LocalSetting<bool> isAdvanced{"AdvancedCheats"};

// Saves all data, calls `change` and closes the game. Nothing is written to the player's data after the change.
void ApplyAndQuit(const std::function<void()>& change);

void RemovePlayer();  // removes the signed-in player's data from the server; the account stays
void RemoveDownloads();
void WipeDevice();  // removes settings and downloads, like a reinstall; the device's identity stays
Task<> DeleteAccount();

// Sets whether the player came through an ad. Clears the stored campaign, so that only the campaign of this run
// applies.
void SetMarketing(bool isMarketing);

}  // namespace TesterData

}  // namespace Quenvel
