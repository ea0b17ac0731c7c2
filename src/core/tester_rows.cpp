#include "core/tester_rows.h"

#include <algorithm>

namespace Quenvel {

void TesterRows::Add(TesterRow row) {
    std::vector<TesterRow>& group = groups[row.group];
    group.insert(std::ranges::upper_bound(group, row.order, {}, &TesterRow::order), std::move(row));
}

const std::string& TesterRows::AddText(std::string group, int order, std::string name, std::string value) {
    std::string& text = texts.emplace_back(std::move(value));
    Add({.group = std::move(group),
         .order = order,
         .name = std::move(name),
         .kind = TesterRow::Kind::Text,
         .get = [&text] { return text; },
         .set = [&text](const std::string& written) { text = written; }});
    return text;
}

const std::string& TesterRows::AddChoice(std::string group, int order, std::string name,
                                         std::vector<std::string> choices, std::string value) {
    std::string& text = texts.emplace_back(std::move(value));
    Add({.group = std::move(group),
         .order = order,
         .name = std::move(name),
         .kind = TesterRow::Kind::Choice,
         .get = [&text] { return text; },
         .set = [&text](const std::string& chosen) { text = chosen; },
         .choices = std::move(choices)});
    return text;
}

const bool& TesterRows::AddSwitch(std::string group, int order, std::string name, bool isOn) {
    bool& value = switches.emplace_back(isOn);
    AddSwitch(
        std::move(group), order, std::move(name), [&value] { return value; }, [&value](bool on) { value = on; });
    return value;
}

void TesterRows::AddSwitch(std::string group, int order, std::string name, std::function<bool()> get,
                           std::function<void(bool)> set) {
    Add({.group = std::move(group),
         .order = order,
         .name = std::move(name),
         .kind = TesterRow::Kind::Switch,
         .get = [get = std::move(get)] { return std::string(get() ? "1" : "0"); },
         .set = [set = std::move(set)](const std::string& value) { set(value == "1"); }});
}

}  // namespace Quenvel
