#pragma once

namespace Quenvel {

class UserData;

// Begins a play session once the services have started: resets daily limits, ends what has expired, and starts the
// session trackers. If a step fails, the error is logged and the other steps still run.
void RunSessionSteps();

// Updates the player's pay segment from the purchases and sessions so far.
void AssignSegment(UserData& data);

}  // namespace Quenvel
