#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

#include "engine/text/ordered_map.h"

struct lua_State;

namespace Quenvel {

// A function of a chapter's script: where the story goes on. Empty when the script gave none.
// `GameController::RunClosure` runs it; once its chapter is over it does nothing.
class ScriptClosure {
  public:
    ScriptClosure() = default;
    explicit operator bool() const { return function != nullptr; }

  private:
    friend class CustomLuaScript;
    friend struct ScriptReader;
    struct Function;
    std::shared_ptr<const Function> function;
};

class ScriptRecord;
// Nothing, a flag, a number, a text, a function or a table.
using ScriptValue = std::variant<std::monostate, bool, std::int64_t, double, std::string, ScriptClosure, ScriptRecord>;

// A table of a chapter's script, read when the script hands it over. Wrong values read as left out: a number as 0, a
// text as empty. Converting a table is a list of its fields:
//     answer.rem = entry.Text("rem");
//     answer.nextBlock = entry.Block("nextBlock");
class ScriptRecord {
  public:
    ScriptRecord() = default;
    explicit operator bool() const { return fields != nullptr; }  // there is a table, even an empty one

    std::string Text(std::string_view key) const;
    int Number(std::string_view key) const;  // cut to a whole number; true counts as 1
    bool Flag(std::string_view key) const;   // true, or a number that is not 0
    ScriptClosure Block(std::string_view key) const;
    ScriptRecord Record(std::string_view key) const;
    OrderedMap<std::string, std::string> Texts(std::string_view key) const;  // such as tags
    const ScriptValue& Value(std::string_view key) const;

    // The tables in this one, in order: the entries of a list.
    std::vector<ScriptRecord> Entries() const;
    using Field = std::pair<ScriptValue, ScriptValue>;
    const std::vector<Field>& Fields() const;

  private:
    friend struct ScriptReader;
    std::shared_ptr<const std::vector<Field>> fields;
};

}  // namespace Quenvel
