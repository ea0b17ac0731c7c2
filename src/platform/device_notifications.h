#pragma once

#include <filesystem>
#include <map>
#include <optional>
#include <string>

#include "engine/current.h"
#include "engine/events/signal.h"
#include "engine/text/date_time.h"
#include "engine/text/json.h"

namespace Quenvel {

struct DeviceNotification {
    std::string title;
    std::string text;
    DateTime fireTime;
    std::string smallIcon;
    std::string largeIcon;
    std::string color;
};
BOOST_DESCRIBE_STRUCT(DeviceNotification, (), (title, text, fireTime, smallIcon, largeIcon, color))

// Notifications that the device shows while the game is closed. This stand-in only stores them in a file, by their IDs.
class DeviceNotifications : public Current<DeviceNotifications>, public Owner {
  public:
    explicit DeviceNotifications(std::filesystem::path path);
    ~DeviceNotifications();

    // Whether the player allows notifications. A real device asks the player and stores the decision.
    bool AreAllowed() const { return kept.areAllowed; }
    void Allow();

    // A channel is a group of notifications that the player can mute in the device's settings.
    bool HasChannel(const std::string& id) const { return kept.channels.contains(id); }
    void RegisterChannel(const std::string& id, const std::string& name, const std::string& description);

    enum class Status { Unknown, Scheduled, Delivered, Unavailable };
    Status StatusOf(int id) const;
    int Send(DeviceNotification notification);           // returns its ID
    void Send(int id, DeviceNotification notification);  // replaces an existing one
    void Cancel(int id);
    void RemoveDisplayed();
    const std::map<int, DeviceNotification>& All() const { return kept.notifications; }

    struct Opened {
        int id = 0;
        std::string title;
        std::string text;
    };
    std::optional<Opened> tappedNotification;  // the notification that the player tapped to start the program
    std::optional<Status> forced;              // the result of `StatusOf` in tests

    struct Kept {
        std::map<std::string, std::string> channels;  // names by ID
        std::map<int, DeviceNotification> notifications;
        int lastId = 0;
        bool areAllowed = false;
    };

  private:
    void Write();  // at the end of the frame, since many reminders are scheduled together

    const std::filesystem::path file;
    Kept kept;
    bool isChanged = false;
};
BOOST_DESCRIBE_STRUCT(DeviceNotifications::Kept, (), (channels, notifications, lastId, areAllowed))

}  // namespace Quenvel
