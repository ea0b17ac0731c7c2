#pragma once

#include <boost/json.hpp>
#include <functional>
#include <initializer_list>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/view/node.h"

namespace Quenvel {

// Returns the attributes of a kind of node: the inherited ones and its own.
//     static const AttributeTable attributes = Extend<Slider>(
//         Node::Attributes(), {{"filled", [](Slider& s, const auto& v) { s.SetValue(Attribute::Number(v)); }}});
template <class T>
AttributeTable Extend(AttributeTable inherited,
                      std::initializer_list<std::pair<std::string_view, void (*)(T&, const boost::json::value&)>> own) {
    for (const auto& [name, take] : own)
        inherited[name] = [take](Node& node, const boost::json::value& value) { take(static_cast<T&>(node), value); };
    return inherited;
}

// Adds a behaviour to every node whose layout has this key, such as `countdown = { … }`.
using Behaviour = std::function<void(Node& node, const boost::json::value& value)>;
void RegisterAttribute(const std::string& key, Behaviour behaviour);
template <class T>
void RegisterAttribute(const std::string& key) {
    RegisterAttribute(key, [](Node& node, const boost::json::value& value) { node.Add<T>(value); });
}
// The same for a behaviour without settings, such as `flashes = true`.
template <class T>
void RegisterFlagAttribute(const std::string& key) {
    RegisterAttribute(key, [](Node& node, const boost::json::value& isOn) {
        if (isOn.as_bool()) node.Add<T>();
    });
}
const Behaviour* FindBehaviour(std::string_view key);
// Returns all registered keys.
std::vector<std::string> BehaviourNames();
// Registers a key that is only read by another attribute of the same node.
void RegisterDataAttribute(const std::string& key);

// Functions that read the values of attributes. They throw if a value is invalid, which is then logged with the file
// and line of the layout.
namespace Attribute {
float Number(const boost::json::value& value);
std::string Text(const boost::json::value& value);  // numbers become text
Paint ColorOf(const boost::json::value& value);
std::vector<float> Numbers(const boost::json::value& value, std::size_t atLeast);  // "14 34 .42", { 10, 10 } or 10

// Return a member of a table, or the fallback.
float Number(const boost::json::value& table, std::string_view key, float fallback);
std::string Text(const boost::json::value& table, std::string_view key, std::string fallback = {});
bool Flag(const boost::json::value& table, std::string_view key);  // false if it is missing

template <class T>
T OneOf(const boost::json::value& value, std::initializer_list<std::pair<std::string_view, T>> names) {
    const std::string text = Text(value);
    for (const auto& [name, meaning] : names)
        if (name == text) return meaning;
    throw std::invalid_argument("no such value: " + text);
}
}  // namespace Attribute

}  // namespace Quenvel
