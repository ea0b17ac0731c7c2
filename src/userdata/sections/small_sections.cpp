#include "userdata/sections/small_sections.h"

namespace Quenvel {

void RateData::SetGaveRate(bool rated) {
    gaveRate.Set(rated);
    if (rated) nextRequestNumber.Set(-1);
}

}  // namespace Quenvel
