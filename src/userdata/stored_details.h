#pragma once

#include "engine/text/keep_unknown_types.h"
#include "userdata/stored.h"

// Loads, compares and writes stored values. Only for files that create sections.
namespace Quenvel {

struct AsNode {
    template <class T>
    static json::value Write(const T& value) {
        if constexpr (std::same_as<T, DateTime>)
            return json::value(value.ToText());
        else
            return WriteValue(value);
    }
};
struct AsJsonText {
    template <class T>
    static json::value Write(const T& value) {
        return json::value(ToJson(value));
    }
};

template <class T>
std::optional<T> ReadStored(const json::value& stored, const std::string& source) {
    const KeepUnknownTypes keep;
    return TryFromJson<T>(stored, source);
}

// --- Values ----------------------------------------------------------------------------------------------------------

template <class T, class Form>
template <class... Options>
Stored<T, Form>::Stored(Section* parent, const char* itemKey, Options... options) : StoredItem(parent, itemKey) {
    (Apply(std::move(options)), ...);
    written = Form::Write(value);
}

template <class T, class Form>
bool Stored<T, Form>::Set(T next) {
    if (!Accepts(next)) return false;
    Assign(std::move(next));
    Save();  // writes the current value, which a listener of `Changed` may have changed again
    return true;
}

template <class T, class Form>
bool Stored<T, Form>::Accepts(const T& next) const {
    if constexpr (requires { next.empty(); })
        if (next.empty() && (rule == Write::Once || rule == Write::NonEmpty)) return false;
    if (rule == Write::Always) return true;
    if (rule == Write::Once) return Form::Write(value) == Form::Write(T());
    return Form::Write(next) != written;
}

template <class T, class Form>
void Stored<T, Form>::WriteToDatabase(const T& other) {
    const CloudNode node = Node();
    if (!node.IsValid()) return;
    written = Form::Write(other);
    node.Write(written);
}

template <class T, class Form>
void Stored<T, Form>::Load(const json::value& stored) {
    std::optional<T> loaded = ReadStored<T>(stored, Name());
    if (!loaded) return;
    value = std::move(*loaded);
    written = Form::Write(value);
}

template <class T>
T Followed<T>::Written() const {
    return FromJson<T>(this->written);
}

template <class T>
void Followed<T>::Follow() {
    following.Disconnect();
    following = this->Node().OnValue(this->section, [this](const json::value* reported) { Report(reported); });
}

template <class T>
void Followed<T>::Report(const json::value* reported) {
    std::optional<T> next = reported ? ReadStored<T>(*reported, this->Name()) : T();
    if (!next) return;
    this->written = AsNode::Write(*next);
    this->Assign(std::move(*next));
    Reported.Raise(this->value);
}

// --- Maps ------------------------------------------------------------------------------------------------------------

template <class Key>
std::string NameOf(const Key& entry) {
    return FromJson<std::string>(WriteValue(entry));
}
// Converts a list to an object with the keys "1", "2" and so on, without the nulls in the list. Returns other values
// unchanged.
json::value ListToObject(const json::value& list);
// Whether entries can be written one by one. A map that is stored as JSON text or as a list must be rewritten as a
// whole.
bool HasEntryNodes(const CloudNode& map);

template <class Key, class Value, class Form>
StoredMap<Key, Value, Form>::StoredMap(Section* parent, const char* itemKey) : StoredItem(parent, itemKey) {}

template <class Key, class Value, class Form>
void StoredMap<Key, Value, Form>::Put(const Key& entry, Value value) {
    const std::string name = NameOf(entry);
    if (name.empty()) return spdlog::error("{}: an entry without a name is not kept", Name());
    entries.insert_or_assign(entry, value);
    if (HasEntryNodes(Node()))
        Node().Child(name).Write(Form::Write(value));
    else
        Save();
}

template <class Key, class Value, class Form>
bool StoredMap<Key, Value, Form>::Erase(const Key& entry) {
    if (!entries.erase(entry)) return false;
    if (HasEntryNodes(Node()))
        Node().Child(NameOf(entry)).Remove();
    else
        Save();
    return true;
}

template <class Key, class Value, class Form>
void StoredMap<Key, Value, Form>::Save() {
    json::object all;
    for (const auto& [entry, value] : entries) all.insert_or_assign(NameOf(entry), Form::Write(value));
    Node().Write(std::move(all));
}

template <class Key, class Value, class Form>
void StoredMap<Key, Value, Form>::Load(const json::value& stored) {
    if (std::optional<Map> loaded = ReadStored<Map>(ListToObject(stored), Name())) entries = std::move(*loaded);
}

template <class Key, class Value, class Form>
void FollowedMap<Key, Value, Form>::Follow() {
    following.Disconnect();
    following = this->Node().OnChildren(this->section, [this](std::string_view name, const json::value& reported) {
        const std::string source = this->Name() + "/" + std::string(name);
        const std::optional<Key> entry = ReadStored<Key>(json::value(name), source);
        const std::optional<Value> value = ReadStored<Value>(reported, source);
        if (!entry || !value) return;
        this->entries.insert_or_assign(*entry, *value);
        Reported.Raise(*entry, *value);
    });
}

}  // namespace Quenvel
