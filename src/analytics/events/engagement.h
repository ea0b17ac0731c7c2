#pragma once

#include "analytics/event.h"
#include "analytics/user_property.h"

// Features that bring players back: daily rewards, the wheel, challenges.
namespace Quenvel::events {

inline AnalyticsEvent D7Shown(std::string_view source) { return {"d7_shown", Reach::Product, {{"source", source}}}; }
inline AnalyticsEvent D7Claimed(int day, std::string_view reward) {
    return {"d7_claimed", Reach::Product, {{"day", day}, {"reward", reward}}};
}

inline AnalyticsEvent DailySpinnerShown(std::string_view source, std::string_view wheel) {
    return {"daily_spinner_shown", Reach::Product, {{"source", source}, {"wheel", wheel}}};
}
inline AnalyticsEvent DailySpinnerUsed(std::string_view reward, std::string_view wheel, int amount) {
    return {"daily_spinner_used",
            Reach::Product,
            {{"reward", reward}, {"wheel", wheel}, {"amount", std::to_string(amount)}}};
}

struct ShownScreen {
    std::string_view name;
    int count = 0;
    std::string_view extra, path, detail;
};
inline AnalyticsEvent ScreenShown(const ShownScreen& screen) {
    return {"screen_shown",
            Reach::Product,
            {{"screen_name", screen.name},
             IfSet("count", screen.count ? std::to_string(screen.count) : ""),
             IfSet("extra", screen.extra),
             IfSet("detail", screen.detail),
             ScreenPathIfSet(screen.path)}};
}

struct ChallengeChange {
    std::string_view type, description, status;
    int target = 0;
    std::string_view place;
};
inline AnalyticsEvent ChallengeStatus2(const ChallengeChange& challenge) {
    return {"challenge_status_2",
            Reach::Cloud,
            {{"type", challenge.type},
             {"description", challenge.description},
             {"status", challenge.status},
             {"target", std::to_string(challenge.target)},
             ScreenPath(challenge.place)}};
}

}  // namespace Quenvel::events

namespace Quenvel::properties {

inline UserProperty DefaultWheelSpins() { return {"default_wheel_spins", UserProperty::Add, 1}; }
inline UserProperty GoldenSpinPurchases() { return {"golden_spin_purchases", UserProperty::Add, 1}; }

}  // namespace Quenvel::properties
