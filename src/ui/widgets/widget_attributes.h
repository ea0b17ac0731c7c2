#pragma once

#include <string_view>

#include "engine/view/node.h"

namespace Quenvel {

// Finds the nearest element with this name: first within the node, then within its parents. Returns nullptr if there
// is none.
Node* FindNearest(Node& node, std::string_view name);

// Registers the layout attributes for widgets. `countdown`, `fillTimer`, `counts`, `bubbles`, `owned`, `turnOnClick`,
// `reportsScroll`, `motions` and `scaleOn` are documented at their classes. The others are:
//     copies = "userID", notice = "copied"    a tap copies the text of that element and shows the notice
//     flashes = true            turns a toast into such a notice, which is hidden until code shows it for a moment
//     textGroup = "answers"     shrinks all one-line labels of the group to the size of the one with the least space
//     edgeShades = 0.1          fades the elements "before" and "after" in over this share of the scroll range
//     handleSize = 120          moves the element "handle" along its track as the view scrolls; the value is its length
//     hides = "panel"           hides that element while this toggle is on
//     shrinkInto = true         scales the element down to the height of its parent; 150 leaves that much space free
//     safeArea, safeBar         see safe_area.h
//     platform = "android"      or "ios": hides the element on other platforms; the desktop counts as Android
//     hideOnDark = true         hides the element in the dark theme
void RegisterWidgetAttributes();

}  // namespace Quenvel
