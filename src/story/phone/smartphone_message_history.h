#pragma once

#include <optional>
#include <string>
#include <vector>

#include "story/dialogue/dialog_line.h"

namespace Quenvel {

class GameBook;
class ScriptText;

// A text or a photo in a chat, and its position in the story.
struct ChatMessage {
    std::string text;
    std::string speakerId;
    std::optional<PhotoMessageData> photo;
    int chapter = 0;
    int position = 0;
    bool isLeftOver = false;  // a photo that stayed when the player went back; the story may send it again
    bool HasPicture() const { return photo && !photo->TextOnly; }
    bool operator==(const ChatMessage&) const = default;
};
BOOST_DESCRIBE_STRUCT(ChatMessage, (), (text, speakerId, photo, chapter, position, isLeftOver))

// The owner of the phone, and the person or group on the other side. Both IDs are empty if no script has started a
// chat.
struct PhoneChat {
    std::string ownerId;
    std::string interlocutorId;
};

// The chat history of each book, which is stored on this device only.
namespace SmartphoneMessageHistory {

void SetCurrentChat(const std::string& bookId, const std::string& ownerId, const std::string& interlocutorId);
// Returns the chat that was started last. If this device doesn't know it, returns the first chat of the open chapter,
// provided that the player has reached it.
PhoneChat GetCurrentChat(const GameBook& book, const ScriptText& script);

// Returns the messages before the player's position, and the photos that stayed when the player went back. The story
// sends everything else again, including the current message.
std::vector<ChatMessage> Load(const GameBook& book, const PhoneChat& chat);
void Save(const std::string& bookId, const PhoneChat& chat, const std::vector<ChatMessage>& messages);

// Called when the player has gone back. Removes the messages after the player's position, except photos.
void RollBack(const GameBook& book);
void ClearBook(const std::string& bookId);

}  // namespace SmartphoneMessageHistory

}  // namespace Quenvel
