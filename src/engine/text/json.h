#pragma once

#include <boost/describe.hpp>
#include <boost/json/value.hpp>
#include <concepts>
#include <cstdint>
#include <limits>
#include <optional>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/text/date_time.h"

namespace Quenvel {

namespace json = boost::json;

// Records are plain structs, described once, that read from and write to JSON:
//     struct Price {
//         std::string currency = "USD";
//         std::optional<double> amount;
//     };
//     BOOST_DESCRIBE_STRUCT(Price, (), (currency, amount))
//     const Price price = FromJson<Price>(text);
// Members may be numbers, strings, dates, described enumerations and records, lists, sets, maps, optionals and
// pointers. Keys are case-insensitive. Missing members keep their defaults, and unknown keys are ignored. Null leaves
// numbers and enumerations as they are and clears any other value. Numbers may be given as strings and strings as
// numbers; lists, maps and records may be given as strings that contain JSON.
//
// To use keys that differ from the names of the members (a trailing underscore is removed by default):
//     static std::string JsonKey(std::string_view member) { return Capitalised(member); }    // in the struct
// To write an enumeration as a number:
//     template <>
//     inline constexpr bool isWrittenAsNumber<DayState> = true;
// To read and write a type in its own format, declare two functions next to it, which take precedence:
//     void ReadValue(const json::value& from, Color& to);    // throws JsonError
//     json::value WriteValue(const Color& from);

// The message starts with the path of the invalid value, such as "books[3].price: …".
class JsonError : public std::runtime_error {
  public:
    explicit JsonError(const std::string& problem);
};

json::value ParseJson(std::string_view text);  // allows comments and trailing commas; an empty text is null
std::string ToJson(const json::value& value);  // compact

template <class T>
void ReadValue(const json::value& from, T& to);
template <class T>
json::value WriteValue(const T& from);

template <class T>
std::string ToJson(const T& value) {
    return ToJson(WriteValue(value));
}

// Throws if any value is invalid.
template <class T, std::same_as<json::value> Json>
T FromJson(const Json& from) {
    T value{};
    ReadValue(from, value);
    return value;
}
template <class T>
T FromJson(std::string_view text) {
    return FromJson<T>(ParseJson(text));
}

// Skips and logs invalid values: an invalid member keeps its default, and an invalid entry of a map or a list of
// records is left out. `source` names the origin of the text in the log. Returns nullopt if nothing can be read.
template <class T>
std::optional<T> TryFromJson(const auto& textOrValue, std::string_view source);

template <class Enum>
inline constexpr bool isWrittenAsNumber = false;

}  // namespace Quenvel

#include "engine/text/json_details.h"
