#pragma once

#include <algorithm>
#include <cstddef>
#include <utility>
#include <vector>

namespace Quenvel {

// A map that keeps the insertion order of its keys. Lookups are linear, so use it for up to a few hundred entries.
template <class Key, class Value>
class OrderedMap {
  public:
    using key_type = Key;
    using mapped_type = Value;
    using value_type = std::pair<Key, Value>;

    OrderedMap() = default;
    OrderedMap(std::initializer_list<value_type> from) {
        for (const value_type& entry : from) insert_or_assign(entry.first, entry.second);
    }

    auto begin() { return entries.begin(); }
    auto end() { return entries.end(); }
    auto begin() const { return entries.begin(); }
    auto end() const { return entries.end(); }
    std::size_t size() const { return entries.size(); }
    bool empty() const { return entries.empty(); }
    void clear() { entries.clear(); }

    // Keys may be of any type that can be compared with `Key`.
    auto find(const auto& key) {
        return std::ranges::find_if(entries, [&](const value_type& entry) { return entry.first == key; });
    }
    auto find(const auto& key) const {
        return std::ranges::find_if(entries, [&](const value_type& entry) { return entry.first == key; });
    }
    bool contains(const auto& key) const { return find(key) != end(); }
    Value& operator[](const auto& key) {
        const auto found = find(key);
        return found != end() ? found->second : entries.emplace_back(Key(key), Value()).second;
    }
    void insert_or_assign(Key key, Value value) {
        if (const auto found = find(key); found != end())
            found->second = std::move(value);
        else
            entries.emplace_back(std::move(key), std::move(value));
    }
    std::size_t erase(const auto& key) {
        return std::erase_if(entries, [&](const value_type& entry) { return entry.first == key; });
    }

    bool operator==(const OrderedMap&) const = default;

  private:
    std::vector<value_type> entries;
};

}  // namespace Quenvel
