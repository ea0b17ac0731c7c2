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

const json::value& In(const json::value& record, std::string_view member) {
    static const json::value none;
    const json::value* const found = record.is_object() ? record.get_object().if_contains(member) : nullptr;
    return found ? *found : none;
}
const json::value& In(const json::value& list, std::size_t place) {
    static const json::value none;
    return list.is_array() && place < list.get_array().size() ? list.get_array()[place] : none;
}

// Into `here`. False: these aren't the same records any more.
bool Add(const json::value& before, json::value& here, const json::value& there, const CountedMembers& counted,
         bool isCounted) {
    if (isCounted && (here.is_number() || there.is_number())) {
        here = ToNumber(std::max(NumberIn(there) + NumberIn(here) - NumberIn(before), 0.));
        return true;
    }
    if (here.is_bool() && there.is_bool()) {
        if (here != there) here = before != json::value(true);
        return true;
    }
    if (here.is_array() && there.is_array()) {
        json::array& list = here.get_array();
        for (std::size_t i = 0; i < list.size(); ++i)
            if (!Add(In(before, i), list[i], In(there, i), counted, isCounted)) return false;
        return list.size() == there.get_array().size();
    }
    if (here.is_object() && there.is_object()) {
        for (const auto& [name, value] : there.get_object()) here.get_object().emplace(name, nullptr);
        for (auto& [name, value] : here.get_object()) {
            const bool counts = isCounted || counted.contains(std::string_view(name));
            if (!Add(In(before, name), value, In(there, name), counted, counts)) return false;
        }
        return true;
    }
    return here == there && (before.is_null() || before == here);
}

json::value Inside(const json::value& text) { return text.is_string() ? ReadText(text.get_string()) : json::value(); }

}  // namespace

std::optional<json::value> AddUp(const json::value& before, const json::value& here, const json::value& there,
                                 const CountedMembers& counted) {
    const bool isText = here.is_string() && there.is_string();
    json::value sum = isText ? Inside(here) : here;
    if (!Add(isText ? Inside(before) : before, sum, isText ? Inside(there) : there, counted, here.is_number()))
        return std::nullopt;
    return isText ? json::value(json::serialize(sum)) : sum;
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
