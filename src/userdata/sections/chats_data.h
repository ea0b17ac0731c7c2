#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "userdata/stored.h"

namespace Quenvel {

// One message that the player has seen.
struct ChatMessageData {
    int Id = 0;
    int Chapter = 0;
    std::string ChoiceId;
    int Price = 0;
    std::string ResourceId;
    int EmojiIndex = -1;
    std::optional<std::vector<int>> ActiveEmojiIndexes;  // offered, until one is chosen
    bool Unblured = false;
};
BOOST_DESCRIBE_STRUCT(ChatMessageData, (),
                      (Id, Chapter, ChoiceId, Price, ResourceId, EmojiIndex, ActiveEmojiIndexes, Unblured))

struct ChatsSavedData {
    std::string Id;
    int CurrentChapter = 1;
    std::string CurrentSleep;  // when the character wakes; empty: awake
    bool HasNewMessage = false;
    std::vector<ChatMessageData> ChatsMessagesData;
};
BOOST_DESCRIBE_STRUCT(ChatsSavedData, (), (Id, CurrentChapter, CurrentSleep, HasNewMessage, ChatsMessagesData))

// Someone to chat with.
struct ChatData {
    std::string Id;
    std::string Name;
    std::string FullName;
    std::string Description;
    int Zodiac = 0;  // 0 Aries to 11 Pisces
    int ChaptersCount = 0;
    int Rating = 0;
    bool Accepted = false;
};
BOOST_DESCRIBE_STRUCT(ChatData, (), (Id, Name, FullName, Description, Zodiac, ChaptersCount, Rating, Accepted))

// What was said in the chats and whom the player took. Messages are changed through these operations, which write the
// history; a reference to one holds until the next message is added.
class ChatsData : public Section {
  public:
    using Section::Section;

    Stored<std::vector<ChatsSavedData>, AsJsonText> chatsHistory{this, "ChatsHistory"};
    ChatsSavedData& GetChatDataById(const std::string& chatId);  // makes a missing one
    ChatMessageData& AddMessage(const std::string& chatId, int messageId, int chapter, int price,
                                const std::string& choiceId, const std::string& resourceId);
    void AddEmojiIndex(ChatMessageData& message, int index);
    void AddChosenEmojiIndex(ChatMessageData& message, int index);
    void AddActiveEmojiIndexes(ChatMessageData& message, std::vector<int> indexes);
    void AddUnblured(ChatMessageData& message);
    void SetHasNewMessage(const std::string& chatId, bool hasNew);
    void SetCurrentSleep(const std::string& chatId, const std::string& wakes);  // until the next message
    bool GetHasNewMessage(const std::string& chatId) { return GetChatDataById(chatId).HasNewMessage; }
    bool IfChatListHasNewMessages() const;
    void ResetAllData();

    // Whether the chat has run out of chapters at its last message. The chats' scripts know.
    std::function<Task<bool>(std::string chatId)> hasChatEnded;
    Task<bool> IsChatSleeping(std::string chatId);

    Stored<std::vector<ChatData>> usedChats{this, "UsedChats"};
    void AddUsedChat(ChatData chat, bool accepted);

    Stored<std::string> userChatsName{this, "UserChatsName"};
    Stored<bool> startingDiamondsGiven{this, "StartingDiamondsGiven"};
};

}  // namespace Quenvel
