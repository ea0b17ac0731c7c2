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
// the next start. Keys that the service doesn't set have the value of the defaults file.
//     if (RemoteConfigProvider::IsEnabled(keys::EnableChats)) …
//     const auto spins = RemoteConfigProvider::Get<AllSpinsData>(keys::DailySpinerDrop);
// A value is the same for all players, or a table by media source and campaign, or an object that lists audiences:
//     {"complex_config_data": {"ip": …, "organic": …, "marketing": …, "default": …,
//                              "marketing_filter": {media source: {campaign: {creative: …}}}}}
class RemoteConfigProvider {
  public:
    explicit RemoteConfigProvider(const std::filesystem::path& defaults = Game::Content() /
                                                                          "config/remote_defaults.json");

    // The configuration of the running game. Without a game, all switches are off and all values nullopt.
    static bool IsEnabled(RemoteKey key);
    template <class T>
    static std::optional<T> Get(RemoteKey key);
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
    struct Candidates {
        std::vector<const json::value*> forPlayer;  // the best match first
        Value* forEveryone = nullptr;
    };
    static std::vector<Value*> ValuesOf(RemoteKey key);  // the fetched value, if there is one, and the default
    static Candidates FindCandidates(Value& value);
    static std::optional<std::string> TextIn(Value& value);
    static std::optional<std::string> GetText(RemoteKey key);
    Record* Find(RemoteKey key);

    std::vector<Record> records;
};

template <class T>
std::optional<T> RemoteConfigProvider::Get(RemoteKey key) {
    if constexpr (std::is_same_v<T, std::string>) return GetText(key);
    for (Value* const value : ValuesOf(key)) {
        const Candidates candidates = FindCandidates(*value);
        for (const json::value* const candidate : candidates.forPlayer) try {
                return FromJson<T>(*candidate);
            } catch (const JsonError&) {
                // The value may be a plain object instead of a table of campaigns. If it isn't, only its invalid parts
                // are skipped.
                if (!candidates.forEveryone)
                    if (std::optional<T> read = TryFromJson<T>(*candidate, key.name)) return read;
            }
        if (candidates.forEveryone && !candidates.forEveryone->Json().is_null())
            if (std::optional<T> read = TryFromJson<T>(candidates.forEveryone->Json(), key.name)) return read;
    }
    return std::nullopt;
}

}  // namespace Quenvel
