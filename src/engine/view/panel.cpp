#include "engine/view/panel.h"

#include "engine/text/strings.h"
#include "engine/text/type_name.h"

namespace Quenvel {

template class Element<Node>;
template class Element<Text>;
template class Element<Pic>;
template class Element<Button>;

Detail::Binding::Binding(Panel* panelOf, const char* nameInLayout)
    : panel(panelOf), name(nameInLayout), next(panelOf->bindings) {
    panelOf->bindings = this;
}

void Detail::Binding::EnsureBound() const {
    if (!panel->isBound) panel->Bind();
}

void Detail::LogWrongType(const Node& found) {
    const LayoutPart* const part = found.Part().get();
    spdlog::error("Layout {}: {} is a {}, its window expects something else", part ? part->line : "", found.name,
                  part ? part->kind : "node");
}

void Detail::Binding::LogMissing() const {
    const Panel& of = *panel;
    const LayoutPart* const part = of.Root().Part().get();
    if (part && part->line.empty()) return;  // replaces an invalid layout, which has been logged
    spdlog::error("Layout {}: no element {} for {}", part ? part->line : "", name, TypeName(typeid(of)));
}

Node* Detail::Binding::Find(Node& root, bool isRequired) const {
    Node* const found = root.FindNode(name);
    if (!found && isRequired) LogMissing();
    return found;
}

Template* Detail::Binding::FindTemplate(Node& root, bool isRequired) const {
    Template* const found = root.FindNode<Template>(name);
    if (!found && isRequired) LogMissing();
    return found;
}

void Panel::Bind() {
    if (isBound) return;
    isBound = true;
    for (Detail::Binding* binding = bindings; binding; binding = binding->next) binding->Bind(Root());
}

const boost::json::value* Panel::FindSetting(const char* key) const {
    if (settings && settings->is_object())
        if (const boost::json::value* const value = settings->get_object().if_contains(key)) return value;
    const LayoutPart* const part = Root().Part().get();
    return part ? part->attributes.if_contains(key) : nullptr;
}

std::string LayoutNameOf(const std::type_info& type) {
    return ToSnakeCase(ShortTypeName(type)).substr(1);  // without the first underscore
}

}  // namespace Quenvel
