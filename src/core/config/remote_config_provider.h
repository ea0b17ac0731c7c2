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
#include "engine/events/signal.h"
#include "engine/loop/task.h"
#include "engine/text/json.h"

namespace Quenvel {

// Where a player came from. Values may differ by it.
struct Audience {
    bool isMarketing = false;      // through an advertisement
    bool isListedAddress = false;  // from one of the listed public addresses
    std::string mediaSource, campaign, creative;
};

// Published for each value when it is known which one holds.
struct RemoteValueLoadedEvent {
    std::string_view name, value;
};

// What is tuned from outside: switches, texts and records, as they were fetched, else as the defaults file has them.
//     if (RemoteConfigProvider::IsEnabled(keys::EnableChats)) …
//     const auto spins = RemoteConfigProvider::Get<AllSpinsData>(keys::DailySpinerDrop);
// A value is the same for everyone, or a table by media source and campaign, or it names its audiences:
//     {"complex_config_data": {"ip": …, "organic": …, "marketing": …, "default": …,
//                              "marketing_filter": {media source: {campaign: {creative: …}}}}}
class RemoteConfigProvider {
  public:
    explicit RemoteConfigProvider(const std::filesystem::path& defaults = Game::Content() /
                                                                          "config/remote_defaults.json");

    // The running game's. When none runs, everything is off and none.
    static bool IsEnabled(RemoteKey key);
    template <class T>
    static std::optional<T> Get(RemoteKey key);
    template <class T>
    static T GetOrDefault(RemoteKey key) {
        return Get<T>(key).value_or(T());
    }
    static std::map<std::string, float> GetPriceForSegmentation();

    // The book that the player's campaign advertises: its name ends with the id. Empty when there is none.
    std::string GetCampaignBookId(const std::vector<std::string>& bookIds) const;

    std::function<Audience()> audience;                             // asked when a value differs by it
    std::function<std::string(std::string_view name)> testerValue;  // a tester's own text; empty: none

    // Takes over what the service has, and yields whether it could be asked. `Loaded` follows in the next frame, and
    // never when the earlier values stay.
    Task<bool> Fetch();
    Signal<> Loaded;

    // For the tools of testers: all keys, the oldest first; the text that holds now; another one until the next load.
    std::vector<RemoteKey> Keys() const;
    const std::string& TextOf(RemoteKey key);
    void Override(RemoteKey key, std::string text);

  private:
    // A text and, once somebody has asked, what it says as JSON; null when it is none.
    struct Value {
        std::string text;
        std::optional<json::value> parsed;
        const json::value& Json();
    };
    struct Record {
        std::string name;
        Value fetched, byDefault;
        Value& InForce() { return fetched.text.empty() ? byDefault : fetched; }
    };
    struct Answers {
        std::vector<const json::value*> forPlayer;  // the best first
        Value* forEveryone = nullptr;
    };
    static std::vector<Value*> ValuesOf(RemoteKey key);  // where the first says nothing to this player, the next holds
    static Answers AnswersIn(Value& value);
    static std::optional<std::string> TextIn(Value& value);
    static std::optional<std::string> GetText(RemoteKey key);
    Record* Find(RemoteKey key);
    void Load();
    Task<> TellWhenLoaded();

    std::vector<Record> records;
    Tasks loading;
};

template <class T>
std::optional<T> RemoteConfigProvider::Get(RemoteKey key) {
    if constexpr (std::is_same_v<T, std::string>) return GetText(key);
    for (Value* const value : ValuesOf(key)) {
        const Answers answers = AnswersIn(*value);
        for (const json::value* const answer : answers.forPlayer) try {
                return FromJson<T>(*answer);
            } catch (const JsonError&) {  // a plain value that only looks like a table of audiences
            }
        if (answers.forEveryone && !answers.forEveryone->Json().is_null())
            if (std::optional<T> read = TryFromJson<T>(answers.forEveryone->Json(), key.name)) return read;
    }
    return std::nullopt;
}

}  // namespace Quenvel
