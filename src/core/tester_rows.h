#pragma once

#include <boost/describe.hpp>
#include <boost/mp11.hpp>
#include <deque>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "core/game.h"

namespace Quenvel {

// A row of the testers' tools: a button, or a value that testers can change. Values are texts; a switch is "1" or "0".
struct TesterRow {
    std::string group;  // the heading that the row is listed under
    int order = 0;
    std::string name;
    std::function<void()> run{};

    enum class Kind { Button, Text, Switch, Choice };
    Kind kind = Kind::Button;
    std::function<std::string()> get{};
    std::function<void(const std::string&)> set{};
    std::vector<std::string> choices{};
    std::function<bool()> isThere{};  // whether to show the row; always if empty
};

// Returns the names of an enum's values, as choices for a row.
template <class Enum>
std::vector<std::string> NamesOf() {
    std::vector<std::string> names;
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<Enum>>(
        [&names](auto enumerator) { names.emplace_back(enumerator.name); });
    return names;
}

// All rows of the testers' tools. Each feature adds its own in src/app/connect:
//     TesterRows& rows = TesterRows::Get();
//     rows.Add({"SPIN_WHEEL", 0, "AddSpinRotates", [] { UserData::Get().dailySpinData.additionalSpin.Add(1); }});
//     const std::string& count = rows.AddText("MOTIVATION_POINTS", 0, "PointCount", "10");
//     rows.Add({"MOTIVATION_POINTS", 2, "AddPoints", [&count] { … ParseInt(count) … }});
// The groups "Cloud", "Device" and "Ads" have pages of their own. Rows of "Now" are shown at the top of the screen.
// "Advanced" is hidden until a tester unlocks it.
class TesterRows : public Singleton<TesterRows> {
  public:
    void Add(TesterRow row);

    // Add a row for a value that is kept in memory only. The returned reference is valid as long as this object exists.
    const std::string& AddText(std::string group, int order, std::string name, std::string value = {});
    const std::string& AddChoice(std::string group, int order, std::string name, std::vector<std::string> choices,
                                 std::string value);
    const bool& AddSwitch(std::string group, int order, std::string name, bool isOn = false);
    // Adds a switch for a value that is stored elsewhere.
    void AddSwitch(std::string group, int order, std::string name, std::function<bool()> get,
                   std::function<void(bool)> set);

    const std::map<std::string, std::vector<TesterRow>>& Groups() const { return groups; }

  private:
    std::map<std::string, std::vector<TesterRow>> groups;
    std::deque<std::string> texts;  // a deque, so that references stay valid
    std::deque<bool> switches;
};

}  // namespace Quenvel
