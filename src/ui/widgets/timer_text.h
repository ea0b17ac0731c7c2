#pragma once

#include <array>
#include <boost/json.hpp>
#include <functional>
#include <optional>
#include <string>

#include "engine/scene/scene.h"
#include "engine/text/date_time.h"

namespace Quenvel {

// The format of a remaining time. Letters stand for units: d(ays), h(ours), m(inutes), s(econds).
struct TimerFormat {
    std::string units = "dhms";                            // the units to show; days only if there is at least one
    std::string unitTexts = "d";                           // units followed by their letter: "3d"
    std::string twoDigits;                                 // units padded to two digits
    std::array<std::string, 3> separators{":", ":", ":"};  // after days, hours and minutes
    bool hoursWithDays = false;                            // 25 hours instead of one day and one hour
    bool alwaysDays = false;
    bool upperCase = false;
    bool adaptive = false;  // only the two largest units, as usual in the current language: "3h 20m"

    TimerFormat() = default;
    explicit TimerFormat(const boost::json::value& settings);

    std::string FormatTime(int seconds) const;
    std::string ZeroTime() const;

  private:
    std::string FormatAdaptive(int seconds) const;
    std::string Translated(std::string_view units, const std::vector<std::string>& values = {}) const;
};

// A text that counts down every second in game time. The layout sets the format:
//     Text { "timer", countdown = { units = "hms", twoDigits = "hms" } }
// The settings are the members of `TimerFormat`; `separator` sets all three separators. In the window's class:
//     Element<TimerText> timer{this, "timer"};    timer->StartCountdownTo(endOfOffer, [this] { Close(); });
// It pauses while the node is inactive. If the time runs out meanwhile, the callback is called when the node is active
// again.
class TimerText : public Component {
  public:
    using Action = std::function<void()>;
    explicit TimerText(const boost::json::value& settings = boost::json::object()) : format(settings) {}

    // Replaces a running countdown. `onFinished` is called at the end, never earlier. If `end` passed at least a second
    // ago, that is immediately; if it has only just passed, the text shows zero and nothing is called.
    void StartCountdown(int seconds, Action onFinished = {});
    void StartCountdownTo(DateTime end, Action onFinished = {});
    // Stops the countdown and shows `secondsLeft`. Calls `onFinished` only if `isFinished` is true.
    void UpdateTimer(bool isFinished, int secondsLeft);
    void SetUnits(std::string units) { format.units = std::move(units); }

  private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override { registration.Disconnect(); }
    void CountDown(DateTime end, Action onFinished);
    void Register();
    void Stop();
    void RefreshText();
    void Write(const std::string& text);

    TimerFormat format;
    std::optional<DateTime> endTime;
    double lastLeft = 0;  // seconds left at the last update
    Action finished;
    Connection registration;
};

}  // namespace Quenvel
