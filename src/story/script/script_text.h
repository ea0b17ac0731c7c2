#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace Quenvel {

// A call of a story command as it stands in a script, with all texts and whole numbers among its arguments, those in
// tables too.
struct ScriptCall {
    std::string command;
    std::vector<std::string> texts;
    std::vector<int> numbers;

    std::string_view FirstText() const { return texts.empty() ? std::string_view() : texts.front(); }
};

struct ScriptBlock {
    std::string name;
    int number = -1;  // that of the name; -1 at the start
    std::string text;
    std::vector<ScriptCall> calls;
};

// A chapter's script as a text to ask questions of, without running it: its blocks, which are its positions, and what
// each of them calls. Comments and texts that look like code do not count.
class ScriptText {
  public:
    explicit ScriptText(std::string_view lua);

    const std::vector<ScriptBlock>& Blocks() const { return blocks; }
    const ScriptBlock* Find(std::string_view name) const;
    // The first call of a command in the first blocks; none when there is none.
    const ScriptCall* FindCall(std::string_view command, std::size_t blockCount = static_cast<std::size_t>(-1)) const;

  private:
    std::vector<ScriptBlock> blocks;
};

}  // namespace Quenvel
