#pragma once

#include <boost/json/value.hpp>
#include <span>
#include <string>

namespace Quenvel {

// A tree of JSON whose nodes are found by the keys that lead to them.
namespace JsonTree {

// A list is a node like any other: its children are called 0, 1, 2…
boost::json::object ChildrenOf(const boost::json::value& node);

// None: there is no such node.
const boost::json::value* Find(const boost::json::value& root, std::span<const std::string> path);

// Null removes the node, and with the last child goes its parent. `atEnd`: it comes after its siblings.
void Write(boost::json::value& root, std::span<const std::string> path, const boost::json::value& content, bool atEnd);

}  // namespace JsonTree

}  // namespace Quenvel
