#include "userdata/stored.h"

#include "engine/text/strings.h"
#include "userdata/stored_details.h"

namespace Quenvel {

json::value Numbered(const json::value& list) {
    if (!list.is_array()) return list;
    json::object entries;
    for (const json::value& entry : list.get_array())
        if (!entry.is_null()) entries[std::to_string(entries.size() + 1)] = entry;
    return entries;
}

StoredItem::StoredItem(Section* itsSection, const char* itsKey) : section(itsSection), key(itsKey) {
    if (section) section->items.push_back(this);
}

CloudNode StoredItem::Node() const { return section ? section->node.Child(key) : CloudNode(); }

std::string StoredItem::Name() const {
    const std::string outer = section ? section->Name() : std::string();
    return outer.empty() ? key : outer + "/" + key;
}

void Section::Load(const json::value& stored) {
    const json::object* const members = stored.if_object();
    if (!members) return spdlog::error("{}: expected values, found {}", Name(), ToJson(stored));
    for (StoredItem* const item : items) {
        const json::value* member = members->if_contains(item->key);
        for (auto other = members->begin(); !member && other != members->end(); ++other)
            if (EqualsIgnoringCase(other->key(), item->key)) member = &other->value();
        if (member && !member->is_null()) item->Load(*member);
    }
}

void Section::Bind(const CloudNode& itsNode) {
    node = itsNode;
    for (StoredItem* const item : items) item->Follow();
}

void Section::Save() {
    for (StoredItem* const item : items) item->Save();
}

}  // namespace Quenvel
