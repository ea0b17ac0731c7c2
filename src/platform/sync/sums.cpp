#include "platform/sync/sums.h"

#include <algorithm>
#include <boost/json.hpp>
#include <cmath>

namespace Quenvel {

namespace json = boost::json;

json::value ParseOrNull(std::string_view text) {
    json::error_code error;
    json::value content = json::parse(text, error);
    return error ? json::value() : content;
}

double NumberIn(const json::value& value) {
    json::error_code error;
    const auto number = value.to_number<double>(error);
    return error ? 0 : number;
}

json::value ToNumber(double number) {
    constexpr double maxExact = 9e15;
    if (std::trunc(number) == number && std::abs(number) < maxExact) return static_cast<std::int64_t>(number);
    return number;
}

namespace {

const json::value& MemberOf(const json::value& record, std::string_view member) {
    static const json::value none;
    const json::value* const found = record.is_object() ? record.get_object().if_contains(member) : nullptr;
    return found ? *found : none;
}
const json::value& EntryOf(const json::value& list, std::size_t index) {
    static const json::value none;
    return list.is_array() && index < list.get_array().size() ? list.get_array()[index] : none;
}

const json::value& IdOf(const json::value& record) { return MemberOf(record, "id"); }
bool HaveIds(const json::array& records) {
    return std::ranges::none_of(records, [](const json::value& record) { return IdOf(record).is_null(); });
}

bool MergeInto(const json::value& base, json::value& local, const json::value& remote, const CountedMembers& counted,
               bool isCounted);

bool MergeById(const json::array& base, json::array& local, const json::array& remote, const CountedMembers& counted) {
    for (const json::value& other : remote) {
        const auto same = std::ranges::find(local, IdOf(other), IdOf);
        const auto known = std::ranges::find(base, IdOf(other), IdOf);
        if (same == local.end())
            local.push_back(other);
        else if (!MergeInto(known == base.end() ? json::value() : *known, *same, other, counted, false))
            return false;
    }
    return true;
}

// Merges `remote` into `local`. Returns false if they aren't about the same records.
bool MergeInto(const json::value& base, json::value& local, const json::value& remote, const CountedMembers& counted,
               bool isCounted) {
    if (isCounted && (local.is_number() || remote.is_number())) {
        local = ToNumber(std::max(NumberIn(remote) + NumberIn(local) - NumberIn(base), 0.));
        return true;
    }
    if (local.is_bool() && remote.is_bool()) {
        if (local != remote) local = base != json::value(true);
        return true;
    }
    if (local.is_array() && remote.is_array()) {
        json::array& list = local.get_array();
        if (HaveIds(list) && HaveIds(remote.get_array()))
            return MergeById(base.is_array() ? base.get_array() : json::array(), list, remote.get_array(), counted);
        for (std::size_t i = 0; i < list.size(); ++i)
            if (!MergeInto(EntryOf(base, i), list[i], EntryOf(remote, i), counted, isCounted)) return false;
        return list.size() == remote.get_array().size();
    }
    if (local.is_object() && remote.is_object()) {
        for (const auto& [name, value] : remote.get_object()) local.get_object().emplace(name, nullptr);
        for (auto& [name, value] : local.get_object()) {
            const bool isMemberCounted = isCounted || counted.contains(std::string_view(name));
            if (!MergeInto(MemberOf(base, name), value, MemberOf(remote, name), counted, isMemberCounted)) return false;
        }
        return true;
    }
    return local == remote && (base.is_null() || base == local);
}

json::value JsonInside(const json::value& text) {
    return text.is_string() ? ParseOrNull(text.get_string()) : json::value();
}

}  // namespace

std::optional<json::value> MergeSums(const json::value& base, const json::value& local, const json::value& remote,
                                     const CountedMembers& counted) {
    const bool isText = local.is_string() && remote.is_string();
    json::value sum = isText ? JsonInside(local) : local;
    if (!MergeInto(isText ? JsonInside(base) : base, sum, isText ? JsonInside(remote) : remote, counted,
                   local.is_number()))
        return std::nullopt;
    return isText ? json::value(json::serialize(sum)) : sum;
}

json::value Unite(const json::value& local, const json::value& remote) {
    if (local.is_string() && remote.is_string()) {
        const json::value own = JsonInside(local), others = JsonInside(remote);
        if (own.is_structured() && others.is_structured()) return json::value(json::serialize(Unite(own, others)));
        return remote.get_string() > local.get_string() ? remote : local;  // the later date
    }
    if (local.is_number() && remote.is_number()) return NumberIn(remote) > NumberIn(local) ? remote : local;
    json::value all = remote;
    if (local.is_array() && remote.is_array()) {
        for (const json::value& entry : local.get_array())
            if (std::ranges::find(all.get_array(), entry) == all.get_array().end()) all.get_array().push_back(entry);
    } else if (local.is_object() && remote.is_object()) {
        for (const auto& [name, value] : local.get_object()) {
            const json::value* const other = remote.get_object().if_contains(name);
            all.get_object()[name] = other ? Unite(value, *other) : value;
        }
    } else {
        return local;
    }
    return all;
}

}  // namespace Quenvel
