#pragma once

#include <boost/json.hpp>
#include <concepts>
#include <memory>
#include <string>
#include <vector>

#include "engine/view/kinds.h"
#include "engine/view/layouts.h"
#include "engine/view/node.h"

namespace Quenvel {

class Panel;

namespace Detail {

// A member that stands for something in the panel's layout.
class Binding {
  protected:
    Binding(Panel* panelOf, const char* nameInLayout);
    ~Binding() = default;
    friend class Quenvel::Panel;
    virtual void Bind(Node& root) = 0;
    void EnsureBound() const;
    // None: the layout lacks it, and the log says so of a required one.
    Node* Find(Node& root, bool isRequired) const;
    Template* FindTemplate(Node& root, bool isRequired) const;

    Panel* panel;
    const char* name;

  private:
    void LogMissing() const;
    Binding* next;
};

void LogOtherKind(const Node& found);

template <class T>
concept IsNode = std::derived_from<T, Node>;

// A node as the kind that a panel expects, or a component on it. None if it is of another kind.
template <class T>
T* As(Node& node);

// What works in place of something that the layout lacks.
template <class T>
struct StandIn {
    std::unique_ptr<Node> node;
    T& Get() {
        if constexpr (IsNode<T>) {
            if (!node) node = std::make_unique<T>();
            return static_cast<T&>(*node);
        } else {
            if (!node) node = std::make_unique<Node>();
            return *As<T>(*node);
        }
    }
};

}  // namespace Detail

// A component that runs a layout. Elements and settings of the layout bind by name, as members:
//     class MessageWindow : public Panel {
//         Element<Text> title{this, "title"};
//         Setting<float> closeDelay{this, "closeDelay", 0.5f};
class Panel : public Component {
  public:
    // Whether every layout of the class has an element. A required one that is missing is said in the log.
    enum Presence { Required, Optional };

    Node& Root() const { return static_cast<Node&>(Object()); }
    // Happens by itself before any element is used.
    void Bind();
    // Settings that an attribute of the layout brings, before those of the node itself.
    void Configure(const boost::json::value& values) { settings = &values; }

  private:
    friend class Detail::Binding;
    template <class T>
    friend class Setting;
    const boost::json::value* FindSetting(const char* key) const;

    Detail::Binding* bindings = nullptr;
    const boost::json::value* settings = nullptr;
    bool isBound = false;
};

// An element of the layout, or a component on it. If the layout lacks it, a silent stand-in takes all calls.
//     Element<Button> closeButton{this, "closeButton", Optional};
template <class T>
class Element : Detail::Binding {
  public:
    Element(Panel* panelOf, const char* nameInLayout, Panel::Presence inLayouts = Panel::Required)
        : Binding(panelOf, nameInLayout), presence(inLayouts) {}

    T& operator*() {
        EnsureBound();
        T* const found = bound.Get();
        return found ? *found : standIn.Get();
    }
    T* operator->() { return &**this; }
    // Only for what would be senseless without it.
    bool Exists() const {
        EnsureBound();
        return static_cast<bool>(bound);
    }

  private:
    void Bind(Node& root) override {
        Node* const node = Find(root, presence == Panel::Required);
        if (!node) return;
        bound = Detail::As<T>(*node);
        if (!bound) Detail::LogOtherKind(*node);
    }
    const Panel::Presence presence;
    Ref<T> bound;
    Detail::StandIn<T> standIn;
};

// A value that the layout may give, at its outermost node.
template <class T>
class Setting : Detail::Binding {
  public:
    Setting(Panel* panelOf, const char* nameInLayout, T otherwise = {})
        : Binding(panelOf, nameInLayout), value(std::move(otherwise)) {}

    const T& operator*() const {
        EnsureBound();
        return value;
    }
    const T* operator->() const { return &**this; }
    operator const T&() const { return **this; }

  private:
    void Bind(Node&) override {
        if (const boost::json::value* const given = panel->FindSetting(name)) try {
                value = boost::json::value_to<T>(*given);
            } catch (const std::exception& error) {
                spdlog::error("Layout {}: {}: {}", panel->Root().Part()->line, name, error.what());
            }
    }
    T value;
};

// Copies of a node that the layout marks with `template = true`. They stand where it stands.
//     Copies<BookRow> rows{this, "row"};
//     rows.Show(books, [](BookRow& row, const Book& book) { row.SetBook(book); });
template <class T>
class Copies : Detail::Binding {
  public:
    Copies(Panel* panelOf, const char* nameInLayout, Panel::Presence inLayouts = Panel::Required)
        : Binding(panelOf, nameInLayout), presence(inLayouts) {}

    T& Add() {
        EnsureBound();
        Template* const original = place.Get();
        std::unique_ptr<Node> made = original ? Layouts::Build(original->Part()) : nullptr;
        T* copy = made ? Detail::As<T>(*made) : nullptr;
        if (!copy) {
            if (made) Detail::LogOtherKind(*made);
            Detail::StandIn<T> standIn;
            copy = &standIn.Get();
            made = std::move(standIn.node);
        }
        copies.emplace_back(copy);
        if (original)
            original->ParentNode()->Adopt(std::move(made), original->PlaceInParent());
        else
            outside.Adopt(std::move(made));
        return *copy;
    }
    // One copy for each item; those that there are take the new items.
    template <class List, class Fill>
    void Show(const List& list, const Fill& fill) {
        std::size_t count = 0;
        for (const auto& item : list) {
            T& copy = count < Count() ? (*this)[count] : Add();
            ++count;
            fill(copy, item);
        }
        KeepFirst(count);
    }
    void KeepFirst(std::size_t count) {
        while (Count() > count) {
            NodeOf(*copies.back()).Destroy();
            copies.pop_back();
        }
    }
    void Clear() {
        Show(std::vector<int>(), [](T&, int) {});
    }

    std::size_t Count() {
        std::erase_if(copies, [](const Ref<T>& copy) { return !copy || NodeOf(*copy).IsDestroyed(); });
        return copies.size();
    }
    T& operator[](std::size_t index) { return *copies[index]; }

  private:
    static SceneObject& NodeOf(T& copy) {
        if constexpr (Detail::IsNode<T>)
            return copy;
        else
            return copy.Object();
    }
    void Bind(Node& root) override {
        place = FindTemplate(root, presence == Panel::Required);
    }

    const Panel::Presence presence;
    Ref<Template> place;
    std::vector<Ref<T>> copies;
    Node outside;
};

// Builds a layout and runs the component on it. Without a name the layout is called like the class: `MessageWindow`
// runs message_window.lua.
std::string LayoutNameOf(const std::type_info& type);
template <class T, class... Arguments>
T& Open(SceneObject& parent, const std::string& layout, Arguments&&... arguments) {
    std::unique_ptr<Node> node = Layouts::Get().Build(layout);
    T& panel = node->Add<T>(std::forward<Arguments>(arguments)...);
    if constexpr (std::derived_from<T, Panel>) panel.Bind();
    parent.Adopt(std::move(node));
    return panel;
}
template <class T>
T& Open(SceneObject& parent) {
    return Open<T>(parent, LayoutNameOf(typeid(T)));
}

template <class T>
T* Detail::As(Node& node) {
    if constexpr (IsNode<T>) {
        return dynamic_cast<T*>(&node);
    } else {
        if (T* const found = node.Find<T>()) return found;
        T& added = node.Add<T>();
        if constexpr (std::derived_from<T, Panel>) added.Bind();
        return &added;
    }
}

// Compiled once, as most panels have them.
extern template class Element<Node>;
extern template class Element<Text>;
extern template class Element<Pic>;
extern template class Element<Button>;

}  // namespace Quenvel
