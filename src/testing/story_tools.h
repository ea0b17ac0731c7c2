#pragma once

#include <functional>
#include <string>

namespace Quenvel {

// What testers do to the chapter that is being read. The story says how; outside of a chapter nothing happens.
struct StoryTools {
    std::function<std::string()> script;  // its text; empty without one
    // Dresses the heroes as the story would have done up to this position. False when the chapter lacks it: then the
    // chapter ends.
    std::function<bool(const std::string& position)> runTo;
    std::function<void()> endChapter;
    std::function<void()> nextLine;
    std::function<void()> burnTheCandle;
};

}  // namespace Quenvel
