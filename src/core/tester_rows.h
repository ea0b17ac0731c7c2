#pragma once

#include <deque>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "core/game.h"

namespace Quenvel {

// Something that testers can do or set: a button, or a value as a text. A switch says "1" and "0".
struct TesterRow {
    std::string group;  // the heading above it; rows of a group stand together
    int order = 0;
    std::string name;
    std::function<void()> run{};

    enum class Kind { Button, Text, Switch, Choice };
    Kind kind = Kind::Button;
    std::function<std::string()> get{};
    std::function<void(const std::string&)> set{};
    std::vector<std::string> choices{};
    std::function<bool()> isThere{};  // always without
};

// All of them. Each room adds its own where it is connected, below src/app/connect:
//     TesterRows& rows = Game::The<TesterRows>();
//     rows.Add({"SPIN_WHEEL", 0, "AddSpinRotates", [] { UserData::Get().dailySpinData.additionalSpin.Add(1); }});
//     const std::string& count = rows.AddText("MOTIVATION_POINTS", 0, "PointCount", "10");
//     rows.Add({"MOTIVATION_POINTS", 2, "AddPoints", [&count] { … ParseInt(count) … }});
// The groups "Cloud", "Device" and "Ads" have pages of their own; "Now" stands at the upper edge of the screen, for as
// long as each row is there; "Advanced" shows only to those who know how.
class TesterRows {
  public:
    void Add(TesterRow row);

    // Values that nothing but other rows and the feature itself read. They last as long as the run and are not kept.
    const std::string& AddText(std::string group, int order, std::string name, std::string value = {});
    const std::string& AddChoice(std::string group, int order, std::string name, std::vector<std::string> choices,
                                 std::string value);
    const bool& AddSwitch(std::string group, int order, std::string name, bool isOn = false);
    // A switch for something that is kept elsewhere.
    void AddSwitch(std::string group, int order, std::string name, std::function<bool()> get,
                   std::function<void(bool)> set);

    const std::map<std::string, std::vector<TesterRow>>& Groups() const { return groups; }

  private:
    std::map<std::string, std::vector<TesterRow>> groups;
    std::deque<std::string> texts;  // stay where they are
    std::deque<bool> switches;
};

}  // namespace Quenvel
