#pragma once

#include <boost/json.hpp>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace Quenvel {

// The parameters of one event for the cloud analytics: texts and numbers in the order of adding. A name may stand
// twice.
class AnalyticsParameters {
  public:
    using List = std::vector<std::pair<std::string, boost::json::value>>;

    void Add(std::string_view name, boost::json::value value) {
        map[name] = value;
        list.emplace_back(name, std::move(value));
    }
    // Only when the name is new.
    bool TryAdd(std::string_view name, boost::json::value value) {
        if (map.contains(name)) return false;
        Add(name, std::move(value));
        return true;
    }

    const List& ToParameterList() const { return list; }
    // Under each name the value added last.
    const boost::json::object& ToParameterDictionary() const { return map; }

  private:
    List list;
    boost::json::object map;
};

}  // namespace Quenvel
