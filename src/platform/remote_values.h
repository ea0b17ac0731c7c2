#pragma once

#include <boost/json/value.hpp>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "engine/current.h"
#include "engine/loop/task.h"

namespace Quenvel {

// Values that the developers set remotely, by name. They are the server's configuration or, without a server, a JSON
// object at a URL. Members of the object that aren't texts are returned as JSON text. The last fetched values are kept
// in the device's settings.
class RemoteValues : public Current<RemoteValues> {
  public:
    explicit RemoteValues(std::string url) : address(std::move(url)) {}

    // Fetches the values for the next call of `Activate`, in this run or a later one. Throws on failure.
    Task<> Fetch();
    // Whether values have been fetched, in this run or an earlier one.
    bool HaveBeenFetched() const { return LastFetched().has_value(); }
    // From now on, `GetText` returns the values that were fetched last.
    void Activate() { values = LastFetched().value_or(Values()); }
    std::string GetText(std::string_view name) const;  // empty if not set

    // Functions for values that change regularly, by name. They are used for names that aren't set.
    std::map<std::string, std::function<std::string()>, std::less<>> planned;

  private:
    using Values = std::map<std::string, std::string, std::less<>>;
    Task<boost::json::value> Download() const;
    static std::optional<Values> LastFetched();
    const std::string address;
    Values values;
};

}  // namespace Quenvel
