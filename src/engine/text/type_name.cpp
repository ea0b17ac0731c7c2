#include "engine/text/type_name.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>

#include "engine/text/strings.h"

namespace Quenvel {

std::string TypeName(const std::type_info& type) {
    int status = 0;
    const std::unique_ptr<char, void (*)(void*)> readable(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status),
                                                          std::free);
    return ReplaceAll(readable ? readable.get() : type.name(), "::", ".");
}

std::string ShortTypeName(const std::type_info& type) {
    const std::string name = TypeName(type);
    return name.substr(name.find_last_of('.', name.find('<')) + 1);
}

}  // namespace Quenvel
