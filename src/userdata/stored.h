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

// The player's data: sections of values. A value is declared once, with its key, and is from then on loaded, written to
// a node of its own and, when followed, kept in step with the database.
//     class PremiumData : public Section {
//         Stored<bool> isSubscriber{this, "IsSubscriber"};
//         Stored<int> heartPerDay{this, "HeartPerDay", Write::Changed};
//         Stored<std::vector<MonthlyCheckinDay>, AsJsonText> days{this, "MonthlyCheckinDays"};
// Files that define sections (rather than using the player's) include stored_details.h. All that depends on a value's
// type is compiled there alone, which is why `Set` and its like are virtual.
namespace Quenvel {

// When `Set` takes a value over.
enum class Write {
    Always,
    Changed,  // when it differs from the stored one
    Once,     // while the default stands
    Given,    // like Changed, but never an empty one
};

// How a value stands in the database: a list, map or record as a node with children, or as a text that holds its JSON.
// Both are read everywhere.
struct AsNode;
struct AsJsonText;

// The sum, or the last number on the way to it.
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

// Whatever has a key in a section.
class StoredItem {
  public:
    StoredItem(const StoredItem&) = delete;
    StoredItem& operator=(const StoredItem&) = delete;

    virtual void Save() = 0;  // writes it as it stands

  protected:
    StoredItem(Section* itsSection, const char* itsKey);
    ~StoredItem() = default;

    CloudNode Node() const;
    std::string Name() const;  // for messages

    Section* const section;
    const char* const key;

  private:
    friend class Section;
    virtual void Load(const json::value& stored) = 0;
    // The value was changed on another phone while the game ran.
    virtual void LoadChanges(const json::value& /*before*/, const json::value& now) { Load(now); }
    virtual void Follow() {}  // once there is a node
};

// A node of the player's data, with values and further sections. First it is loaded: what is missing or unreadable
// keeps its default in memory, and its place in the database as it is until it is written. Then it is bound to its
// node. Without one it lives in memory only.
class Section : public StoredItem, public Owner {
  public:
    explicit Section(Section* parent = nullptr, const char* itsKey = "") : StoredItem(parent, itsKey) {}

    void Load(const json::value& stored) override;
    // Only what differs, so that what is under way in memory goes on.
    void LoadChanges(const json::value& before, const json::value& now) override;
    virtual void Bind(const CloudNode& itsNode);
    void Save() override;

  protected:
    CloudNode node;

  private:
    friend class StoredItem;
    void Follow() override { Bind(Node()); }
    std::vector<StoredItem*> items;
};

// One value. It reads like the value itself; `*value` where the type must be plain.
template <class T, class Form = AsNode>
class Stored : public StoredItem {
  public:
    // Options are the default and the rule of `Set`, in any order.
    template <class... Options>
    explicit Stored(Section* itsSection, const char* itsKey, Options... options);

    const T& operator*() const { return value; }
    const T* operator->() const { return &value; }
    operator const T&() const { return value; }

    // Takes the value over and writes it, if its rule allows. Says whether it did.
    virtual bool Set(T next);
    void Add(T amount) requires std::is_arithmetic_v<T> {
        Assign(Sum(value, amount));
        Save();
    }
    // Appends to a list what it does not hold yet; empty texts name nothing.
    template <class Element>
    bool Include(const Element& element) requires Detail::JsonList<T> {
        if constexpr (Detail::JsonText<Element>)
            if (std::string_view(element).empty()) return false;
        if (std::ranges::find(value, element) != value.end()) return false;
        value.push_back(element);
        Save();
        return true;
    }

    // For lists and records that are changed in place: `Save` then writes them.
    T& Edit() { return value; }
    void Save() override { WriteOnly(value); }

    // Memory and database may differ for a while.
    void Assign(T next) {
        value = std::move(next);
        Changed.Raise(value);
    }
    virtual void WriteOnly(const T& other);

    // Raised before the value is written.
    Signal<const T&> Changed;

  protected:
    void Load(const json::value& stored) override;

    T value{};
    json::value written;  // last written or reported

  private:
    void Apply(Write itsRule) { rule = itsRule; }
    void Apply(T initial) { value = std::move(initial); }
    bool Takes(const T& next) const;

    Write rule = Write::Always;
};

// A value that others may change in the database while the game runs.
template <class T>
class Followed : public Stored<T> {
  public:
    using Stored<T>::Stored;

    // Raised with each report of the database, our own writes included: once after the start and after every change,
    // always in a later turn. `Changed` is raised too.
    Signal<const T&> Reported;

    // What was last written or reported; a value set in this turn is not reported yet.
    virtual T Written() const;

  protected:
    void Follow() override;

  private:
    void Report(const json::value* reported);
    Connection following;
};

// Entries with a node each: a change writes its own entry alone. An empty key names nothing and is not taken.
template <class Key, class Value, class Form = AsNode>
class StoredMap : public StoredItem {
  public:
    using Map = OrderedMap<Key, Value>;
    StoredMap(Section* itsSection, const char* itsKey);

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
    void EraseIf(const std::function<bool(const Value&)>& isMeant) {
        const Map all = entries;
        for (const auto& [entry, value] : all)
            if (isMeant(value)) Erase(entry);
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

// Entries that others change in the database.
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
