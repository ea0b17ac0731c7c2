#include "engine/scene/command.h"

namespace Quenvel {

void Command::Finish(bool isSuccess) {
    if (std::exchange(isFinished, true)) return;
    Finished.Raise(isSuccess);
    Destroy();
}

void TimerCommand::OnUpdate(double seconds) {
    constexpr double tolerance = 1e-3;  // frames have rounded lengths
    secondsLeft -= seconds;
    if (secondsLeft <= tolerance) Finish(true);
}

}  // namespace Quenvel
