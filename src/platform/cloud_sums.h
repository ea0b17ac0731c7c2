#pragma once

#include <boost/json/value.hpp>
#include <optional>
#include <set>
#include <string>

namespace Quenvel {

// Whole numbers stay whole.
boost::json::value ToNumber(double number);
double NumberIn(const boost::json::value& value);  // 0: it is none

// What a value comes to that two phones have changed since both had the same: what was added on each of them counts. Of
// records only the numbers do that are in the named members; all else tells which record it is. A text may hold JSON.
// None: these aren't the same records any more.
using CountedMembers = std::set<std::string, std::less<>>;
std::optional<boost::json::value> AddUp(const boost::json::value& before, const boost::json::value& here,
                                        const boost::json::value& there, const CountedMembers& counted);

// All that either of two lists or records holds, at any depth. Of numbers the larger one, else the value from here.
boost::json::value Unite(const boost::json::value& here, const boost::json::value& there);

}  // namespace Quenvel
