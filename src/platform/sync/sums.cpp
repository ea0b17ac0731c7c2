#include "platform/sync/sums.h"

#include <algorithm>
#include <boost/json.hpp>
#include <cmath>

namespace Quenvel {

namespace json = boost::json;

json::value ReadText(std::string_view text) {
    json::error_code isNone;
    json::value content = json::parse(text, isNone);
    return isNone ? json::value() : content;
}

double NumberIn(const json::value& value) {
    json::error_code isNone;
    const auto number = value.to_number<double>(isNone);
    return isNone ? 0 : number;
}

json::value ToNumber(double number) {
    constexpr double maxExact = 9e15;
    if (std::trunc(number) == number && std::abs(number) < maxExact) return static_cast<std::int64_t>(number);
    return number;
}

namespace {

using Merged = std::optional<json::value>;

const json::value& In(const json::value& record, std::string_view member) {
    static const json::value none;
    const json::value* const found = record.is_object() ? record.get_object().if_contains(member) : nullptr;
    return found ? *found : none;
}
const json::value& In(const json::value& list, std::size_t place) {
    static const json::value none;
    return list.is_array() && place < list.get_array().size() ? list.get_array()[place] : none;
}

Merged Records(const json::value& before, const json::value& here, const json::value& there,
               const CountedMembers& counted, bool isCounted);

Merged Member(const json::value& before, const json::value& here, const json::value& there,
              const CountedMembers& counted, bool isCounted) {
    if (isCounted && (here.is_number() || there.is_number()))
        return ToNumber(std::max(NumberIn(there) + NumberIn(here) - NumberIn(before), 0.));
    if ((here.is_object() && there.is_object()) || (here.is_array() && there.is_array()))
        return Records(before, here, there, counted, isCounted);
    if (here.is_bool() && there.is_bool()) return here == there ? here : json::value(before != json::value(true));
    return here == there && (before.is_null() || before == here) ? Merged(here) : std::nullopt;
}

Merged Records(const json::value& before, const json::value& here, const json::value& there,
               const CountedMembers& counted, bool isCounted) {
    json::value all = here;
    if (here.is_array()) {
        if (here.get_array().size() != there.get_array().size()) return std::nullopt;
        for (std::size_t i = 0; i < here.get_array().size(); ++i) {
            Merged one = Member(In(before, i), In(here, i), In(there, i), counted, isCounted);
            if (!one) return std::nullopt;
            all.get_array()[i] = std::move(*one);
        }
        return all;
    }
    for (const auto& [name, value] : there.get_object()) all.get_object().emplace(name, value);
    for (auto& [name, value] : all.get_object()) {
        const bool counts = isCounted || counted.contains(std::string_view(name));
        Merged one = Member(In(before, name), In(here, name), In(there, name), counted, counts);
        if (!one) return std::nullopt;
        value = std::move(*one);
    }
    return all;
}

json::value Inside(const json::value& text) { return text.is_string() ? ReadText(text.get_string()) : json::value(); }

}  // namespace

Merged AddUp(const json::value& before, const json::value& here, const json::value& there,
             const CountedMembers& counted) {
    if (!here.is_string() || !there.is_string()) return Member(before, here, there, counted, here.is_number());
    const Merged inside = Member(Inside(before), Inside(here), Inside(there), counted, false);
    return inside ? Merged(json::serialize(*inside)) : std::nullopt;
}

json::value Unite(const json::value& here, const json::value& there) {
    if (here.is_string() && there.is_string()) {
        const json::value own = Inside(here), others = Inside(there);
        return own.is_structured() && others.is_structured() ? json::value(json::serialize(Unite(own, others))) : here;
    }
    if (here.is_number() && there.is_number()) return NumberIn(there) > NumberIn(here) ? there : here;
    json::value all = there;
    if (here.is_array() && there.is_array()) {
        for (const json::value& entry : here.get_array())
            if (std::ranges::find(all.get_array(), entry) == all.get_array().end()) all.get_array().push_back(entry);
    } else if (here.is_object() && there.is_object()) {
        for (const auto& [name, value] : here.get_object()) {
            const json::value* const other = there.get_object().if_contains(name);
            all.get_object()[name] = other ? Unite(value, *other) : value;
        }
    } else {
        return here;
    }
    return all;
}

}  // namespace Quenvel
