#pragma once

#include <boost/json/value.hpp>
#include <optional>
#include <set>
#include <string>

namespace Quenvel {

boost::json::value ParseOrNull(std::string_view text);  // null if it isn't valid JSON
double NumberIn(const boost::json::value& value);       // 0 if it isn't a number
boost::json::value ToNumber(double number);             // an integer if it is whole

// Merges two copies of a number by adding up what either has added to `base`, their last common value. In records and
// lists of them, this applies to the members named in `counted`. Booleans keep the change of either copy, and all other
// members identify the record. Records with an "id" may be in only one of two lists. Texts may contain JSON. Returns
// nullopt if the copies aren't about the same records.
using CountedMembers = std::set<std::string, std::less<>>;
std::optional<boost::json::value> MergeSums(const boost::json::value& base, const boost::json::value& local,
                                            const boost::json::value& remote, const CountedMembers& counted);

// Returns the union of two lists or records, at any depth. Of two numbers or texts the larger one wins, which is the
// later one of two dates. Otherwise, `local` wins.
boost::json::value Unite(const boost::json::value& local, const boost::json::value& remote);

}  // namespace Quenvel
