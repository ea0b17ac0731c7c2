#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

#include "engine/text/ordered_map.h"

namespace Quenvel {

struct LuaFunction;

// A function of a chapter's script with which the story continues. Empty if the script gave none.
// `GameController::RunClosure` runs it; after the end of its chapter it does nothing.
class ScriptClosure {
  public:
    ScriptClosure() = default;
    explicit ScriptClosure(std::shared_ptr<const LuaFunction> inScript) : function(std::move(inScript)) {}
    explicit operator bool() const { return function != nullptr; }
    const LuaFunction* Function() const { return function.get(); }

  private:
    std::shared_ptr<const LuaFunction> function;
};

class ScriptRecord;
// Nothing, a boolean, a number, a text, a function or a table.
using ScriptValue = std::variant<std::monostate, bool, std::int64_t, double, std::string, ScriptClosure, ScriptRecord>;

// A copy of a table that a script passed to a command. A field of the wrong type reads like a missing one: a number as
// 0, a text as empty. A table is converted field by field:
//     answer.rem = entry.Text("rem");
//     answer.nextBlock = entry.Block("nextBlock");
class ScriptRecord {
  public:
    using Field = std::pair<ScriptValue, ScriptValue>;

    ScriptRecord() = default;
    explicit ScriptRecord(std::vector<Field> fields);
    explicit operator bool() const { return fields != nullptr; }  // true for any table, even an empty one

    std::string Text(std::string_view key) const;
    int Number(std::string_view key) const;  // truncated to an integer; true counts as 1
    bool Flag(std::string_view key) const;   // true, or a number that is not 0
    ScriptClosure Block(std::string_view key) const;
    ScriptRecord Record(std::string_view key) const;
    OrderedMap<std::string, std::string> Texts(std::string_view key) const;  // such as tags
    const ScriptValue& Value(std::string_view key) const;

    std::vector<ScriptRecord> Entries() const;  // the tables in a list, in order
    const std::vector<Field>& Fields() const;   // list elements first, then keys in alphabetical order

  private:
    std::shared_ptr<const std::vector<Field>> fields;
};

int ToNumber(const ScriptValue& value);
std::string ToText(const ScriptValue& value);  // also converts numbers; empty for anything else

}  // namespace Quenvel
