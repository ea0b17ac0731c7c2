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
// Members may be numbers, texts, dates, described enumerations and records, lists, sets, maps, optionals and pointers.
// Keys match in any letter case. Absent members keep their defaults, unknown ones are passed over, null makes a value
// empty. Numbers may stand as text and texts as number; lists, maps and records may stand as text that holds JSON.
//
// A key that is not spelled like its member (an underscore at the member's end doesn't count):
//     static std::string JsonKey(std::string_view member) { return Capitalised(member); }    // in the struct
// An enumeration that is written as a number:
//     template <>
//     inline constexpr bool isWrittenAsNumber<DayState> = true;
// A type with a form of its own has, beside it, two functions that are found before the general ones:
//     void ReadValue(const json::value& from, Color& to);    // throws JsonError
//     json::value WriteValue(const Color& from);

// Says what is wrong and where, such as "books[3].price: …".
class JsonError : public std::runtime_error {
  public:
    explicit JsonError(const std::string& problem);
};

json::value ParseJson(std::string_view text);  // allows comments and a comma at the end; no text at all is null
std::string ToJson(const json::value& value);  // compact

template <class T>
void ReadValue(const json::value& from, T& to);
template <class T>
json::value WriteValue(const T& from);

template <class T>
std::string ToJson(const T& value) {
    return ToJson(WriteValue(value));
}

// All of it must be right, or it throws.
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

// Takes what is right. A member that is not keeps its default, a map or a list of records loses the entry, and the log
// says so; `source` tells it where the text is from. None when nothing can be read.
template <class T>
std::optional<T> TryFromJson(const auto& textOrValue, std::string_view source);

template <class Enum>
inline constexpr bool isWrittenAsNumber = false;

}  // namespace Quenvel

#include "engine/text/json_details.h"
