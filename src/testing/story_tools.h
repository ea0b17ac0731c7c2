#pragma once

#include <functional>
#include <string>

#include "core/game.h"

namespace Quenvel {

// The testers' tools for the open chapter. Set by the story; without a chapter they do nothing.
struct StoryTools : Singleton<StoryTools> {
    std::function<std::string()> script;  // text of the chapter's script; empty without a chapter
    // Updates the heroes' clothes as if the player had read up to this position. If the chapter doesn't contain the
    // position, returns false and ends the chapter.
    std::function<bool(const std::string& position)> runTo;
    std::function<void()> finishBook;
    std::function<void()> nextLine;
    std::function<void()> burnTheCandle;
};

}  // namespace Quenvel
