#include "platform/json_tree.h"

#include <charconv>

namespace Quenvel {

using boost::json::object;
using boost::json::value;

object JsonTree::ChildrenOf(const value& node) {
    if (const object* const children = node.if_object()) return *children;
    object children;
    if (const boost::json::array* const list = node.if_array())
        for (std::size_t i = 0; i < list->size(); ++i)
            if (const value& item = (*list)[i]; !item.is_null()) children[std::to_string(i)] = item;
    return children;
}

const value* JsonTree::Find(const value& root, std::span<const std::string> path) {
    const value* node = &root;
    for (const std::string& key : path) {
        if (const boost::json::array* const list = node->if_array()) {
            std::size_t index = 0;
            const char* const end = key.data() + key.size();
            node = std::from_chars(key.data(), end, index).ptr == end ? list->if_contains(index) : nullptr;
        } else {
            node = node->is_object() ? node->get_object().if_contains(key) : nullptr;
        }
        if (!node) return nullptr;
    }
    return node;
}

void JsonTree::Write(value& root, std::span<const std::string> path, const value& content, bool atEnd) {
    if (path.empty()) {
        root = content;
        return;
    }
    if (!root.is_object()) {
        if (content.is_null() && !root.is_array()) return;
        root = ChildrenOf(root);
    }
    object& children = root.get_object();
    const std::string& key = path.front();
    if (const auto old = children.find(key); atEnd && path.size() == 1 && old != children.end())
        children.stable_erase(old);
    value& child = children[key];
    Write(child, path.subspan(1), content, atEnd);
    const bool isEmptyParent = content.is_null() && child.is_object() && child.get_object().empty();
    if (child.is_null() || isEmptyParent) children.stable_erase(children.find(key));
}

}  // namespace Quenvel
