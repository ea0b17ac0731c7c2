#include "story/script/script_text.h"

#include <algorithm>
#include <cctype>

#include "engine/text/strings.h"
#include "userdata/books/book_save_data.h"

namespace Quenvel {

namespace {

constexpr std::string_view commandSet = "dialogs";

bool IsNamePart(char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '_'; }

// Goes over Lua code from one piece to the next: a name, a text, or a single character. Comments and blanks are
// skipped.
class Scanner {
  public:
    explicit Scanner(std::string_view code) : text(code) {}

    enum class Piece { End, Name, Text, Character };
    Piece Next() {
        while (place < text.size()) {
            start = place;
            const char c = text[place];
            if (std::isspace(static_cast<unsigned char>(c))) {
                ++place;
            } else if (text.substr(place, 2) == "--") {
                place += 2;
                if (!TakeLongText()) place = std::min(text.find('\n', place), text.size());
            } else if (c == '"' || c == '\'') {
                TakeText(c);
                return Piece::Text;
            } else if (c == '[' && TakeLongText()) {
                return Piece::Text;
            } else if (IsNamePart(c)) {
                while (place < text.size() && IsNamePart(text[place])) ++place;
                value = text.substr(start, place - start);
                return Piece::Name;
            } else {
                value = text[place++];
                return Piece::Character;
            }
        }
        start = place;
        return Piece::End;
    }

    std::string value;      // of the piece
    std::size_t start = 0;  // where it stands
    bool IsAtLineStart() const { return start == 0 || text[start - 1] == '\n'; }

  private:
    void TakeText(char quote) {
        value.clear();
        for (++place; place < text.size() && text[place] != quote && text[place] != '\n'; ++place) {
            if (text[place] == '\\' && place + 1 < text.size()) {
                const char escaped = text[++place];
                value += escaped == 'n' ? '\n' : escaped == 't' ? '\t' : escaped;
            } else {
                value += text[place];
            }
        }
        ++place;
    }

    // [[…]], [=[…]=] and so on.
    bool TakeLongText() {
        if (place >= text.size() || text[place] != '[') return false;
        const std::size_t second = std::min(text.find_first_not_of('=', place + 1), text.size());
        if (second >= text.size() || text[second] != '[') return false;
        std::string end(text.substr(place, second - place + 1));
        std::ranges::replace(end, '[', ']');
        const std::size_t close = std::min(text.find(end, second + 1), text.size());
        value = text.substr(second + 1, close - second - 1);
        place = std::min(close + end.size(), text.size());
        return true;
    }

    const std::string_view text;
    std::size_t place = 0;
};

}  // namespace

ScriptText::ScriptText(std::string_view lua) {
    using Piece = Scanner::Piece;
    Scanner scanner(lua);
    struct OpenCall {
        std::size_t place;  // in the block's list
        int depth;          // of the brackets around its arguments
    };
    std::vector<OpenCall> openCalls;
    int depth = 0;
    bool isInside = false;
    std::size_t begin = 0;
    const auto endBlock = [&](std::size_t end) {
        if (std::exchange(isInside, false)) blocks.back().text = lua.substr(begin, end - begin);
        openCalls.clear();
        depth = 0;
    };

    for (Piece piece = scanner.Next(); piece != Piece::End;) {
        if (piece == Piece::Name && scanner.IsAtLineStart() && scanner.value == "function") {
            endBlock(scanner.start);
            begin = scanner.start;
            if ((piece = scanner.Next()) != Piece::Name) continue;
            blocks.push_back({scanner.value, ToIntProgress(scanner.value), {}, {}});
            isInside = true;
        } else if (piece == Piece::Name && scanner.IsAtLineStart() && scanner.value == "end") {
            endBlock(scanner.start + scanner.value.size());
        } else if (piece == Piece::Name && isInside && scanner.value == commandSet) {
            if ((piece = scanner.Next()) != Piece::Character || scanner.value != ".") continue;
            if ((piece = scanner.Next()) != Piece::Name) continue;
            std::string command = scanner.value;
            if ((piece = scanner.Next()) != Piece::Character || scanner.value != "(") continue;
            openCalls.push_back({blocks.back().calls.size(), ++depth});
            blocks.back().calls.push_back({std::move(command), {}, {}});
        } else if (piece == Piece::Text) {
            if (!openCalls.empty()) blocks.back().calls[openCalls.back().place].texts.push_back(scanner.value);
        } else if (piece == Piece::Name && !openCalls.empty() && ParseInt(scanner.value)) {
            blocks.back().calls[openCalls.back().place].numbers.push_back(*ParseInt(scanner.value));
        } else if (piece == Piece::Character && scanner.value == "(") {
            ++depth;
        } else if (piece == Piece::Character && scanner.value == ")") {
            if (!openCalls.empty() && openCalls.back().depth == depth) openCalls.pop_back();
            --depth;
        }
        piece = scanner.Next();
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
