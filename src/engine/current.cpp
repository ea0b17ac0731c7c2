#include "engine/current.h"

#include <stdexcept>

#include "engine/text/type_name.h"

namespace Quenvel {

void ThrowMissing(const std::type_info& type) { throw std::logic_error("There is no " + TypeName(type)); }

}  // namespace Quenvel
