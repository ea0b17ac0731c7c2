#include "platform/device_notifications.h"

#include <utility>

#include "engine/loop/frame_loop.h"
#include "engine/storage/files.h"

namespace Quenvel {

DeviceNotifications::DeviceNotifications(std::filesystem::path path) : file(std::move(path)) {
    try {
        kept = TryFromJson<Kept>(ReadFile(file).value_or("{}"), "notifications.json").value_or(Kept());
    } catch (const std::exception& error) {
        spdlog::error("The notifications can't be read: {}", error.what());
    }
    FrameLoop::Get().During(Phase::EndOfFrame).Connect(this, [this](double) { Write(); });
}

DeviceNotifications::~DeviceNotifications() { Write(); }

void DeviceNotifications::Write() {
    if (!std::exchange(isChanged, false)) return;
    try {
        WriteFile(file, ToJson(kept));
    } catch (const std::exception& error) {
        spdlog::error("The notifications are not saved: {}", error.what());
    }
}

void DeviceNotifications::Allow() {
    kept.areAllowed = true;
    isChanged = true;
}

void DeviceNotifications::RegisterChannel(const std::string& id, const std::string& name, const std::string&) {
    kept.channels[id] = name;
    isChanged = true;
}

DeviceNotifications::Status DeviceNotifications::StatusOf(int id) const {
    if (forced) return *forced;
    const auto known = kept.notifications.find(id);
    if (known == kept.notifications.end()) return Status::Unknown;
    return known->second.fireTime > FrameLoop::Get().Now() ? Status::Scheduled : Status::Delivered;
}

int DeviceNotifications::Send(DeviceNotification notification) {
    Send(++kept.lastId, std::move(notification));
    return kept.lastId;
}

void DeviceNotifications::Send(int id, DeviceNotification notification) {
    kept.notifications[id] = std::move(notification);
    isChanged = true;
}

void DeviceNotifications::Cancel(int id) {
    if (kept.notifications.erase(id) > 0) isChanged = true;
}

void DeviceNotifications::RemoveDisplayed() {
    const auto isDisplayed = [](const auto& entry) { return entry.second.fireTime <= FrameLoop::Get().Now(); };
    if (std::erase_if(kept.notifications, isDisplayed) > 0) isChanged = true;
}

}  // namespace Quenvel
