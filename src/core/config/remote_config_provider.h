#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/config/remote_keys.h"
#include "core/game.h"
#include "engine/loop/task.h"
#include "engine/text/json.h"

namespace Quenvel {

// Where a player came from. Remote values may depend on it.
struct Audience {
    bool isMarketing = false;      // through an ad
    bool isListedAddress = false;  // from one of the listed public addresses
    std::string mediaSource, campaign, creative;
};

// Published at the start, for each key with its value in this run.
struct RemoteValueLoadedEvent {
    std::string_view name, value;
};

// The remote configuration: switches, texts and records. The start applies it, and values that arrive later wait for
// the next start. Keys that the service doesn't set, or whose value is invalid, have the value of the defaults file.
//     if (RemoteConfigProvider::IsEnabled(keys::EnableChats)) …
//     const auto spins = RemoteConfigProvider::Get<AllSpinsData>(keys::DailySpinerDrop);
// A value is the same for all players, or a table by media source and campaign, or an object that lists audiences:
//     {"complex_config_data": {"ip": …, "organic": …, "marketing": …, "default": …,
//                              "marketing_filter": {media source: {campaign: {creative: …}}}}}
class RemoteConfigProvider : public Singleton<RemoteConfigProvider> {
  public:
    explicit RemoteConfigProvider(const std::filesystem::path& defaults = Game::Content() /
                                                                          "config/remote_defaults.json");

    // The configuration of the running game. Without a game, all switches are off and all values nullopt.
    static bool IsEnabled(RemoteKey key);
    template <class T>
    static std::optional<T> Get(RemoteKey key);
    using Singleton::Get;
    template <class T>
    static T GetOrDefault(RemoteKey key) {
        return Get<T>(key).value_or(T());
    }
    static std::map<std::string, float> GetPriceForSegmentation();

    // The book that the player's campaign advertises: the campaign's name ends with the book's ID. Empty if there is
    // none.
    std::string GetCampaignBookId(const std::vector<std::string>& bookIds) const;

    std::function<Audience()> audience;                             // called when a value depends on the audience
    std::function<std::string(std::string_view name)> testerValue;  // replaces the fetched value unless it is empty

    // Fetches the values for the next call of `Activate`, in this run or a later one. Failures are only logged.
    static Task<> Fetch();
    // Applies the values that were fetched last. Called once in each run, before the other services start.
    void Activate();

    // For the testers' tools. Keys have the order of the defaults file. `Override` lasts until the game ends.
    std::vector<RemoteKey> Keys() const;
    const std::string& TextOf(RemoteKey key);
    void Override(RemoteKey key, std::string_view text);

  private:
    // A text, and its JSON once it has been parsed. Invalid JSON becomes null.
    struct Value {
        std::string text;
        std::optional<json::value> parsed;
        const json::value& Json();
    };
    struct Record {
        std::string name;
        Value fetched, defaultValue;
        Value& Active() { return fetched.text.empty() ? defaultValue : fetched; }
    };
    static std::vector<Value*> ValuesOf(RemoteKey key);  // the fetched value, if there is one, and the default
    static std::vector<const json::value*> FindCandidates(Value& value);  // what may apply to the player, best first
    static std::optional<std::string> TextIn(Value& value);
    static std::optional<std::string> GetText(RemoteKey key);
    Record* Find(RemoteKey key);

    std::vector<Record> records;
};

template <class T>
std::optional<T> RemoteConfigProvider::Get(RemoteKey key) {
    if constexpr (std::is_same_v<T, std::string>) return GetText(key);
    for (Value* const value : ValuesOf(key)) {
        std::string problem;  // of the best candidate
        for (const json::value* const candidate : FindCandidates(*value)) try {
                return FromJson<T>(*candidate);
            } catch (const JsonError& error) {
                if (problem.empty()) problem = error.what();
            }
        if (!problem.empty()) spdlog::error("{}: {}", key.name, problem);
    }
    return std::nullopt;
}

}  // namespace Quenvel
