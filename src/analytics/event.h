#pragma once

#include <boost/json.hpp>
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

#include "engine/text/date_time.h"

namespace Quenvel {

// Which services receive an event. "Product" means product analytics and the attribution service.
enum class Reach { Cloud = 1, Product = 2, Everyone = 3 };

// The value of a parameter: a text or a number. A bool is sent as "True" or "False", a date as "2024-05-01 13:45:07Z".
// Product analytics also accept JSON booleans: pass those as a boost::json::value.
class EventValue {
  public:
    EventValue(std::string text) : json(std::string_view(text)) {}
    EventValue(std::string_view text) : json(text) {}
    EventValue(const char* text) : json(std::string_view(text)) {}
    EventValue(bool flag) : EventValue(flag ? "True" : "False") {}
    EventValue(int number) : json(number) {}
    EventValue(std::int64_t number) : json(number) {}
    EventValue(double number) : json(number) {}
    EventValue(DateTime date) : EventValue(date.ToText()) {}
    EventValue(boost::json::value value) : json(std::move(value)) {}

    boost::json::value json;
};

struct EventParameter {
    EventParameter(std::string key, EventValue value, Reach reach = Reach::Everyone)
        : key(std::move(key)), value(std::move(value.json)), reach(reach) {}

    std::string key;
    boost::json::value value;
    Reach reach;
};

// Something that happened, with copies of all its data. Each kind of event is a short function in one of the files in
// events/, named after the event:
//     inline AnalyticsEvent RestartReading(std::string_view book, std::string_view path) {
//         return {"restart_reading", Reach::Everyone, {{"book_id", book}, ScreenPath(path)}};
//     }
// The sender adds the parameters that every event carries (see common_parameters.h). Of their keys, an event may only
// use "book_id" itself.
struct AnalyticsEvent {
    // An entry of the parameter list: none, one or several parameters.
    struct Part {
        Part(EventParameter parameter);
        Part(std::string key, EventValue value, Reach reach = Reach::Everyone);
        Part(std::vector<EventParameter> several) : parameters(std::move(several)) {}
        std::vector<EventParameter> parameters;
    };

    AnalyticsEvent(std::string name, Reach reach, std::initializer_list<Part> parts = {});

    std::string name;
    Reach reach;
    std::vector<EventParameter> parameters;
    std::vector<AnalyticsEvent> before;  // sent before this one, or after all queued events if there are any
};

// A parameter that is left out if the text is empty.
AnalyticsEvent::Part IfSet(std::string_view key, std::string_view text, Reach reach = Reach::Everyone);
// The same, but cloud analytics receive it even if the text is empty.
AnalyticsEvent::Part AlwaysForCloud(std::string_view key, std::string_view text);

// The path of a screen, as parameters "screen", "screen1", "screen2" …: one for each part between the slashes.
AnalyticsEvent::Part ScreenPath(std::string_view path, Reach reach = Reach::Everyone);
AnalyticsEvent::Part ScreenPathIfSet(std::string_view path, Reach reach = Reach::Everyone);
// The same without the first part: "screen" is the second one. Empty parts are kept.
AnalyticsEvent::Part ScreenPathFromSecond(std::string_view path, Reach reach = Reach::Everyone);

}  // namespace Quenvel
