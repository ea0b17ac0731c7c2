#include "engine/storage/device_settings.h"

#include <spdlog/spdlog.h>

#include <utility>

#include "engine/loop/frame_loop.h"

namespace Quenvel {

DeviceSettings::DeviceSettings(std::filesystem::path in) : file(std::move(in)) {
    try {
        Load();
    } catch (const DatabaseError& error) {
        Recover(error);
    }
    FrameLoop::Get().During(Phase::EndOfFrame).Connect(this, [this](double) { Flush(); });
}

DeviceSettings::~DeviceSettings() { Flush(); }

void DeviceSettings::Load() {
    database.emplace(file);
    database->Run("CREATE TABLE IF NOT EXISTS setting (key TEXT PRIMARY KEY, value) WITHOUT ROWID");
    for (Rows rows = database->Query("SELECT key, value FROM setting"); rows.Next();) {
        const std::string key(rows.Text(0));
        if (changed.contains(key)) continue;
        switch (rows.KindOf(1)) {
            case Rows::Kind::Integer: values[key] = static_cast<int>(rows.Integer(1)); break;
            case Rows::Kind::Real: values[key] = rows.Real(1); break;
            default: values[key] = std::string(rows.Text(1));
        }
    }
}

// Closes the database; the next flush opens it again. If the file is damaged, that flush writes all the known values to
// a new one.
void DeviceSettings::Recover(const DatabaseError& error) {
    if (!std::exchange(isFailing, true)) spdlog::error("Cannot access the device settings: {}", error.what());
    database.reset();
    if (error.IsDamaged()) try {
            spdlog::warn("The damaged device settings were renamed to {}", Database::MoveAside(file).string());
            for (const auto& [key, value] : values) changed.insert(key);
        } catch (const std::exception& failure) {
            spdlog::error("Cannot rename the damaged device settings: {}", failure.what());
        }
}

template <class T>
const T* DeviceSettings::Find(std::string_view key) const {
    const auto found = values.find(key);
    return found == values.end() ? nullptr : std::get_if<T>(&found->second);
}

std::string DeviceSettings::GetText(std::string_view key, std::string_view fallback) const {
    const std::string* const text = Find<std::string>(key);
    return text ? *text : std::string(fallback);
}

int DeviceSettings::GetInt(std::string_view key, int fallback) const {
    const int* const number = Find<int>(key);
    return number ? *number : fallback;
}

double DeviceSettings::GetDouble(std::string_view key, double fallback) const {
    if (const int* const whole = Find<int>(key)) return *whole;
    const double* const number = Find<double>(key);
    return number ? *number : fallback;
}

void DeviceSettings::Put(std::string_view key, Value value) {
    const auto [place, isNew] = values.try_emplace(std::string(key));
    if (!isNew && place->second == value) return;
    place->second = std::move(value);
    changed.insert(place->first);
}

void DeviceSettings::Remove(std::string_view key) {
    const auto found = values.find(key);
    if (found == values.end()) return;
    changed.insert(found->first);
    values.erase(found);
}

void DeviceSettings::RemoveAll() {
    for (const auto& [key, value] : values) changed.insert(key);
    values.clear();
}

bool DeviceSettings::Flush() {
    if (changed.empty()) return true;
    try {
        if (!database) Load();
        Transaction transaction(*database);
        for (const std::string& key : changed) {
            if (const auto found = values.find(key); found == values.end())
                database->Run("DELETE FROM setting WHERE key = ?", key);
            else
                std::visit(
                    [&](const auto& value) {
                        database->Run("INSERT OR REPLACE INTO setting VALUES (?, ?)", key, value);
                    },
                    found->second);
        }
        transaction.Commit();
        changed.clear();
        isFailing = false;
    } catch (const DatabaseError& error) {
        Recover(error);
    }
    return !isFailing;
}

}  // namespace Quenvel
