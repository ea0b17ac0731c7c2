#pragma once

#include "story/script/script_text.h"

namespace Quenvel::HeroClothSelectionScanner {

// Whether the player chooses clothes near the beginning of a chapter.
inline bool HasClothSelection(const ScriptText& script) {
    constexpr std::size_t blocks = 10;
    return script.FindCall("HeroClothBranch", blocks) || script.FindCall("HeroClothSelection", blocks);
}

}  // namespace Quenvel::HeroClothSelectionScanner
