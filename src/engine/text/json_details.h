#pragma once

// Reads and writes records. Only json.h includes this file. Code that doesn't depend on the type of the record is in
// json.cpp, so that each new record adds little to the compile time.

namespace Quenvel {

namespace Detail {

template <class T>
concept DescribedRecord = boost::describe::has_describe_members<T>::value && !std::is_union_v<T>;
template <class T>
concept JsonText = std::convertible_to<const T&, std::string_view>;
template <class T>
concept JsonMap = requires {
    typename T::mapped_type;
};
template <class T>
concept JsonList = requires(T list, typename T::value_type value) {
    list.insert(list.end(), std::move(value));
};
template <class T>
concept JsonNullable = requires(T pointer) {
    *pointer;
    pointer.reset();
};

// One part of the path to the value that is being read, for error messages.
class JsonPathPart {
  public:
    explicit JsonPathPart(std::string_view member);
    explicit JsonPathPart(std::size_t element);
    ~JsonPathPart();
    JsonPathPart(const JsonPathPart&) = delete;
    JsonPathPart& operator=(const JsonPathPart&) = delete;

    static std::string FullPath();

  private:
    const JsonPathPart* const outer;
    std::string_view name;
    std::size_t index = 0;
};

// While an object of this class exists, invalid values are skipped and logged where possible.
class JsonTolerance {
  public:
    explicit JsonTolerance(std::string_view source);
    ~JsonTolerance();
    JsonTolerance(const JsonTolerance&) = delete;
    JsonTolerance& operator=(const JsonTolerance&) = delete;

    // Must be called from a catch block. Logs the exception if the value may be skipped, otherwise rethrows it.
    static void SkipOrRethrow();

  private:
    const std::string_view source;
    const JsonTolerance* const outer;
    const JsonPathPart* const pathPart;
};

bool IsNullOrEmpty(const json::value& from);  // null or an empty string
bool ReadBool(const json::value& from);
std::int64_t ReadInteger(const json::value& from, std::int64_t min, std::int64_t max);  // clamps the number
double ReadReal(const json::value& from);
std::string ReadText(const json::value& from);
// If `from` is a string that contains JSON, `parsed` stores its value and the result refers to it.
const json::array& ReadArray(const json::value& from, json::value& parsed);
const json::object& ReadObject(const json::value& from, json::value& parsed);
json::value WriteReal(float number);
std::string KeyText(const json::value& key);

struct Enumerator {
    const char* name;
    std::int64_t value;
};
std::int64_t ReadEnumerator(const json::value& from, std::span<const Enumerator> all);
json::value WriteEnumerator(std::int64_t value, std::span<const Enumerator> all);

template <class Enum>
std::span<const Enumerator> EnumeratorsOf() {
    static_assert(boost::describe::has_describe_enumerators<Enum>::value, "describe it with BOOST_DESCRIBE_ENUM");
    return []<template <class...> class List, class... D>(List<D...>) -> std::span<const Enumerator> {
        static constexpr Enumerator all[] = {{D::name, static_cast<std::int64_t>(D::value)}...};
        return all;
    }(boost::describe::describe_enumerators<Enum>());
}

struct Member {
    const char* name;
    void (*read)(const json::value& from, void* record);
    json::value (*write)(const void* record);
};

class RecordShape {
  public:
    RecordShape(std::span<const Member> members, std::string (*keyOf)(std::string_view));
    void Read(const json::value& from, void* record) const;
    json::value Write(const void* record) const;

  private:
    std::span<const Member> members;
    std::vector<std::string> keys;
};
std::string PlainKey(std::string_view member);

template <class T, class D>
constexpr Member MemberOf{
    D::name, [](const json::value& from, void* record) { ReadValue(from, static_cast<T*>(record)->*D::pointer); },
    [](const void* record) -> json::value { return WriteValue(static_cast<const T*>(record)->*D::pointer); }};

template <class T>
const RecordShape& ShapeOf() {
    static const RecordShape shape = []<template <class...> class List, class... D>(List<D...>) {
        static constexpr Member members[] = {MemberOf<T, D>..., {}};  // `{}`: an array can't be empty
        std::string (*key)(std::string_view) = &PlainKey;
        if constexpr (requires { T::JsonKey(std::string_view()); }) key = &T::JsonKey;
        return RecordShape(std::span(members, sizeof...(D)), key);
    }(boost::describe::describe_members<T, boost::describe::mod_any_access | boost::describe::mod_inherited>());
    return shape;
}

}  // namespace Detail

template <class T>
void ReadValue(const json::value& from, T& to) {
    json::value parsed;
    if constexpr (std::same_as<T, json::value>) {
        to = from;
    } else if constexpr (std::same_as<T, json::object>) {
        to = Detail::ReadObject(from, parsed);
    } else if constexpr (std::same_as<T, std::string>) {
        to = Detail::ReadText(from);
    } else if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T>) {
        if (Detail::IsNullOrEmpty(from)) return;
        if constexpr (std::same_as<T, bool>) {
            to = Detail::ReadBool(from);
        } else if constexpr (std::integral<T>) {
            constexpr auto maxValue = static_cast<std::uint64_t>(std::numeric_limits<T>::max());
            constexpr auto maxInteger = static_cast<std::uint64_t>(std::numeric_limits<std::int64_t>::max());
            to = static_cast<T>(Detail::ReadInteger(from, static_cast<std::int64_t>(std::numeric_limits<T>::min()),
                                                    static_cast<std::int64_t>(std::min(maxValue, maxInteger))));
        } else if constexpr (std::floating_point<T>) {
            constexpr double max = std::numeric_limits<T>::max();
            to = static_cast<T>(std::clamp(Detail::ReadReal(from), -max, max));
        } else {
            to = static_cast<T>(Detail::ReadEnumerator(from, Detail::EnumeratorsOf<T>()));
        }
    } else if constexpr (Detail::JsonNullable<T>) {
        using Value = std::remove_cvref_t<decltype(*to)>;
        if (from.is_null() || (!std::same_as<Value, std::string> && Detail::IsNullOrEmpty(from))) return to.reset();
        Value value{};
        ReadValue(from, value);
        if constexpr (std::same_as<T, std::optional<Value>>)
            to = std::move(value);
        else
            to = T(new Value(std::move(value)));
    } else if constexpr (Detail::JsonMap<T>) {
        T map;
        for (const auto& [name, entry] : Detail::ReadObject(from, parsed)) try {
                const Detail::JsonPathPart pathPart(name);
                typename T::key_type key{};
                ReadValue(json::value(name), key);
                typename T::mapped_type value{};
                ReadValue(entry, value);
                map.insert_or_assign(std::move(key), std::move(value));
            } catch (const std::exception&) {
                Detail::JsonTolerance::SkipOrRethrow();
            }
        to = std::move(map);
    } else if constexpr (Detail::JsonList<T>) {
        T list;
        for (std::size_t index = 0; const json::value& element : Detail::ReadArray(from, parsed)) try {
                const Detail::JsonPathPart pathPart(index++);
                typename T::value_type value{};
                ReadValue(element, value);
                list.insert(list.end(), std::move(value));
            } catch (const std::exception&) {
                if (!Detail::DescribedRecord<typename T::value_type>) throw;  // or the others would shift
                Detail::JsonTolerance::SkipOrRethrow();
            }
        to = std::move(list);
    } else {
        static_assert(Detail::DescribedRecord<T>, "describe it with BOOST_DESCRIBE_STRUCT, or write ReadValue for it");
        if (Detail::IsNullOrEmpty(from))
            to = T{};
        else
            Detail::ShapeOf<T>().Read(from, &to);
    }
}

template <class T>
json::value WriteValue(const T& from) {
    if constexpr (std::same_as<T, json::value> || std::same_as<T, json::object> || std::same_as<T, json::array> ||
                  std::integral<T>) {
        return json::value(from);
    } else if constexpr (std::same_as<T, float>) {
        return Detail::WriteReal(from);
    } else if constexpr (std::floating_point<T>) {
        return json::value(static_cast<double>(from));
    } else if constexpr (Detail::JsonText<T>) {
        return json::value(std::string_view(from));
    } else if constexpr (std::is_enum_v<T>) {
        if (isWrittenAsNumber<T>) return json::value(static_cast<std::int64_t>(from));
        return Detail::WriteEnumerator(static_cast<std::int64_t>(from), Detail::EnumeratorsOf<T>());
    } else if constexpr (Detail::JsonNullable<T>) {
        return from ? json::value(WriteValue(*from)) : json::value(nullptr);
    } else if constexpr (Detail::JsonMap<T>) {
        json::object object;
        for (const auto& [key, value] : from)
            object.insert_or_assign(Detail::KeyText(WriteValue(key)), WriteValue(value));
        return object;
    } else if constexpr (Detail::JsonList<T>) {
        json::array array;
        for (const typename T::value_type& value : from) array.push_back(WriteValue(value));
        return array;
    } else {
        static_assert(Detail::DescribedRecord<T>, "describe it with BOOST_DESCRIBE_STRUCT, or write WriteValue for it");
        return Detail::ShapeOf<T>().Write(&from);
    }
}

void ReadValue(const json::value& from, DateTime& to);
json::value WriteValue(const DateTime& from);

template <class T>
std::optional<T> TryFromJson(const auto& textOrValue, std::string_view source) {
    const Detail::JsonTolerance tolerance(source);
    try {
        return FromJson<T>(textOrValue);
    } catch (const std::exception&) {
        Detail::JsonTolerance::SkipOrRethrow();
        return std::nullopt;
    }
}

}  // namespace Quenvel
