#pragma once

namespace Quenvel {

// Fills all tables and functions through which a lower room shows or asks something of a higher one, a file for each
// room that has something to tell. Called once, before the game starts.
void ConnectRooms();

void ConnectUi();
void ConnectContent();
void ConnectEconomy();
void ConnectEngagement();
void ConnectLibrary();
void ConnectSupport();
void ConnectStory();
void ConnectTesting();

}  // namespace Quenvel
