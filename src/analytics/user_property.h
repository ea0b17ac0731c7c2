#pragma once

#include <boost/json.hpp>
#include <string>
#include <string_view>

namespace Quenvel {

// Something lasting about the player, kept by the product analytics alone. Each is a short function beside the events
// of its theme, in the namespace `properties`:
//     inline UserProperty TicketsNow(int tickets) { return {"tickets_now", UserProperty::Set, tickets}; }
struct UserProperty {
    enum Kind {
        SetOnce,  // the first value stays: texts and flags
        Set,      // the value replaces the one before
        Add,      // the value, a number, is added to the one before
    };
    template <class Value>
    UserProperty(std::string_view itsName, Kind itsKind, const Value& itsValue)
        : name(itsName), kind(itsKind), value(itsValue) {}

    std::string name;
    Kind kind;
    boost::json::value value;  // a flag, a number or a text
};

}  // namespace Quenvel
