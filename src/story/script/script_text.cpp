#include "story/script/script_text.h"

#include <algorithm>
#include <cctype>

#include "engine/text/strings.h"
#include "userdata/books/book_save_data.h"

namespace Quenvel {

namespace {

constexpr std::string_view commandTable = "dialogs";

bool IsNamePart(char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '_'; }

// Splits Lua code into tokens: names, texts and single characters. Skips comments and whitespace.
class Tokenizer {
  public:
    explicit Tokenizer(std::string_view code) : text(code) {}

    enum class Token { End, Name, Text, Character };
    Token Next() {
        while (position < text.size()) {
            start = position;
            const char c = text[position];
            if (std::isspace(static_cast<unsigned char>(c))) {
                ++position;
            } else if (text.substr(position, 2) == "--") {
                position += 2;
                if (!TakeLongText()) position = std::min(text.find('\n', position), text.size());
            } else if (c == '"' || c == '\'') {
                TakeText(c);
                return Token::Text;
            } else if (c == '[' && TakeLongText()) {
                return Token::Text;
            } else if (IsNamePart(c)) {
                while (position < text.size() && IsNamePart(text[position])) ++position;
                value = text.substr(start, position - start);
                return Token::Name;
            } else {
                value = text[position++];
                return Token::Character;
            }
        }
        start = position;
        return Token::End;
    }

    std::string value;      // of the token
    std::size_t start = 0;  // the position of the token in the code
    bool IsAtLineStart() const { return start == 0 || text[start - 1] == '\n'; }

  private:
    void TakeText(char quote) {
        value.clear();
        for (++position; position < text.size() && text[position] != quote && text[position] != '\n'; ++position) {
            if (text[position] == '\\' && position + 1 < text.size()) {
                const char escaped = text[++position];
                value += escaped == 'n' ? '\n' : escaped == 't' ? '\t' : escaped;
            } else {
                value += text[position];
            }
        }
        ++position;
    }

    // [[…]], [=[…]=] and so on.
    bool TakeLongText() {
        if (position >= text.size() || text[position] != '[') return false;
        const std::size_t second = std::min(text.find_first_not_of('=', position + 1), text.size());
        if (second >= text.size() || text[second] != '[') return false;
        std::string end(text.substr(position, second - position + 1));
        std::ranges::replace(end, '[', ']');
        const std::size_t close = std::min(text.find(end, second + 1), text.size());
        value = text.substr(second + 1, close - second - 1);
        position = std::min(close + end.size(), text.size());
        return true;
    }

    const std::string_view text;
    std::size_t position = 0;
};

}  // namespace

ScriptText::ScriptText(std::string_view lua) {
    using Token = Tokenizer::Token;
    Tokenizer tokenizer(lua);
    struct OpenCall {
        std::size_t index;  // in the block's `calls`
        int depth;          // of the brackets around its arguments
    };
    std::vector<OpenCall> openCalls;
    int depth = 0;
    bool isInBlock = false;
    std::size_t begin = 0;
    const auto endBlock = [&](std::size_t end) {
        if (std::exchange(isInBlock, false)) blocks.back().text = lua.substr(begin, end - begin);
        openCalls.clear();
        depth = 0;
    };

    for (Token token = tokenizer.Next(); token != Token::End;) {
        if (token == Token::Name && tokenizer.IsAtLineStart() && tokenizer.value == "function") {
            endBlock(tokenizer.start);
            begin = tokenizer.start;
            if ((token = tokenizer.Next()) != Token::Name) continue;
            blocks.push_back({tokenizer.value, ToIntProgress(tokenizer.value), {}, {}});
            isInBlock = true;
        } else if (token == Token::Name && tokenizer.IsAtLineStart() && tokenizer.value == "end") {
            endBlock(tokenizer.start + tokenizer.value.size());
        } else if (token == Token::Name && isInBlock && tokenizer.value == commandTable) {
            if ((token = tokenizer.Next()) != Token::Character || tokenizer.value != ".") continue;
            if ((token = tokenizer.Next()) != Token::Name) continue;
            std::string command = tokenizer.value;
            if ((token = tokenizer.Next()) != Token::Character || tokenizer.value != "(") continue;
            openCalls.push_back({blocks.back().calls.size(), ++depth});
            blocks.back().calls.push_back({std::move(command), {}, {}});
        } else if (token == Token::Text) {
            if (!openCalls.empty()) blocks.back().calls[openCalls.back().index].texts.push_back(tokenizer.value);
        } else if (token == Token::Name && !openCalls.empty() && ParseInt(tokenizer.value)) {
            blocks.back().calls[openCalls.back().index].numbers.push_back(*ParseInt(tokenizer.value));
        } else if (token == Token::Character && tokenizer.value == "(") {
            ++depth;
        } else if (token == Token::Character && tokenizer.value == ")") {
            if (!openCalls.empty() && openCalls.back().depth == depth) openCalls.pop_back();
            --depth;
        }
        token = tokenizer.Next();
    }
    endBlock(lua.size());
}

const ScriptBlock* ScriptText::Find(std::string_view name) const {
    const auto found = std::ranges::find(blocks, name, &ScriptBlock::name);
    return found == blocks.end() ? nullptr : &*found;
}

const ScriptCall* ScriptText::FindCall(std::string_view command, std::size_t blockCount) const {
    for (std::size_t i = 0; i < std::min(blockCount, blocks.size()); ++i) {
        const auto found = std::ranges::find(blocks[i].calls, command, &ScriptCall::command);
        if (found != blocks[i].calls.end()) return &*found;
    }
    return nullptr;
}

}  // namespace Quenvel
