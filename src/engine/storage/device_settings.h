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

// Small values that belong to this device, by key. They live in memory; what a frame changed is in the file at the
// frame's end, all of it or, after a kill, nothing.
//     DeviceSettings::Get().Set("MusicVolume", 0.5);
//     const double volume = DeviceSettings::Get().GetDouble("MusicVolume", 1);
class DeviceSettings : public Current<DeviceSettings>, public Owner {
  public:
    // A broken file is put aside; what could be read of it goes on.
    explicit DeviceSettings(std::filesystem::path file);
    ~DeviceSettings();

    // The fallback also stands in for a value of another kind; whole numbers are real ones too.
    std::string GetText(std::string_view key, std::string_view fallback = "") const;
    int GetInt(std::string_view key, int fallback = 0) const;
    double GetDouble(std::string_view key, double fallback = 0) const;
    bool Has(std::string_view key) const { return values.contains(key); }

    void Set(std::string_view key, std::string_view text) { Put(key, std::string(text)); }
    void Set(std::string_view key, int number) { Put(key, number); }
    void Set(std::string_view key, double number) { Put(key, number); }
    void Remove(std::string_view key);
    void RemoveAll();

    // For what must not wait for the end of the frame. False: not on the disk, and tried again with the next frame.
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
    std::set<std::string, std::less<>> changed;  // keys whose value, or absence, is not in the file
    bool isFailing = false;                      // said once, tried again in every frame
};

}  // namespace Quenvel
