#include "ui/reminders/reminders.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/notifications.h"
#include "core/config/remote_config_provider.h"
#include "engine/loop/frame_loop.h"
#include "engine/storage/device_settings.h"
#include "platform/device_notifications.h"
#include "ui/localization/localization.h"
#include "ui/reminders/reminder_records.h"
#include "userdata/sections/common_data.h"

namespace Quenvel::Reminders {

namespace {

constexpr const char* channel = "com.quenvel.reminders";
constexpr int day = 24 * 3600;

// The IDs that this device assigned to notifications, by name. Stored on this device.
class Registry {
  public:
    using Ids = OrderedMap<std::string, int>;

    static Ids Read() {
        return TryFromJson<Ids>(DeviceSettings::Get().GetText(key, "{}"), "notification ids").value_or(Ids());
    }
    static void Write(const Ids& ids) { DeviceSettings::Get().Set(key, ToJson(ids)); }

  private:
    static constexpr const char* key = "android_local_notifications_scheduler_ids_saves";
};

DateTime FireTime(const PushNotificationData& data) {
    const DateTime now = FrameLoop::Get().Now();
    if (data.HoursForTrigger > 0) return now.PlusSeconds(3600.0 * data.HoursForTrigger);
    if (data.DaysForTrigger > 0) return now.PlusDays(data.DaysForTrigger);
    return now.PlusSeconds(data.SecondsForTrigger);
}

std::string SeriesName(const std::string& name, int place) { return fmt::format("{}_{}", name, place); }

}  // namespace

std::optional<PushNotificationData> Find(const std::string& name) {
    using Records = std::map<std::string, LocalNotificationRecord>;
    const auto records = RemoteConfigProvider::GetOrDefault<Records>(keys::NewLocalNotificationsData);
    const auto record = records.find(name);
    if (record == records.end()) {
        spdlog::info("There is no reminder {}", name);
        return std::nullopt;
    }
    return PushNotificationData{.ID = name,
                                .SecondsForTrigger = DelaySeconds(record->second, FrameLoop::Get().Now()),
                                .Body = Localization::Translate(record->second.BodyKey),
                                .Title = Localization::Translate(record->second.TitleKey)};
}

void Schedule(const std::string& name) {
    if (const auto data = Find(name)) Send(*data);
}

void ScheduleSeries(const std::string& name, int days) {
    auto data = Find(name);
    for (int i = 0; data && i < days; ++i, data->SecondsForTrigger += day) {
        data->ID = SeriesName(name, i);
        Send(*data);
    }
}

void CancelSeries(const std::string& name, int days) {
    for (int i = 0; i < days; ++i) Cancel(SeriesName(name, i));
}

void Send(const PushNotificationData& data) {
    if (data.SecondsForTrigger == -1 || data.Title.empty() || data.Body.empty())
        return spdlog::info("The reminder {} is not sent", data.ID);
    DeviceNotifications& device = DeviceNotifications::Get();
    if (!device.HasChannel(channel))
        device.RegisterChannel(channel, Localization::Translate("TXT_REMINDERS"),
                               Localization::Translate("TXT_REMINDERS_INFO"));
    DeviceNotification notification{.title = data.Title,
                                    .text = data.Body,
                                    .fireTime = FireTime(data),
                                    .smallIcon = data.SmallIcon,
                                    .largeIcon = data.LargeIcon,
                                    .color = data.Color};
    Registry::Ids ids = Registry::Read();
    if (const auto known = ids.find(data.ID); known != ids.end()) {
        const DeviceNotifications::Status status = device.StatusOf(known->second);
        if (status == DeviceNotifications::Status::Unavailable) return;
        if (status == DeviceNotifications::Status::Delivered) device.Cancel(known->second);
        device.Send(known->second, std::move(notification));
    } else {
        ids[data.ID] = device.Send(std::move(notification));
        Registry::Write(ids);
    }
}

void Cancel(const std::string& name) {
    Registry::Ids ids = Registry::Read();
    const auto known = ids.find(name);
    if (known == ids.end()) return;
    const int id = known->second;
    ids.erase(name);
    Registry::Write(ids);
    DeviceNotifications::Get().Cancel(id);
}

void ReportOpened() {
    const auto& opened = DeviceNotifications::Get().tappedNotification;
    if (!opened) return;
    std::string name = std::to_string(opened->id);
    for (const auto& [known, id] : Registry::Read())
        if (id == opened->id) {
            name = known;
            break;
        }
    AnalyticsSender::SendEvent(events::RespondedNotification(name, opened->title, opened->text));
}

}  // namespace Quenvel::Reminders
