#pragma once

#include <boost/json/value.hpp>
#include <span>
#include <string>

namespace Quenvel {

// Functions for the nodes of a JSON tree. A path contains the keys from the root to a node.
namespace JsonTree {

// Returns the node's children by key. The keys of list items are their indexes: "0", "1", "2"… Null items don't count.
boost::json::object ChildrenOf(const boost::json::value& node);

// Returns nullptr if there is no such node.
const boost::json::value* Find(const boost::json::value& root, std::span<const std::string> path);

// Sets the node's content and creates missing parents. Null removes the node, and also parents without other children.
// `atEnd` places the node after its siblings, even if it already exists.
void Write(boost::json::value& root, std::span<const std::string> path, const boost::json::value& content, bool atEnd);

}  // namespace JsonTree

}  // namespace Quenvel
