#pragma once

#include <array>
#include <boost/json.hpp>
#include <functional>
#include <optional>
#include <string>

#include "engine/scene/scene.h"
#include "engine/text/date_time.h"

namespace Quenvel {

// How the rest of a time is written. Letters stand for units: d(ays), h(ours), m(inutes), s(econds).
struct TimerFormat {
    std::string units = "dhms";                            // those that show; days only while there is one
    std::string unitTexts = "d";                           // those with their unit's letter: "3d"
    std::string twoDigits;                                 // those filled up with a zero
    std::array<std::string, 3> separators{":", ":", ":"};  // after days, hours and minutes
    bool hoursWithDays = false;                            // 25 hours in place of one day and one hour
    bool alwaysDays = false;
    bool upperCase = false;
    bool adaptive = false;  // only the two largest units, as the language writes them: "3h 20m"

    TimerFormat() = default;
    explicit TimerFormat(const boost::json::value& settings);

    std::string FormatTime(int seconds) const;
    std::string ZeroTime() const;

  private:
    std::string FormatAdaptive(int seconds) const;
    std::string Translated(std::string_view units, const std::vector<std::string>& values = {}) const;
};

// A text that counts down once a second, in game time. Its layout says how:
//     Text { "timer", countdown = { units = "hms", twoDigits = "hms" } }
// with the members of `TimerFormat`, and `separator` for all three. In its window:
//     Element<TimerText> timer{this, "timer"};    timer->StartCountdownTo(endOfOffer, [this] { Close(); });
// While it is not to be seen it rests: a time that ends meanwhile is reported when it shows again.
class TimerText : public Component {
  public:
    using Action = std::function<void()>;
    explicit TimerText(const boost::json::value& settings = boost::json::object()) : format(settings) {}

    // Takes the place of a countdown that still runs. Without a whole second left the text is the zero time, and nobody
    // is called; only an end that lies in the past calls at once.
    void StartCountdown(int seconds, Action onFinished = {});
    void StartCountdownTo(DateTime end, Action onFinished = {});
    // Ends it by hand: with `isFinished` as if its time had come, else silently.
    void UpdateTimer(bool isFinished, int secondsLeft);
    void SetUnits(std::string units) { format.units = std::move(units); }

  private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override { registration.Disconnect(); }
    void Register();
    void Stop();
    void RefreshText();
    void Write(const std::string& text);

    TimerFormat format;
    std::optional<DateTime> endTime;
    double lastLeft = 0;  // seconds, when it was last looked at
    Action finished;
    Connection registration;
};

}  // namespace Quenvel
