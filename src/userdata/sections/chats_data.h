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
    std::optional<std::vector<int>> ActiveEmojiIndexes;  // the emojis on offer until one is chosen
    bool Unblured = false;
};
BOOST_DESCRIBE_STRUCT(ChatMessageData, (),
                      (Id, Chapter, ChoiceId, Price, ResourceId, EmojiIndex, ActiveEmojiIndexes, Unblured))

struct ChatsSavedData {
    std::string Id;
    int CurrentChapter = 1;
    std::string CurrentSleep;  // when the character wakes up; empty if awake
    bool HasNewMessage = false;
    std::vector<ChatMessageData> ChatsMessagesData;
};
BOOST_DESCRIBE_STRUCT(ChatsSavedData, (), (Id, CurrentChapter, CurrentSleep, HasNewMessage, ChatsMessagesData))

// A character that the player can chat with.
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

// The history of the chats, and the characters that the player has chosen. Change messages only through these
// functions, which save the history. A reference to a message is valid until the next one is added or another device's
// changes are merged.
class ChatsData : public Section {
  public:
    using Section::Section;

    Stored<std::vector<ChatsSavedData>, AsJsonText> chatsHistory{this, "ChatsHistory"};
    Signal<> ChangedElsewhere;  // raised when changes from another device were merged into this section
    void LoadChanges(const json::value& before, const json::value& now) override;
    ChatsSavedData& GetChatDataById(const std::string& chatId);  // creates missing data
    ChatMessageData& AddMessage(const std::string& chatId, int messageId, int chapter, int price,
                                const std::string& choiceId, const std::string& resourceId);
    void AddEmojiIndex(ChatMessageData& message, int index);
    void AddChosenEmojiIndex(ChatMessageData& message, int index);
    void AddActiveEmojiIndexes(ChatMessageData& message, std::vector<int> indexes);
    void AddUnblured(ChatMessageData& message);
    void SetHasNewMessage(const std::string& chatId, bool hasNew);
    void SetCurrentSleep(const std::string& chatId, const std::string& wakeTime);  // the next message ends the sleep
    bool GetHasNewMessage(const std::string& chatId) { return GetChatDataById(chatId).HasNewMessage; }
    bool IfChatListHasNewMessages() const;
    void ResetAllData();

    // Whether the player has reached the end of the chat's last available chapter. Set by src/app/connect, as it
    // depends on the chat's scripts.
    std::function<Task<bool>(std::string chatId)> hasChatEnded;
    Task<bool> IsChatSleeping(std::string chatId);

    Stored<std::vector<ChatData>> usedChats{this, "UsedChats"};
    void AddUsedChat(ChatData chat, bool accepted);

    Stored<std::string> userChatsName{this, "UserChatsName"};
    Stored<bool> startingDiamondsGiven{this, "StartingDiamondsGiven"};
};

}  // namespace Quenvel
