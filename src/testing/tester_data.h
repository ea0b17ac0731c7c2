#pragma once

#include <functional>

#include "engine/loop/task.h"
#include "userdata/local_settings.h"

namespace Quenvel {

// What testers do to stored data. It ends the program, so that the next start finds what they left.
namespace TesterData {

inline const LocalSetting<bool> isAdvanced{"AdvancedCheats"};  // who tapped often enough sees the dangerous ones

// Saves, makes the change, and closes without another word to the player's data.
void QuitAfter(const std::function<void()>& change);

void RemovePlayer();  // what the servers keep of the signed-in player; the account stays
void RemoveDownloads();
void WipeDevice();  // settings and downloads, as a reinstall does; other players and the device's identity stay
Task<> DeleteAccount();

// Whether the player came through an advertisement. Where from says this run alone then.
void SetMarketing(bool isMarketing);

}  // namespace TesterData

}  // namespace Quenvel
