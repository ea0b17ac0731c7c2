#include "userdata/stored.h"

#include "engine/text/strings.h"
#include "userdata/stored_details.h"

namespace Quenvel {

json::value ListToObject(const json::value& list) {
    if (!list.is_array()) return list;
    json::object entries;
    for (const json::value& entry : list.get_array())
        if (!entry.is_null()) entries[std::to_string(entries.size() + 1)] = entry;
    return entries;
}

bool HasEntryNodes(const CloudNode& map) {
    const std::optional<json::value> stored = map.Read();
    return !stored || stored->is_object();
}

StoredItem::StoredItem(Section* parent, const char* itemKey) : section(parent), key(itemKey) {
    if (!section) return;
    for (const StoredItem* const other : section->items)
        if (std::string_view(other->key) == key) throw std::logic_error("Two stored values have the key " + Name());
    section->items.push_back(this);
}

CloudNode StoredItem::Node() const { return section ? section->node.Child(key) : CloudNode(); }

std::string StoredItem::Name() const {
    const std::string outer = section ? section->Name() : std::string();
    return outer.empty() ? key : outer + "/" + key;
}

void Section::Load(const json::value& stored) {
    const json::object* const members = stored.if_object();
    if (!members) return spdlog::error("{}: the stored section isn't an object and is ignored", Name());
    for (StoredItem* const item : items) {
        // Load values under other spellings of the key first. The value under the exact key is newer.
        for (const auto& [name, member] : *members)
            if (name != item->key && EqualsIgnoringCase(name, item->key) && !member.is_null()) item->Load(member);
        if (const json::value* const member = members->if_contains(item->key); member && !member->is_null())
            item->Load(*member);
    }
}

void Section::LoadChanges(const json::value& before, const json::value& now) {
    const json::object* const members = now.if_object();
    const json::object* const earlier = before.if_object();
    for (StoredItem* const item : items) {
        const json::value* const member = members ? members->if_contains(item->key) : nullptr;
        const json::value* const old = earlier ? earlier->if_contains(item->key) : nullptr;
        if (member && (!old || *old != *member)) item->LoadChanges(old ? *old : json::value(), *member);
        if (!member && old && old->is_object()) item->LoadChanges(*old, json::object());  // the last entry was removed
    }
}

void Section::Bind(const CloudNode& newNode) {
    node = newNode;
    for (StoredItem* const item : items) item->Follow();
}

void Section::Save() {
    for (StoredItem* const item : items) item->Save();
}

}  // namespace Quenvel
