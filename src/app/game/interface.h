#pragma once

namespace Quenvel {

// Gives the floors below the windows that they ask for, and the layouts the game's own attributes.
void ConnectInterface();

}  // namespace Quenvel
