#pragma once

#include <boost/json/value.hpp>
#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "engine/current.h"
#include "engine/loop/task.h"

namespace Quenvel {

// What the developers set from outside, by name: the server's configuration, or, where there is none, a JSON object at
// an address. Its members are texts, or JSON that is handed on as text.
class RemoteValues : public Current<RemoteValues> {
  public:
    explicit RemoteValues(std::string from) : address(std::move(from)) {}

    // Throws when nothing new can be had; then the earlier values stay.
    Task<> FetchAndActivate();
    std::string GetText(std::string_view name) const;  // empty: not set

    // What whoever runs the game sets anew from time to time, by name. Nobody does yet: it holds where nothing is set.
    std::map<std::string, std::function<std::string()>, std::less<>> planned;

  private:
    Task<boost::json::value> Fetch() const;
    const std::string address;
    std::map<std::string, std::string, std::less<>> values;
};

}  // namespace Quenvel
