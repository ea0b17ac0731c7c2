#pragma once

#include <string>
#include <typeinfo>

namespace Quenvel {

// "Quenvel.Chats.ChatWindow" for logs, "ChatWindow" for keys.
std::string TypeName(const std::type_info& type);
std::string ShortTypeName(const std::type_info& type);

template <class T>
const std::string& ShortTypeName() {
    static const std::string name = ShortTypeName(typeid(T));
    return name;
}

}  // namespace Quenvel
