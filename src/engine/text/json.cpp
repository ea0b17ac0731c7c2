#include "engine/text/json.h"

#include <fmt/format.h>
#include <spdlog/spdlog.h>

#include <algorithm>
#include <boost/json/basic_parser_impl.hpp>
#include <boost/json/value_stack.hpp>
#include <charconv>
#include <cmath>

#include "engine/text/keep_unknown_types.h"
#include "engine/text/strings.h"

namespace Quenvel {

namespace {

thread_local const Detail::JsonPathPart* currentPathPart = nullptr;
thread_local const Detail::JsonTolerance* currentTolerance = nullptr;
thread_local bool areUnknownTypesKept = false;
thread_local bool isTypeRead = false;  // while the `type` of a record is read

struct UnknownType : JsonError {
    using JsonError::JsonError;
};

class ReadingType {
  public:
    explicit ReadingType(bool isType) : outer(std::exchange(isTypeRead, isType)) {}
    ~ReadingType() { isTypeRead = outer; }

  private:
    const bool outer;
};

// Builds the same values as the parser of Boost.JSON, except that floating-point numbers are exact to the last bit.
struct Builder {
    static constexpr std::size_t max_object_size = json::object::max_size();
    static constexpr std::size_t max_array_size = json::array::max_size();
    static constexpr std::size_t max_key_size = json::string::max_size();
    static constexpr std::size_t max_string_size = json::string::max_size();
    using Error = json::error_code;
    using Text = json::string_view;

    json::value_stack stack;

    bool on_document_begin(Error&) { return stack.reset(), true; }
    bool on_document_end(Error&) { return true; }
    bool on_object_begin(Error&) { return true; }
    bool on_object_end(std::size_t size, Error&) { return stack.push_object(size), true; }
    bool on_array_begin(Error&) { return true; }
    bool on_array_end(std::size_t size, Error&) { return stack.push_array(size), true; }
    bool on_key_part(Text text, std::size_t, Error&) { return stack.push_chars(text), true; }
    bool on_key(Text text, std::size_t, Error&) { return stack.push_key(text), true; }
    bool on_string_part(Text text, std::size_t, Error&) { return stack.push_chars(text), true; }
    bool on_string(Text text, std::size_t, Error&) { return stack.push_string(text), true; }
    bool on_number_part(Text, Error&) { return true; }
    bool on_int64(std::int64_t number, Text, Error&) { return stack.push_int64(number), true; }
    bool on_uint64(std::uint64_t number, Text, Error&) { return stack.push_uint64(number), true; }
    bool on_double(double number, Text text, Error&) {
        std::from_chars(text.data(), text.data() + text.size(), number);  // on failure, `number` stays approximate
        return stack.push_double(number), true;
    }
    bool on_bool(bool value, Error&) { return stack.push_bool(value), true; }
    bool on_null(Error&) { return stack.push_null(), true; }
    bool on_comment_part(Text, Error&) { return true; }
    bool on_comment(Text, Error&) { return true; }
};

void AppendText(std::string& to, std::string_view text) {
    to += '"';
    for (const char c : text) switch (c) {
            case '"': to += "\\\""; break;
            case '\\': to += "\\\\"; break;
            case '\n': to += "\\n"; break;
            case '\r': to += "\\r"; break;
            case '\t': to += "\\t"; break;
            default:
                if (static_cast<unsigned char>(c) < 0x20)
                    fmt::format_to(std::back_inserter(to), "\\u{:04x}", c);
                else
                    to += c;
        }
    to += '"';
}

void Append(std::string& to, const json::value& value) {
    switch (value.kind()) {
        case json::kind::null: to += "null"; break;
        case json::kind::bool_: to += value.get_bool() ? "true" : "false"; break;
        case json::kind::int64: to += fmt::to_string(value.get_int64()); break;
        case json::kind::uint64: to += fmt::to_string(value.get_uint64()); break;
        case json::kind::double_: {
            if (!std::isfinite(value.get_double())) {
                to += "null";  // JSON can't express infinity or NaN
                break;
            }
            const std::string digits = fmt::to_string(value.get_double());
            to += digits;
            if (digits.find_first_of(".e") == std::string::npos) to += ".0";
            break;
        }
        case json::kind::string: AppendText(to, value.get_string()); break;
        case json::kind::array:
            to += '[';
            for (const json::value& element : value.get_array()) {
                if (to.back() != '[') to += ',';
                Append(to, element);
            }
            to += ']';
            break;
        case json::kind::object:
            to += '{';
            for (const auto& [key, member] : value.get_object()) {
                if (to.back() != '{') to += ',';
                AppendText(to, key);
                to += ':';
                Append(to, member);
            }
            to += '}';
            break;
    }
}

template <class Error = JsonError>
[[noreturn]] void Fail(std::string_view expected, const json::value& found) {
    std::string text = ToJson(found);
    if (text.size() > 60) text = std::string(Characters(text, 0, 50)) + "…";
    throw Error(fmt::format("expected {}, found {}", expected, text));
}

const json::value& Unpack(const json::value& from, json::value& parsed) {
    if (!from.is_string()) return from;
    return parsed = ParseJson(from.get_string());
}

}  // namespace

KeepUnknownTypes::KeepUnknownTypes() : outer(std::exchange(areUnknownTypesKept, true)) {}
KeepUnknownTypes::~KeepUnknownTypes() { areUnknownTypesKept = outer; }

JsonError::JsonError(const std::string& problem) : std::runtime_error(Detail::JsonPathPart::FullPath() + problem) {}

json::value ParseJson(std::string_view text) {
    constexpr std::size_t maxSize = 16 << 20;  // parsed values can take twenty times the memory of their text
    if (text.size() > maxSize) throw JsonError("the text is too long");
    if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
    if (Trim(text).empty()) return nullptr;
    json::parse_options options;
    options.allow_comments = options.allow_trailing_commas = options.allow_invalid_utf8 = true;
    options.max_depth = 200;
    json::basic_parser<Builder> parser(options);
    json::error_code error;
    const std::size_t end = parser.write_some(false, text.data(), text.size(), error);
    const std::string_view before = text.substr(0, end);
    if (!error && end == text.size()) return parser.handler().stack.release();
    throw JsonError(fmt::format("{} in line {}, column {}", error ? error.message() : "more text after the end",
                                std::ranges::count(before, '\n') + 1,
                                CountCharacters(before.substr(before.rfind('\n') + 1)) + 1));
}

std::string ToJson(const json::value& value) {
    std::string text;
    Append(text, value);
    return WithoutInvalidBytes(text);
}

void ReadValue(const json::value& from, DateTime& to) {
    const std::optional<DateTime> date =
        Detail::IsNullOrEmpty(from) ? DateTime() : DateTime::Parse(from.is_string() ? from.get_string() : "");
    if (!date) Fail("a date", from);
    to = *date;
}

json::value WriteValue(const DateTime& from) { return json::value(from.Format("yyyy-MM-ddTHH:mm:ss")); }

namespace Detail {

JsonPathPart::JsonPathPart(std::string_view member) : outer(std::exchange(currentPathPart, this)), name(member) {}
JsonPathPart::JsonPathPart(std::size_t element) : outer(std::exchange(currentPathPart, this)), index(element) {}
JsonPathPart::~JsonPathPart() { currentPathPart = outer; }

std::string JsonPathPart::FullPath() {
    std::string text;
    for (const JsonPathPart* pathPart = currentPathPart; pathPart; pathPart = pathPart->outer) {
        const bool isMember = pathPart->name.data() != nullptr;
        const std::string part = isMember ? std::string(pathPart->name) : fmt::format("[{}]", pathPart->index);
        text = part + (text.empty() ? ": " : text.starts_with('[') ? "" : ".") + text;
    }
    return text;
}

JsonTolerance::JsonTolerance(std::string_view of)
    : source(of), outer(std::exchange(currentTolerance, this)), pathPart(std::exchange(currentPathPart, nullptr)) {}
JsonTolerance::~JsonTolerance() {
    currentTolerance = outer;
    currentPathPart = pathPart;
}

void JsonTolerance::SkipOrRethrow() {
    try {
        throw;
    } catch (const UnknownType& error) {
        spdlog::info("Skipped a record of an unknown type: {}", error.what());
    } catch (const std::exception& error) {
        if (!currentTolerance) throw;
        spdlog::error("{}: {}", currentTolerance->source, error.what());
    }
}

bool IsNullOrEmpty(const json::value& from) {
    return from.is_null() || (from.is_string() && from.get_string().empty());
}

bool ReadBool(const json::value& from) {
    if (from.is_bool()) return from.get_bool();
    const std::string text = ReadText(from);
    if (EqualsIgnoringCase(text, "true")) return true;
    if (EqualsIgnoringCase(text, "false")) return false;
    const std::optional<double> number = ParseDouble(text);
    if (!number) Fail("true or false", from);
    return *number != 0;
}

std::int64_t ReadInteger(const json::value& from, std::int64_t min, std::int64_t max) {
    if (from.is_int64()) return std::clamp(from.get_int64(), min, max);
    if (from.is_string())
        if (const auto integer = ParseInt<std::int64_t>(from.get_string())) return std::clamp(*integer, min, max);
    const double number = ReadReal(from);
    if (number != std::floor(number)) Fail("a whole number", from);
    if (number <= static_cast<double>(min)) return min;
    if (number >= static_cast<double>(max)) return max;
    return static_cast<std::int64_t>(number);
}

double ReadReal(const json::value& from) {
    if (from.is_number()) return from.to_number<double>();
    if (from.is_bool()) return from.get_bool();
    const std::optional<double> number = from.is_string() ? ParseDouble(from.get_string()) : std::nullopt;
    if (!number) Fail("a number", from);
    return *number;
}

std::string ReadText(const json::value& from) {
    if (from.is_null()) return {};
    return from.is_string() ? std::string(from.get_string()) : ToJson(from);
}

const json::array& ReadArray(const json::value& from, json::value& parsed) {
    static const json::array none;
    const json::value& value = Unpack(from, parsed);
    if (value.is_null()) return none;
    if (!value.is_array()) Fail("a list", from);
    return value.get_array();
}

const json::object& ReadObject(const json::value& from, json::value& parsed) {
    static const json::object none;
    const json::value& value = Unpack(from, parsed);
    if (value.is_null()) return none;
    if (!value.is_object()) Fail("an object", from);
    return value.get_object();
}

json::value WriteReal(float number) { return *ParseDouble(fmt::to_string(number)); }  // 0.1f as 0.1, not 0.1000000015

std::string KeyText(const json::value& key) { return ReadText(key); }

std::int64_t ReadEnumerator(const json::value& from, std::span<const Enumerator> all) {
    const std::string text = ReadText(from);
    const auto number = ParseInt<std::int64_t>(text);
    for (const Enumerator& one : all)
        if (number ? one.value == *number : PlainKey(one.name) == text) return one.value;
    for (const Enumerator& one : all)
        if (EqualsIgnoringCase(PlainKey(one.name), text)) return one.value;
    if (isTypeRead && areUnknownTypesKept && number) return *number;
    std::vector<std::string> names;
    for (const Enumerator& one : all) names.push_back(PlainKey(one.name));
    const std::string expected = fmt::format("one of {}", fmt::join(names, ", "));
    isTypeRead ? Fail<UnknownType>(expected, from) : Fail(expected, from);
}

json::value WriteEnumerator(std::int64_t value, std::span<const Enumerator> all) {
    for (const Enumerator& one : all)
        if (one.value == value) return json::value(PlainKey(one.name));
    return value;
}

std::string PlainKey(std::string_view member) {
    return std::string(member.substr(0, member.size() - (member.ends_with('_') ? 1 : 0)));
}

RecordShape::RecordShape(std::span<const Member> all, std::string (*keyOf)(std::string_view)) : members(all) {
    for (const Member& member : members) keys.push_back(keyOf(member.name));
}

void RecordShape::Read(const json::value& from, void* record) const {
    json::value parsed;
    const json::object& object = ReadObject(from, parsed);
    for (std::size_t i = 0; i < members.size(); ++i) {
        const json::value* value = object.if_contains(keys[i]);
        for (auto other = object.begin(); !value && other != object.end(); ++other)
            if (EqualsIgnoringCase(other->key(), keys[i])) value = &other->value();
        if (value) try {
                const JsonPathPart pathPart(keys[i]);
                const ReadingType reading(EqualsIgnoringCase(keys[i], "type"));
                members[i].read(*value, record);
            } catch (const UnknownType&) {
                throw;
            } catch (const std::exception&) {
                JsonTolerance::SkipOrRethrow();
            }
    }
}

json::value RecordShape::Write(const void* record) const {
    json::object object;
    for (std::size_t i = 0; i < members.size(); ++i) object.emplace(keys[i], members[i].write(record));
    return object;
}

}  // namespace Detail

}  // namespace Quenvel
