#include "engine/view/attributes.h"

#include <cstdlib>

#include "engine/text/strings.h"
#include "engine/view/input.h"
#include "engine/view/layouts.h"

namespace Quenvel {

namespace {

std::map<std::string, Behaviour, std::less<>>& Behaviours() {
    static std::map<std::string, Behaviour, std::less<>> behaviours;
    return behaviours;
}

using Value = boost::json::value;
using Attribute::ColorOf;
using Attribute::Number;

Length ToLength(const Value& value) {
    if (value.is_string() && Attribute::Text(value).ends_with('%')) {
        Length share = Length::Fill;
        share.units = std::strtof(Attribute::Text(value).c_str(), nullptr) / 100;
        return share;
    }
    if (value.is_string()) return Attribute::OneOf<Length>(value, {{"fill", Length::Fill}, {"fit", Length::Fit}});
    return Number(value);
}

Vec ToAnchor(const Value& value) {
    Vec anchor{0.5f, 0.5f};
    for (const std::string& word : Split(Attribute::Text(value), ' ')) {
        if (word == "left" || word == "right")
            anchor.x = word == "left" ? 0 : 1;
        else if (word == "top" || word == "bottom")
            anchor.y = word == "top" ? 0 : 1;
        else if (word != "center")
            throw std::invalid_argument("no such anchor: " + word);
    }
    return anchor;
}

Vec ToPair(const Value& value) {
    const std::vector<float> numbers = Attribute::Numbers(value, 1);
    return {numbers[0], numbers.size() > 1 ? numbers[1] : numbers[0]};
}

}  // namespace

const AttributeTable& Node::Attributes() const {
    static const AttributeTable attributes{
        {"w", [](Node& n, const Value& v) { n.ChangeRules().w = ToLength(v); }},
        {"h", [](Node& n, const Value& v) { n.ChangeRules().h = ToLength(v); }},
        {"min_w", [](Node& n, const Value& v) { n.ChangeRules().min.x = Number(v); }},
        {"min_h", [](Node& n, const Value& v) { n.ChangeRules().min.y = Number(v); }},
        {"max_w", [](Node& n, const Value& v) { n.ChangeRules().max.x = Number(v); }},
        {"max_h", [](Node& n, const Value& v) { n.ChangeRules().max.y = Number(v); }},
        {"ratio", [](Node& n, const Value& v) { n.ChangeRules().ratio = Number(v); }},
        {"grow", [](Node& n, const Value& v) { n.ChangeRules().grow = Number(v); }},
        {"anchor", [](Node& n, const Value& v) { n.ChangeRules().anchor = ToAnchor(v); }},
        {"dx", [](Node& n, const Value& v) { n.ChangeRules().shift.x = Number(v); }},
        {"dy", [](Node& n, const Value& v) { n.ChangeRules().shift.y = Number(v); }},
        {"abs", [](Node& n, const Value& v) { n.ChangeRules().absolute = v.as_bool(); }},
        {"flow",
         [](Node& n, const Value& v) {
             n.ChangeRules().flow = Attribute::OneOf<Flow>(v, {{"stack", Flow::Stack},
                                                               {"row", Flow::Row},
                                                               {"column", Flow::Column},
                                                               {"grid", Flow::Grid},
                                                               {"wrap", Flow::Wrap}});
             if (n.Rules().flow == Flow::Row) n.ChangeRules().align = 0.5f;
         }},
        {"columns", [](Node& n, const Value& v) { n.ChangeRules().columns = static_cast<int>(Number(v)); }},
        {"gap", [](Node& n, const Value& v) { n.ChangeRules().gap = ToPair(v); }},
        {"pl", [](Node& n, const Value& v) { n.ChangeRules().left = Number(v); }},
        {"pr", [](Node& n, const Value& v) { n.ChangeRules().right = Number(v); }},
        {"pt", [](Node& n, const Value& v) { n.ChangeRules().top = Number(v); }},
        {"pb", [](Node& n, const Value& v) { n.ChangeRules().bottom = Number(v); }},
        {"px", [](Node& n, const Value& v) { n.ChangeRules().left = n.ChangeRules().right = Number(v); }},
        {"py", [](Node& n, const Value& v) { n.ChangeRules().top = n.ChangeRules().bottom = Number(v); }},
        {"p",
         [](Node& n, const Value& v) {
             LayoutRules& r = n.ChangeRules();
             r.left = r.top = r.right = r.bottom = Number(v);
         }},
        {"justify",
         [](Node& n, const Value& v) {
             n.ChangeRules().justify = Attribute::OneOf<Justify>(v, {{"start", Justify::Start},
                                                                     {"center", Justify::Center},
                                                                     {"end", Justify::End},
                                                                     {"between", Justify::Between}});
         }},
        {"align",
         [](Node& n, const Value& v) {
             n.ChangeRules().align = v.is_number()
                                         ? Number(v)
                                         : Attribute::OneOf<float>(v, {{"start", 0.f}, {"center", 0.5f}, {"end", 1.f}});
         }},

        {"fill", [](Node& n, const Value& v) { n.ChangeLook().fill = ColorOf(v); }},
        {"fill2", [](Node& n, const Value& v) { n.ChangeLook().fillBelow = ColorOf(v); }},
        {"edge",
         [](Node& n, const Value& v) {
             n.ChangeRules();
             n.ChangeLook().edge = ColorOf(v);
             if (n.GetLook().edgeHeight == 0) n.ChangeLook().edgeHeight = 8;
         }},
        {"edge_h",
         [](Node& n, const Value& v) {
             n.ChangeRules();
             n.ChangeLook().edgeHeight = Number(v);
         }},
        {"radius", [](Node& n, const Value& v) { n.ChangeLook().radius = Number(v); }},
        {"border",
         [](Node& n, const Value& v) {
             n.ChangeLook().border = ColorOf(v);
             if (n.GetLook().borderWidth == 0) n.ChangeLook().borderWidth = 3;
         }},
        {"border_w", [](Node& n, const Value& v) { n.ChangeLook().borderWidth = Number(v); }},
        {"shadow",
         [](Node& n, const Value& v) {
             const std::vector<float> numbers = Attribute::Numbers(v, 3);
             n.ChangeLook().shadowDown = numbers[0];
             n.ChangeLook().shadowSize = numbers[1];
             n.ChangeLook().shadowOpacity = numbers[2];
         }},
        {"pressed", [](Node& n, const Value& v) { n.ChangeLook().pressed = ColorOf(v); }},
        {"color", [](Node& n, const Value& v) { n.ChangeLook().color = ColorOf(v); }},
        {"blur", [](Node& n, const Value& v) { n.ChangeLook().blur = Number(v); }},
        {"clip", [](Node& n, const Value& v) { n.ChangeLook().clip = v.as_bool(); }},

        {"opacity", [](Node& n, const Value& v) { n.ChangePose().opacity = Number(v); }},
        {"scale", [](Node& n, const Value& v) { n.ChangePose().scale = ToPair(v); }},
        {"turn", [](Node& n, const Value& v) { n.ChangePose().turn = Number(v); }},
        {"sink", [](Node& n, const Value& v) { n.sink = Number(v); }},
        {"visible", [](Node& n, const Value& v) { n.SetVisible(v.as_bool()); }},
        {"active", [](Node& n, const Value& v) { n.SetActive(v.as_bool()); }},
        {"order", [](Node& n, const Value& v) { n.SetOrder(static_cast<int>(Number(v))); }},
        {"interactive", [](Node& n, const Value& v) { n.SetInteractive(v.as_bool()); }},
        {"hotkey",
         [](Node& n, const Value& v) {
             n.hotkey =
                 Attribute::OneOf<Key>(v, {{"escape", Key::Escape}, {"enter", Key::Enter}, {"space", Key::Space}});
         }},
        {"blocks", [](Node& n, const Value& v) { n.SetBlocksInput(v.as_bool()); }},
    };
    return attributes;
}

void RegisterAttribute(const std::string& key, Behaviour behaviour) { Behaviours()[key] = std::move(behaviour); }

std::vector<std::string> BehaviourNames() {
    std::vector<std::string> names;
    for (const auto& [name, behaviour] : Behaviours()) names.push_back(name);
    return names;
}

void RegisterDataAttribute(const std::string& key) {
    RegisterAttribute(key, [](Node&, const Value&) {});
}

const Behaviour* FindBehaviour(std::string_view key) {
    const auto found = Behaviours().find(key);
    return found == Behaviours().end() ? nullptr : &found->second;
}

void Node::ShowState(std::string_view state) {
    if (layoutPart)
        if (const boost::json::value* const changes = layoutPart->attributes.if_contains(state);
            changes && changes->is_object())
            for (const auto& [key, value] : changes->get_object()) Apply(key, value);
    for (Node* const node : nodes) node->ShowState(state);
}

bool Node::Apply(std::string_view key, const boost::json::value& value) {
    const AttributeTable& known = Attributes();
    const auto attribute = known.find(key);
    if (attribute == known.end()) return false;
    attribute->second(*this, value);
    return true;
}

namespace Attribute {

float Number(const Value& value) {
    if (value.is_number()) return value.to_number<float>();
    throw std::invalid_argument("a number is missing");
}

std::string Text(const Value& value) {
    if (value.is_string()) return std::string(value.get_string());
    if (value.is_number() || value.is_bool()) return boost::json::serialize(value);
    throw std::invalid_argument("a text is missing");
}

Paint ColorOf(const Value& value) { return Paint(Text(value)); }

std::vector<float> Numbers(const Value& value, std::size_t atLeast) {
    std::vector<float> numbers;
    if (value.is_array()) {
        for (const Value& item : value.get_array()) numbers.push_back(Number(item));
    } else if (value.is_string()) {
        const std::string text(value.get_string());
        const char* at = text.c_str();
        for (char* end = nullptr;; at = end) {
            const float number = std::strtof(at, &end);
            if (end == at) break;
            numbers.push_back(number);
        }
    } else {
        numbers.push_back(Number(value));
    }
    if (numbers.size() < atLeast) throw std::invalid_argument("some numbers are missing");
    return numbers;
}

namespace {
const Value* Member(const Value& table, std::string_view key) {
    return table.is_object() ? table.get_object().if_contains(key) : nullptr;
}
}  // namespace

float Number(const Value& table, std::string_view key, float fallback) {
    const Value* const member = Member(table, key);
    return member ? Number(*member) : fallback;
}

std::string Text(const Value& table, std::string_view key, std::string fallback) {
    const Value* const member = Member(table, key);
    return member ? Text(*member) : fallback;
}

bool Flag(const Value& table, std::string_view key) {
    const Value* const member = Member(table, key);
    return member && member->as_bool();
}

}  // namespace Attribute

}  // namespace Quenvel
