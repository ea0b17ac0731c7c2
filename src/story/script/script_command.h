#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/loop/task.h"
#include "story/script/script_value.h"

namespace Quenvel {

using ScriptArguments = std::vector<ScriptValue>;
// What `await` runs in the script. Empty if the command has already done its work.
using ScriptSequence = std::function<Task<>()>;

// A function that scripts can call.
struct ScriptCommand {
    std::string_view name;
    std::function<ScriptSequence(const ScriptArguments&)> call;
    bool waits = false;     // must be called with `await`
    std::string arguments;  // their types, for tools that check scripts: see `Detail::LetterOf`
};

namespace Detail {

template <class T>
T ArgumentAs(const ScriptValue& value) {
    if constexpr (std::is_same_v<T, ScriptValue>) {
        return value;
    } else if constexpr (std::is_same_v<T, std::string>) {
        return ToText(value);
    } else if constexpr (std::is_same_v<T, bool>) {
        return ToNumber(value) != 0;
    } else if constexpr (std::is_enum_v<T> || std::is_same_v<T, int>) {
        return static_cast<T>(ToNumber(value));
    } else if constexpr (std::is_same_v<T, std::optional<int>>) {
        return std::holds_alternative<std::monostate>(value) ? T() : T(ToNumber(value));
    } else if constexpr (std::is_same_v<T, std::vector<int>> || std::is_same_v<T, std::vector<std::string>>) {
        T list;
        if (const auto* const record = std::get_if<ScriptRecord>(&value))
            for (const auto& field : record->Fields()) list.push_back(ArgumentAs<typename T::value_type>(field.second));
        return list;
    } else {
        const T* const given = std::get_if<T>(&value);  // a function or a table
        return given ? *given : T();
    }
}

template <class T>
constexpr std::string_view LetterOf() {
    if constexpr (std::is_same_v<T, std::string>) return "s";
    if constexpr (std::is_same_v<T, bool>) return "b";
    if constexpr (std::is_enum_v<T> || std::is_same_v<T, int>) return "n";
    if constexpr (std::is_same_v<T, std::optional<int>>) return "n?";
    if constexpr (std::is_same_v<T, std::vector<int>>) return "N";
    if constexpr (std::is_same_v<T, std::vector<std::string>>) return "S";
    if constexpr (std::is_same_v<T, ScriptClosure>) return "f";
    if constexpr (std::is_same_v<T, ScriptRecord>) return "t";
    return "x";
}

}  // namespace Detail

// Makes a command from a method. The types of its arguments follow from the method; arguments that the script omits are
// empty. If the method returns a task, the script has to await the command; otherwise it acts when it is called.
template <class Object, class Result, class... Arguments>
ScriptCommand MakeCommand(std::string_view name, Object* object, Result (Object::*method)(Arguments...)) {
    return {name,
            [object, method](const ScriptArguments& given) -> ScriptSequence {
                static const ScriptValue nothing;
                const auto act = [object, method, given] {
                    std::size_t next = 0;
                    [[maybe_unused]] const auto take = [&]() -> const ScriptValue& {
                        return next < given.size() ? given[next++] : nothing;
                    };
                    std::tuple<Object*, std::decay_t<Arguments>...> all{
                        object, Detail::ArgumentAs<std::decay_t<Arguments>>(take())...};
                    return std::apply(method, std::move(all));
                };
                if constexpr (std::is_void_v<Result>) {
                    act();
                    return {};
                } else {
                    return act;
                }
            },
            !std::is_void_v<Result>, (std::string() + ... + Detail::LetterOf<std::decay_t<Arguments>>().data())};
}

}  // namespace Quenvel
