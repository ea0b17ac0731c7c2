#pragma once

#include <boost/json/value.hpp>
#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "engine/current.h"
#include "engine/loop/task.h"

namespace Quenvel {

// Values that the developers set remotely, by name. They are the server's configuration or, without a server, a JSON
// object at a URL. Members of the object that aren't texts are returned as JSON text.
class RemoteValues : public Current<RemoteValues> {
  public:
    explicit RemoteValues(std::string url) : address(std::move(url)) {}

    // If fetching fails, throws and keeps the earlier values.
    Task<> FetchAndActivate();
    std::string GetText(std::string_view name) const;  // empty if not set

    // Functions for values that change regularly, by name. They are used for names that aren't set.
    std::map<std::string, std::function<std::string()>, std::less<>> planned;

  private:
    Task<boost::json::value> Fetch() const;
    const std::string address;
    std::map<std::string, std::string, std::less<>> values;
};

}  // namespace Quenvel
