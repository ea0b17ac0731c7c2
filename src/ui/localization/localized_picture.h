#pragma once

#include <boost/json.hpp>
#include <string>

#include "engine/view/attributes.h"
#include "engine/view/pic.h"

namespace Quenvel {

// Shows a picture of the interface, or its variant for the player's language, if there is one.
inline void ShowLocalizedPicture(Pic& target, const std::string& name) {
    target.SetPicture("interface/" + name);
    if (const Behaviour* const translate = FindBehaviour("localizedPicture"))
        (*translate)(target, boost::json::string(name));
}

}  // namespace Quenvel
