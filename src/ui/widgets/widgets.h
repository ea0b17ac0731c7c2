#pragma once

#include <string_view>

#include "engine/view/node.h"

namespace Quenvel {

// The nearest element of that name: within the node, else within those around it.
Node* FindNear(Node& node, std::string_view name);

// What layouts can say besides looks and motions. `countdown`, `fillTimer`, `counts`, `bubbles`, `owned`,
// `turnOnClick`, `reportsScroll`, `motions` and `scaleOn` each have a class of their own; the others are
//     copies = "userID", notice = "copied"    a tap copies that element's text and shows the notice
//     flashes = true            makes a toast such a notice: it shows for a moment when it is asked to
//     textGroup = "answers"     one-line labels of a window that are all as small as the one with the least room
//     edgeShades = 0.1          fades the elements "before" and "after" over this share of a scroll view's way
//     handleSize = 120          moves the element "handle" along its track as the view scrolls; it stays this long
//     hides = "panel"           that element is there only while this toggle is off
//     shrinkInto = true         is drawn smaller when it is higher than what it stands in; with 150 so much stays free
//     safeArea, safeBar         see safe_area.h
//     platform = "android"      or "ios": only there; the desktop shows what Android does
//     hideOnDark = true         only in the light variant
void RegisterWidgetAttributes();

}  // namespace Quenvel
