#pragma once

#include <boost/json/value.hpp>
#include <optional>
#include <set>
#include <string>

namespace Quenvel {

boost::json::value ReadText(std::string_view text);  // null: it is no JSON
double NumberIn(const boost::json::value& value);    // 0: it is none
boost::json::value ToNumber(double number);          // whole ones stay whole

// Merges a value that two phones have changed since both had `before`: what was added on either is added up. In records
// only the members named in `counted` are; the others tell which record it is. A text may hold JSON. None: these are
// different records now.
using CountedMembers = std::set<std::string, std::less<>>;
std::optional<boost::json::value> AddUp(const boost::json::value& before, const boost::json::value& here,
                                        const boost::json::value& there, const CountedMembers& counted);

// All that either of two lists or records holds, at any depth. Of numbers the larger one, else the value from here.
boost::json::value Unite(const boost::json::value& here, const boost::json::value& there);

}  // namespace Quenvel
