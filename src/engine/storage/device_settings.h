#pragma once

#include <filesystem>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <variant>

#include "engine/current.h"
#include "engine/events/signal.h"
#include "engine/storage/database.h"

namespace Quenvel {

// Small settings of this device, by key. They are kept in memory. The changes of each frame are written at its end, in
// one transaction.
//     DeviceSettings::Get().Set("MusicVolume", 0.5);
//     const double volume = DeviceSettings::Get().GetDouble("MusicVolume", 1);
class DeviceSettings : public Current<DeviceSettings>, public Owner {
  public:
    // Renames a damaged file and keeps the values that could be read from it.
    explicit DeviceSettings(std::filesystem::path file);
    ~DeviceSettings();

    // Return the fallback if the key is missing or its value has another type. `GetDouble` accepts integers, too.
    std::string GetText(std::string_view key, std::string_view fallback = "") const;
    int GetInt(std::string_view key, int fallback = 0) const;
    double GetDouble(std::string_view key, double fallback = 0) const;
    bool Has(std::string_view key) const { return values.contains(key); }

    void Set(std::string_view key, std::string_view text) { Put(key, std::string(text)); }
    void Set(std::string_view key, int number) { Put(key, number); }
    void Set(std::string_view key, double number) { Put(key, number); }
    void Remove(std::string_view key);
    void RemoveAll();

    // Writes the changes immediately instead of at the end of the frame. Returns false if that fails; the next frame
    // tries again.
    bool Flush();

  private:
    using Value = std::variant<std::string, int, double>;
    void Put(std::string_view key, Value value);
    template <class T>
    const T* Find(std::string_view key) const;
    void Load();
    void Recover(const DatabaseError& error);

    const std::filesystem::path file;
    std::optional<Database> database;
    std::map<std::string, Value, std::less<>> values;
    std::set<std::string, std::less<>> changed;  // keys that were set or removed since the last write
    bool isFailing = false;                      // the error is logged once, though every frame retries
};

}  // namespace Quenvel
