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

// The attributes of a kind of node: those of the kind that it derives from, and its own.
//     static const AttributeTable attributes = Extend<Slider>(
//         Node::Attributes(), {{"filled", [](Slider& s, const auto& v) { s.SetValue(Attribute::Number(v)); }}});
template <class T>
AttributeTable Extend(AttributeTable inherited,
                      std::initializer_list<std::pair<std::string_view, void (*)(T&, const boost::json::value&)>> own) {
    for (const auto& [name, take] : own)
        inherited[name] = [take](Node& node, const boost::json::value& value) { take(static_cast<T&>(node), value); };
    return inherited;
}

// Gives every node whose layout has this key a behaviour: `countdown = { … }`.
using Behaviour = std::function<void(Node& node, const boost::json::value& value)>;
void RegisterAttribute(const std::string& key, Behaviour behaviour);
template <class T>
void RegisterAttribute(const std::string& key) {
    RegisterAttribute(key, [](Node& node, const boost::json::value& value) { node.Add<T>(value); });
}
// One without settings: `flashes = true`.
template <class T>
void RegisterSwitch(const std::string& key) {
    RegisterAttribute(key, [](Node& node, const boost::json::value& isOn) {
        if (isOn.as_bool()) node.Add<T>();
    });
}
const Behaviour* FindBehaviour(std::string_view key);
// All that are registered.
std::vector<std::string> BehaviourNames();
// A word that another attribute of the same node reads.
void RegisterWord(const std::string& key);

// Reads the values of attributes; what does not fit throws, and the log says in which line of which layout.
namespace Attribute {
float Number(const boost::json::value& value);
std::string Text(const boost::json::value& value);  // numbers become text
Paint Colour(const boost::json::value& value);
std::vector<float> Numbers(const boost::json::value& value, std::size_t atLeast);  // "14 34 .42", { 10, 10 } or 10

// A member of a table, or its default.
float Number(const boost::json::value& table, std::string_view key, float otherwise);
std::string Text(const boost::json::value& table, std::string_view key, std::string otherwise = {});
bool Flag(const boost::json::value& table, std::string_view key, bool otherwise = false);

template <class T>
T OneOf(const boost::json::value& value, std::initializer_list<std::pair<std::string_view, T>> names) {
    const std::string text = Text(value);
    for (const auto& [name, meaning] : names)
        if (name == text) return meaning;
    throw std::invalid_argument("no such value: " + text);
}
}  // namespace Attribute

}  // namespace Quenvel
