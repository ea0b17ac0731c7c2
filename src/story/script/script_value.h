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

// A function of a chapter's script: where the story goes on. Empty when the script gave none.
// `GameController::RunClosure` runs it; once its chapter is over it does nothing.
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
// Nothing, a flag, a number, a text, a function or a table.
using ScriptValue = std::variant<std::monostate, bool, std::int64_t, double, std::string, ScriptClosure, ScriptRecord>;

// A table of a chapter's script, copied when the script hands it over. Wrong values read as left out: a number as 0, a
// text as empty. Converting a table is a list of its fields:
//     answer.rem = entry.Text("rem");
//     answer.nextBlock = entry.Block("nextBlock");
class ScriptRecord {
  public:
    using Field = std::pair<ScriptValue, ScriptValue>;

    ScriptRecord() = default;
    explicit ScriptRecord(std::vector<Field> itsFields);
    explicit operator bool() const { return fields != nullptr; }  // there is a table, even an empty one

    std::string Text(std::string_view key) const;
    int Number(std::string_view key) const;  // cut to a whole number; true counts as 1
    bool Flag(std::string_view key) const;   // true, or a number that is not 0
    ScriptClosure Block(std::string_view key) const;
    ScriptRecord Record(std::string_view key) const;
    OrderedMap<std::string, std::string> Texts(std::string_view key) const;  // such as tags
    const ScriptValue& Value(std::string_view key) const;

    std::vector<ScriptRecord> Entries() const;  // of a list: the tables in it, in order
    const std::vector<Field>& Fields() const;   // places in a list first, then keys by the alphabet

  private:
    std::shared_ptr<const std::vector<Field>> fields;
};

int ToNumber(const ScriptValue& value);
std::string ToText(const ScriptValue& value);  // also of a number; empty for anything else

}  // namespace Quenvel
