#pragma once

#include <concepts>
#include <limits>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/events/signal.h"
#include "engine/text/date_time.h"
#include "engine/text/json.h"
#include "engine/text/ordered_map.h"
#include "platform/cloud_tree.h"

// The player's data consists of sections with values. Declaring a value with its key is all that is needed to load it
// and to write it to its own database node. `Followed` values also update when the database changes.
//     class PremiumData : public Section {
//         Stored<bool> isSubscriber{this, "IsSubscriber"};
//         Stored<int> heartPerDay{this, "HeartPerDay", Write::Changed};
//         Stored<std::vector<MonthlyCheckinDay>, AsJsonText> days{this, "MonthlyCheckinDays"};
// Files that create sections, rather than using those of `UserData`, include stored_details.h. `Set` and similar
// functions are virtual so that only those files compile the code for each type.
namespace Quenvel {

// When `Set` accepts a value.
enum class Write {
    Always,
    Changed,   // if it differs from the stored value
    Once,      // if the current value is empty, 0 or false
    NonEmpty,  // like `Changed`, but never an empty value
};

// How lists, maps and records are written to the database: as a node with children, or as JSON text. Both forms can
// always be read.
struct AsNode;
struct AsJsonText;

// Returns the sum. Integers are limited to the range of their type instead of overflowing.
template <class T>
T Sum(T a, std::type_identity_t<T> b) {
    T sum = a;
    if constexpr (std::floating_point<T>)
        sum += b;
    else if (__builtin_add_overflow(a, b, &sum))
        sum = b > 0 ? std::numeric_limits<T>::max() : std::numeric_limits<T>::min();
    return sum;
}

class Section;

// The base class of everything that has a key in a section.
class StoredItem {
  public:
    StoredItem(const StoredItem&) = delete;
    StoredItem& operator=(const StoredItem&) = delete;

    virtual void Save() = 0;  // writes the current value

  protected:
    StoredItem(Section* parent, const char* itemKey);
    ~StoredItem() = default;

    CloudNode Node() const;
    std::string Name() const;  // for log messages

    Section* const section;
    const char* const key;

  private:
    friend class Section;
    virtual void Load(const json::value& stored) = 0;
    // Loads a value that another device has changed while the game is running.
    virtual void LoadChanges(const json::value& /*before*/, const json::value& now) { Load(now); }
    virtual void Follow() {}  // called when the section is bound to a node
};

// A database node with values and nested sections. A section is first loaded and then bound to its node; without a
// node, it exists only in memory. Missing and unreadable values have their default in memory, and the database keeps
// them as they are until they are next written.
class Section : public StoredItem, public Owner {
  public:
    explicit Section(Section* parent = nullptr, const char* itemKey = "") : StoredItem(parent, itemKey) {}

    void Load(const json::value& stored) override;
    // Loads only values that differ, to keep values that were changed in memory but not saved yet.
    void LoadChanges(const json::value& before, const json::value& now) override;
    virtual void Bind(const CloudNode& newNode);
    void Save() override;

  protected:
    CloudNode node;

  private:
    friend class StoredItem;
    void Follow() override { Bind(Node()); }
    std::vector<StoredItem*> items;
};

// One value. It converts to the value itself; use `*value` where the exact type is needed.
template <class T, class Form = AsNode>
class Stored : public StoredItem {
  public:
    // The options are the default value and the `Write` rule, in any order.
    template <class... Options>
    explicit Stored(Section* parent, const char* itemKey, Options... options);

    const T& operator*() const { return value; }
    const T* operator->() const { return &value; }
    operator const T&() const { return value; }

    // Changes and writes the value if the `Write` rule allows it. Returns whether it did.
    virtual bool Set(T next);
    void Add(T amount) requires std::is_arithmetic_v<T> {
        Assign(Sum(value, amount));
        Save();
    }
    // Appends an element to a list and writes it, unless the element is empty text or already in the list.
    template <class Element>
    bool AddIfMissing(const Element& element) requires Detail::JsonList<T> {
        if constexpr (Detail::JsonText<Element>)
            if (std::string_view(element).empty()) return false;
        if (std::ranges::find(value, element) != value.end()) return false;
        value.push_back(element);
        Save();
        return true;
    }

    // For changing lists and records in place. Call `Save` afterwards.
    T& Edit() { return value; }
    void Save() override { WriteToDatabase(value); }

    // `Assign` changes only the value in memory, `WriteToDatabase` only the one in the database.
    void Assign(T next) {
        value = std::move(next);
        Changed.Raise(value);
    }
    virtual void WriteToDatabase(const T& other);

    // Raised before the value is written.
    Signal<const T&> Changed;

  protected:
    void Load(const json::value& stored) override;

    T value{};
    json::value written;  // as last written to the database or reported by it

  private:
    void Apply(Write newRule) { rule = newRule; }
    void Apply(T initial) { value = std::move(initial); }
    bool Accepts(const T& next) const;

    Write rule = Write::Always;
};

// A value that also changes when the server or another device changes it in the database.
template <class T>
class Followed : public Stored<T> {
  public:
    using Stored<T>::Stored;

    // Raised when the database reports the value: once after the section is bound, and after every change, including
    // our own. Reports never arrive within the call that makes the change. Each one also raises `Changed`.
    Signal<const T&> Reported;

    // The value that was last written to the database or reported by it. After `WriteToDatabase`, the value in memory
    // is the old one until the report arrives.
    virtual T Written() const;

  protected:
    void Follow() override;

  private:
    void Report(const json::value* reported);
    Connection following;
};

// A map with a database node for each entry, so that a change writes only that entry. Entries with an empty key are
// rejected.
template <class Key, class Value, class Form = AsNode>
class StoredMap : public StoredItem {
  public:
    using Map = OrderedMap<Key, Value>;
    StoredMap(Section* parent, const char* itemKey);

    const Map& operator*() const { return entries; }
    const Map* operator->() const { return &entries; }
    const Value* Find(const Key& entry) const {
        const auto known = entries.find(entry);
        return known == entries.end() ? nullptr : &known->second;
    }

    virtual void Put(const Key& entry, Value value);
    Value Add(const Key& entry, Value amount) requires std::is_arithmetic_v<Value> {
        const Value* const known = Find(entry);
        const Value sum = Sum(known ? *known : Value(), amount);
        Put(entry, sum);
        return sum;
    }
    virtual bool Erase(const Key& entry);
    void EraseIf(const std::function<bool(const Value&)>& condition) {
        const Map all = entries;
        for (const auto& [entry, value] : all)
            if (condition(value)) Erase(entry);
    }
    void Replace(Map all) {
        entries = std::move(all);
        Save();
    }
    void Clear() { Replace({}); }
    void Save() override;

  protected:
    void Load(const json::value& stored) override;

    Map entries;
};

// A map whose entries also change when the server or another device changes them in the database.
template <class Key, class Value, class Form = AsNode>
class FollowedMap : public StoredMap<Key, Value, Form> {
  public:
    using StoredMap<Key, Value, Form>::StoredMap;
    Signal<const Key&, const Value&> Reported;

  protected:
    void Follow() override;

  private:
    Connection following;
};

}  // namespace Quenvel
