#include "core/time/game_time_service.h"

namespace Quenvel {

DateTime GameTimeService::Now() {
    const DateTime device = FrameLoop::Get().Now();
    const GameTimeService* const service = Find();
    return service ? DateTime(device.SinceYearOne() + service->offset) : device;
}

void GameTimeService::SetTesterTime(DateTime now) { offset = now - FrameLoop::Get().Now(); }

}  // namespace Quenvel
