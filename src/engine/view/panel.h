#pragma once

#include <boost/json.hpp>
#include <concepts>
#include <memory>
#include <string>
#include <vector>

#include "engine/view/layouts.h"
#include "engine/view/node.h"
#include "engine/view/node_kinds.h"

namespace Quenvel {

class Panel;

// Returns the node itself if T is a type of node, or its component of type T, which is added if it is missing. Returns
// nullptr if the node has another type.
template <class T>
T* As(Node& node);

namespace Detail {

// Base of the members of a panel that are bound to a part of its layout.
class Binding {
  protected:
    Binding(Panel* panelOf, const char* nameInLayout);
    ~Binding() = default;
    friend class Quenvel::Panel;
    virtual void Bind(Node& root) = 0;
    void EnsureBound() const;
    // Returns nullptr if the layout doesn't have the element. Logs an error if it is required.
    Node* Find(Node& root, bool isRequired) const;
    Template* FindTemplate(Node& root, bool isRequired) const;

    Panel* panel;
    const char* name;

  private:
    void LogMissing() const;
    Binding* next;
};

void LogWrongType(const Node& found);

template <class T>
concept IsNode = std::derived_from<T, Node>;

// Replaces an element that the layout doesn't have. It is never visible.
template <class T>
struct Substitute {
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

// A component that controls a layout. Its members are bound to elements and settings of the layout by their names:
//     class MessageWindow : public Panel {
//         Element<Text> title{this, "title"};
//         Setting<float> closeDelay{this, "closeDelay", 0.5f};
class Panel : public Component {
  public:
    // Whether every layout of the class must have an element. A missing required element is logged.
    enum Presence { Required, Optional };

    Node& Root() const { return static_cast<Node&>(Object()); }
    // Called automatically before the first use of an element.
    void Bind();
    // Sets values from an attribute of the layout, which take precedence over the settings of the node itself.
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

// An element of the layout, or a component of that element. If the layout doesn't have it, calls go to an invisible
// substitute.
//     Element<Button> closeButton{this, "closeButton", Optional};
template <class T>
class Element : Detail::Binding {
  public:
    Element(Panel* panelOf, const char* nameInLayout, Panel::Presence inLayouts = Panel::Required)
        : Binding(panelOf, nameInLayout), presence(inLayouts) {}

    T& operator*() {
        EnsureBound();
        T* const found = bound.Get();
        return found ? *found : substitute.Get();
    }
    T* operator->() { return &**this; }
    // Only needed for code that makes no sense without the element.
    bool Exists() const {
        EnsureBound();
        return static_cast<bool>(bound);
    }

  private:
    void Bind(Node& root) override {
        Node* const node = Find(root, presence == Panel::Required);
        if (!node) return;
        bound = As<T>(*node);
        if (!bound) Detail::LogWrongType(*node);
    }
    const Panel::Presence presence;
    Ref<T> bound;
    Detail::Substitute<T> substitute;
};

// A value that the layout can set in its outermost node.
template <class T>
class Setting : Detail::Binding {
  public:
    Setting(Panel* panelOf, const char* nameInLayout, T fallback = {})
        : Binding(panelOf, nameInLayout), value(std::move(fallback)) {}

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

// Copies of a node that the layout marks with `template = true`. They are inserted at its position.
//     Copies<BookRow> rows{this, "row"};
//     rows.Show(books, [](BookRow& row, const Book& book) { row.SetBook(book); });
template <class T>
class Copies : Detail::Binding {
  public:
    Copies(Panel* panelOf, const char* nameInLayout, Panel::Presence inLayouts = Panel::Required)
        : Binding(panelOf, nameInLayout), presence(inLayouts) {}

    T& Add() {
        EnsureBound();
        Template* const original = templateNode.Get();
        std::unique_ptr<Node> made = original ? Layouts::Build(original->Part()) : nullptr;
        T* copy = made ? As<T>(*made) : nullptr;
        if (!copy) {
            if (made) Detail::LogWrongType(*made);
            Detail::Substitute<T> substitute;
            copy = &substitute.Get();
            made = std::move(substitute.node);
        }
        copies.emplace_back(copy);
        if (original)
            original->ParentNode()->Adopt(std::move(made), original->IndexInParent());
        else
            detached.Adopt(std::move(made));
        return *copy;
    }
    // Shows one copy for each item. Existing copies are reused.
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
    void Bind(Node& root) override { templateNode = FindTemplate(root, presence == Panel::Required); }

    const Panel::Presence presence;
    Ref<Template> templateNode;
    std::vector<Ref<T>> copies;
    Node detached;
};

// Builds a layout and adds the component that controls it. By default, the layout is named after the class:
// `MessageWindow` uses message_window.lua.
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
T* As(Node& node) {
    if constexpr (Detail::IsNode<T>) {
        return dynamic_cast<T*>(&node);
    } else {
        if (T* const found = node.Find<T>()) return found;
        T& added = node.Add<T>();
        if constexpr (std::derived_from<T, Panel>) added.Bind();
        return &added;
    }
}

// Instantiated once, in panel.cpp, because most panels use them.
extern template class Element<Node>;
extern template class Element<Text>;
extern template class Element<Pic>;
extern template class Element<Button>;

}  // namespace Quenvel
