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

struct PhoneNotification {
    std::string title;
    std::string text;
    DateTime fireTime;
    std::string smallIcon;
    std::string largeIcon;
    std::string color;
};
BOOST_DESCRIBE_STRUCT(PhoneNotification, (), (title, text, fireTime, smallIcon, largeIcon, color))

// What a phone shows while the game is closed. This machine only keeps it in a file, by the phone's own numbers.
class PhoneNotifications : public Current<PhoneNotifications>, public Owner {
  public:
    explicit PhoneNotifications(std::filesystem::path itsFile);
    ~PhoneNotifications();

    // Whether the player lets the game ring. A phone asks, and keeps the answer.
    bool AreAllowed() const { return kept.areAllowed; }
    void Allow();

    // A channel is what the player can silence in the phone's settings.
    bool HasChannel(const std::string& id) const { return kept.channels.contains(id); }
    void RegisterChannel(const std::string& id, const std::string& name, const std::string& description);

    enum class Status { Unknown, Scheduled, Delivered, Unavailable };
    Status StatusOf(int id) const;
    int Send(PhoneNotification notification);           // yields its number
    void Send(int id, PhoneNotification notification);  // also in place of a scheduled one
    void Cancel(int id);
    void RemoveDisplayed();
    const std::map<int, PhoneNotification>& All() const { return kept.notifications; }

    struct Opened {
        int id = 0;
        std::string title;
        std::string text;
    };
    std::optional<Opened> openedFrom;  // whose tap opened the program
    std::optional<Status> forced;      // so that a test can have the phone know nothing

    struct Kept {
        std::map<std::string, std::string> channels;  // names, by id
        std::map<int, PhoneNotification> notifications;
        int lastId = 0;
        bool areAllowed = false;
    };

  private:
    void Write();  // with each frame's end: a row of reminders comes at once

    const std::filesystem::path file;
    Kept kept;
    bool isChanged = false;
};
BOOST_DESCRIBE_STRUCT(PhoneNotifications::Kept, (), (channels, notifications, lastId, areAllowed))

}  // namespace Quenvel
