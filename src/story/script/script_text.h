#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace Quenvel {

// A call of a story command in a script, with all texts and integers among its arguments, including those in tables.
struct ScriptCall {
    std::string command;
    std::vector<std::string> texts;
    std::vector<int> numbers;

    std::string_view FirstText() const { return texts.empty() ? std::string_view() : texts.front(); }
};

struct ScriptBlock {
    std::string name;
    int number = -1;  // the number in the name; -1 if there is none, as in "start"
    std::string text;
    std::vector<ScriptCall> calls;
};

// The structure of a chapter's script, which is parsed without running it: the blocks, which are the positions in the
// chapter, and the commands that each block calls. Code in comments and texts is ignored.
class ScriptText {
  public:
    explicit ScriptText(std::string_view lua);

    const std::vector<ScriptBlock>& Blocks() const { return blocks; }
    const ScriptBlock* Find(std::string_view name) const;
    // Returns the first call of a command in the first `blockCount` blocks, or nullptr.
    const ScriptCall* FindCall(std::string_view command, std::size_t blockCount = static_cast<std::size_t>(-1)) const;

  private:
    std::vector<ScriptBlock> blocks;
};

}  // namespace Quenvel
