#include "ui/widgets/timer_text.h"

#include "core/time/game_time_service.h"
#include "core/time/timed_actions_service.h"
#include "engine/text/strings.h"
#include "engine/view/attributes.h"
#include "ui/localization/localization.h"

namespace Quenvel {

// --- The format ------------------------------------------------------------------------------------------------------

TimerFormat::TimerFormat(const boost::json::value& settings) {
    units = Attribute::Text(settings, "units", units);
    unitTexts = Attribute::Text(settings, "unitTexts", unitTexts);
    twoDigits = Attribute::Text(settings, "twoDigits");
    hoursWithDays = Attribute::Flag(settings, "hoursWithDays");
    alwaysDays = Attribute::Flag(settings, "alwaysDays");
    upperCase = Attribute::Flag(settings, "upperCase");
    adaptive = Attribute::Flag(settings, "adaptive");
    separators.fill(Attribute::Text(settings, "separator", ":"));
    if (settings.is_object())
        if (const boost::json::value* const own = settings.get_object().if_contains("separators"))
            for (std::size_t i = 0; i < separators.size(); ++i) separators[i] = Attribute::Text(own->at(i));
}

std::string TimerFormat::FormatTime(int seconds) const {
    if (adaptive) return FormatAdaptive(seconds);
    const int days = seconds / 86400;
    const int hours = seconds / 3600 % 24;
    const bool showsDays = units.find('d') != std::string::npos && (days > 0 || alwaysDays);
    const auto showsAny = [this](const char* before) { return units.find_first_of(before) != std::string::npos; };
    const struct {
        char unit;
        int value;
        bool isSeparated;  // for minutes and seconds, even if the larger units are hidden
    } parts[] = {{'d', days, false},
                 {'h', hoursWithDays ? hours + 24 * days : hours, showsDays},
                 {'m', showsAny("dh") ? seconds / 60 % 60 : seconds / 60, showsAny("dh")},
                 {'s', seconds % 60, showsAny("dhm")}};
    std::string text;
    for (std::size_t i = 0; i < std::size(parts); ++i) {
        const auto& [unit, value, isSeparated] = parts[i];
        if (units.find(unit) == std::string::npos || (unit == 'd' && !showsDays)) continue;
        if (isSeparated) text += separators[i - 1];
        text += fmt::format("{:0{}}", value, twoDigits.find(unit) == std::string::npos ? 1 : 2);
        if (unitTexts.find(unit) != std::string::npos) text += Translated(std::string_view(&unit, 1));
    }
    return text;
}

std::string TimerFormat::FormatAdaptive(int seconds) const {
    const int minutes = seconds / 60;
    const int hours = minutes / 60;
    const auto [pair, first, second] = hours >= 24 ? std::tuple("dh", hours / 24, hours % 24)
                                       : hours > 0 ? std::tuple("hm", hours, minutes % 60)
                                                   : std::tuple("ms", minutes, seconds % 60);
    return Translated(pair, {std::to_string(first), std::to_string(second)});
}

std::string TimerFormat::ZeroTime() const { return "00" + separators[1] + "00" + separators[2] + "00"; }

std::string TimerFormat::Translated(std::string_view unitLetters, const std::vector<std::string>& values) const {
    const std::string text = Localization::Translate("TXT_TIMER_" + ToUpper(unitLetters), values);
    return upperCase ? ToUpper(text) : text;
}

// --- The countdown ---------------------------------------------------------------------------------------------------

void TimerText::OnCreated() { ConnectWhileRunning(Localization::Get().Localized, &TimerText::RefreshText); }

void TimerText::OnEnabled() {
    if (endTime) Register();
}

void TimerText::StartCountdown(int seconds, Action onFinished) {
    CountDown(GameTimeService::Now().PlusSeconds(seconds), std::move(onFinished));
}

void TimerText::StartCountdownTo(DateTime end, Action onFinished) {
    if (end.SecondsSince(GameTimeService::Now()) > -1) return CountDown(end, std::move(onFinished));
    Stop();
    if (onFinished) onFinished();
}

void TimerText::CountDown(DateTime end, Action onFinished) {
    Stop();
    const DateTime now = GameTimeService::Now();
    if (end <= now) return Write(format.ZeroTime());
    endTime = std::min(end, now.PlusSeconds(std::numeric_limits<int>::max()));
    lastLeft = endTime->SecondsSince(now);
    finished = std::move(onFinished);
    if (IsRunning()) Register();
}

// The callback comes last, because it may start the next countdown or close the window.
void TimerText::UpdateTimer(bool isFinished, int secondsLeft) {
    Write(format.FormatTime(std::max(0, secondsLeft)));
    const Action action = std::move(finished);
    Stop();
    if (isFinished && action) action();
}

void TimerText::Register() {
    RefreshText();
    registration.Disconnect();
    if (auto* const actions = TimedActionsService::Find())
        registration = actions->AddDateActions(
            this, *endTime, [this] { UpdateTimer(true, 0); }, [this] { RefreshText(); });
}

void TimerText::Stop() {
    registration.Disconnect();
    endTime.reset();
    finished = nullptr;
}

void TimerText::RefreshText() {
    if (!endTime) return;
    const DateTime now = GameTimeService::Now();
    const double left = endTime->SecondsSince(now);
    if (left > lastLeft + 1) {  // the clock was set back: continue from the last value
        endTime = now.PlusSeconds(lastLeft);
        return Register();
    }
    lastLeft = left;
    Write(format.FormatTime(std::max(0, static_cast<int>(left))));
}

void TimerText::Write(const std::string& text) { static_cast<Node&>(Object()).SetText(text); }

}  // namespace Quenvel
