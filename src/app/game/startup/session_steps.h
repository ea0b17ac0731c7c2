#pragma once

namespace Quenvel {

// What opens a play session, once the services have started: the day's resets, what has run out, who follows the
// session. A step that fails is logged and costs the others nothing.
void RunSessionSteps();

// How much the player pays, chosen anew.
class UserData;
void AssignSegment(UserData& data);

}  // namespace Quenvel
