#pragma once

#include <optional>
#include <string>
#include <vector>

#include "story/dialogue/dialog_line.h"

namespace Quenvel {

class GameBook;
class ScriptText;

// Something that was written or sent, and where in the story.
struct ChatMessage {
    std::string text;
    std::string speakerId;
    std::optional<PhotoMessageData> photo;
    int chapter = 0;
    int position = 0;
    bool operator==(const ChatMessage&) const = default;
};
BOOST_DESCRIBE_STRUCT(ChatMessage, (), (text, speakerId, photo, chapter, position))

// Whose phone it is, and the person or group on the other side. Two empty names: no script has begun a chat.
struct PhoneChat {
    std::string ownerId;
    std::string interlocutorId;
};

// What was said in the chats of each book, kept on this device.
namespace SmartphoneMessageHistory {

void SetCurrentChat(const std::string& bookId, const std::string& ownerId, const std::string& interlocutorId);
// The one that was begun last; if this device doesn't know, the first of the chapter that the reader has come to.
PhoneChat GetCurrentChat(const GameBook& book, const ScriptText& script);

// The messages up to the reader's place: whoever left at a line, or went back to it, hears it again, and what followed.
// Only photos stay.
std::vector<ChatMessage> Load(const GameBook& book, const PhoneChat& chat);
bool IsAhead(const GameBook& book, const ChatMessage& message);  // of the reader's place
void Save(const std::string& bookId, const PhoneChat& chat, const std::vector<ChatMessage>& messages);

// The reader has gone back to an earlier place. What came after it was never said; only photos stay.
void RollBack(const GameBook& book);
void ClearBook(const std::string& bookId);

}  // namespace SmartphoneMessageHistory

}  // namespace Quenvel
