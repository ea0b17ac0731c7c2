// The precompiled header of the game and its tests: engine headers that most files need. Don't add more of the game's
// own headers: they change often, and each change rebuilds everything. Files must still include what they use.
#pragma once

#include <deque>
#include <list>
#include <set>

#include "common.h"
#include "core/game.h"
#include "engine/loop/frame_loop.h"
#include "engine/loop/shared.h"
#include "engine/motion/tween.h"
#include "engine/scene/scene.h"
#include "engine/text/json.h"
#include "engine/text/ordered_map.h"
#include "engine/text/strings.h"
#include "engine/view/layouts.h"
#include "engine/view/node_kinds.h"
#include "engine/view/panel.h"
