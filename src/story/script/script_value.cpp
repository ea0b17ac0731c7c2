#include "story/script/script_value.h"

#include <algorithm>
#include <limits>

#include "engine/text/json.h"

namespace Quenvel {

int ToNumber(const ScriptValue& value) {
    using Limits = std::numeric_limits<int>;
    if (const auto* const whole = std::get_if<std::int64_t>(&value))
        return static_cast<int>(std::clamp<std::int64_t>(*whole, Limits::min(), Limits::max()));
    if (const auto* const number = std::get_if<double>(&value))
        return *number == *number ? static_cast<int>(std::clamp<double>(*number, Limits::min(), Limits::max())) : 0;
    const bool* const flag = std::get_if<bool>(&value);
    return flag && *flag ? 1 : 0;
}

std::string ToText(const ScriptValue& value) {
    if (const auto* const text = std::get_if<std::string>(&value)) return *text;
    if (const auto* const whole = std::get_if<std::int64_t>(&value)) return std::to_string(*whole);
    if (const auto* const number = std::get_if<double>(&value)) return fmt::format("{}", *number);
    return {};
}

ScriptRecord::ScriptRecord(std::vector<Field> fields)
    : fields(std::make_shared<const std::vector<Field>>(std::move(fields))) {}

const std::vector<ScriptRecord::Field>& ScriptRecord::Fields() const {
    static const std::vector<Field> none;
    return fields ? *fields : none;
}

const ScriptValue& ScriptRecord::Value(std::string_view key) const {
    static const ScriptValue nothing;
    for (const auto& [name, value] : Fields())
        if (const auto* const text = std::get_if<std::string>(&name); text && *text == key) return value;
    return nothing;
}

std::string ScriptRecord::Text(std::string_view key) const {
    const auto* const text = std::get_if<std::string>(&Value(key));
    return text ? *text : std::string();
}

int ScriptRecord::Number(std::string_view key) const { return ToNumber(Value(key)); }

bool ScriptRecord::Flag(std::string_view key) const {
    const auto* const number = std::get_if<double>(&Value(key));
    return number ? *number != 0 : ToNumber(Value(key)) != 0;
}

ScriptClosure ScriptRecord::Block(std::string_view key) const {
    const auto* const closure = std::get_if<ScriptClosure>(&Value(key));
    return closure ? *closure : ScriptClosure();
}

ScriptRecord ScriptRecord::Record(std::string_view key) const {
    const auto* const record = std::get_if<ScriptRecord>(&Value(key));
    return record ? *record : ScriptRecord();
}

OrderedMap<std::string, std::string> ScriptRecord::Texts(std::string_view key) const {
    OrderedMap<std::string, std::string> texts;
    for (const auto& [name, value] : Record(key).Fields()) texts[ToText(name)] = ToText(value);
    return texts;
}

std::vector<ScriptRecord> ScriptRecord::Entries() const {
    std::vector<ScriptRecord> entries;
    for (const auto& [place, value] : Fields())
        if (const auto* const record = std::get_if<ScriptRecord>(&value)) entries.push_back(*record);
    return entries;
}

}  // namespace Quenvel
