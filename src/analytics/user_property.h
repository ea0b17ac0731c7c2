#pragma once

#include <boost/json.hpp>
#include <string>
#include <string_view>

namespace Quenvel {

// A lasting fact about the player, which only product analytics store. Each is a short function in the same file as the
// related events, in the namespace `properties`:
//     inline UserProperty TicketsNow(int tickets) { return {"tickets_now", UserProperty::Set, tickets}; }
struct UserProperty {
    enum Kind {
        SetOnce,  // keeps the first value: a text or a bool
        Set,      // replaces the previous value
        Add,      // adds a number to the previous value
    };
    template <class Value>
    UserProperty(std::string_view name, Kind kind, const Value& value) : name(name), kind(kind), value(value) {}

    std::string name;
    Kind kind;
    boost::json::value value;  // a bool, a number or a text
};

}  // namespace Quenvel
