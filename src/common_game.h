// Precompiled for the game and its tests: the engine as most files use it. Whoever changes one of these headers compiles
// all of them anew; the game's own headers change too often to stand here. Every file includes what it uses all the same.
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
#include "engine/view/kinds.h"
#include "engine/view/layouts.h"
#include "engine/view/panel.h"
