#pragma once

#include <boost/json.hpp>
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

#include "engine/text/date_time.h"

namespace Quenvel {

// Who hears of an event. "Product" means the product analytics and the attribution service.
enum class Reach { Cloud = 1, Product = 2, Everyone = 3 };

// What a parameter says: a text or a number. A flag is sent as "True" or "False", a date as "2024-05-01 13:45:07Z".
// The product analytics also takes lists and real flags: pass those as a boost::json::value.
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
    EventValue(boost::json::value as) : json(std::move(as)) {}
    EventValue(boost::json::array list) : json(std::move(list)) {}

    boost::json::value json;
};

struct EventParameter {
    EventParameter(std::string itsKey, EventValue itsValue, Reach whoGetsIt = Reach::Everyone)
        : key(std::move(itsKey)), value(std::move(itsValue.json)), reach(whoGetsIt) {}

    std::string key;
    boost::json::value value;
    Reach reach;
};

// One thing that happened, with copies of all it tells. Each kind of event is a short function in a file of its theme
// (events/…), named after the event:
//     inline AnalyticsEvent RestartReading(std::string_view book, std::string_view path) {
//         return {"restart_reading", Reach::Everyone, {{"book_id", book}, ScreenPath(path)}};
//     }
// The sender adds what every event carries (see common_parameters.h); of those keys an event may use only "book_id".
struct AnalyticsEvent {
    // One or several parameters, or none, at one place of the list.
    struct Part {
        Part(EventParameter parameter);
        Part(std::string key, EventValue value, Reach reach = Reach::Everyone);
        Part(std::vector<EventParameter> several) : parameters(std::move(several)) {}
        std::vector<EventParameter> parameters;
    };

    AnalyticsEvent(std::string itsName, Reach whoHears, std::initializer_list<Part> parts = {});

    std::string name;
    Reach reach;
    std::vector<EventParameter> parameters;
    std::vector<AnalyticsEvent> before;  // sent first
};

// A text that is left out when it is empty.
AnalyticsEvent::Part IfSet(std::string_view key, std::string_view text, Reach reach = Reach::Everyone);
// The cloud hears it also when it is empty.
AnalyticsEvent::Part SetForCloud(std::string_view key, std::string_view text);

// Where the player is, as "screen", "screen1", "screen2": one for each part between the slashes.
AnalyticsEvent::Part ScreenPath(std::string_view path, Reach reach = Reach::Everyone);
AnalyticsEvent::Part ScreenPathIfSet(std::string_view path, Reach reach = Reach::Everyone);
// The same without the first part, the next one being "screen"; empty parts stay.
AnalyticsEvent::Part ScreenPathFromSecond(std::string_view path, Reach reach = Reach::Everyone);

}  // namespace Quenvel
