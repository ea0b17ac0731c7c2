#pragma once

namespace Quenvel {

// Fills in the hooks (functions and tables) through which lower modules use higher ones. Called once, before the game
// starts. Each module that fills in hooks has a file and a function of its own.
void ConnectModules();

void ConnectUi();
void ConnectContent();
void ConnectEconomy();
void ConnectEngagement();
void ConnectLibrary();
void ConnectSupport();
void ConnectStory();
void ConnectChats();
void ConnectOnboarding();
void ConnectTesting();

}  // namespace Quenvel
