#pragma once

#include <optional>
#include <string>
#include <vector>

#include "chats/content/chat_script.h"

namespace Quenvel {

// The next step of a chat.
struct ChatStep {
    enum Kind {
        Line,     // a text message from the character; already added to the history
        Photo,    // a photo from the character; already added to the history
        Answers,  // the player has to answer
        Sleep,    // the character sleeps until the next chapter
        Ended,    // there are no more chapters yet
    };
    Kind kind = Ended;
    const ChatDialogNode* node = nullptr;
    std::size_t message = 0;  // index in the history
    std::vector<ChatDialogChoiceNode> answers;
    DateTime wakes;
    int wakePrice = 0;
};

// The logic of a chat, without its screen: determines the next step from the scripts and the player's history. Each
// step is saved in the player's data at once, so that the player can leave the chat at any time and continue it later.
//     const ChatStep step = chat.Next();
//     if (step.kind == ChatStep::Answers) chat.Answer(step.answers.front());
class ChatRunner {
  public:
    ChatRunner(const ChatScripts& chatScripts, ChatsData& chatsData) : scripts(chatScripts), data(chatsData) {}

    ChatStep Next();
    // Adds the answer to the history and returns its index there.
    std::size_t Answer(const ChatDialogChoiceNode& answer);
    // Ends the character's sleep.
    void Wake() { data.SetCurrentSleep(Id(), DateTime().ToText()); }
    // For testers: continues at this message.
    void JumpTo(int toChapter, int id = firstId) { jump = Jump{toChapter, id}; }

    int Chapter() const { return chapter; }
    int MessageId() const { return messageId; }            // the current message
    float GetCurrentProgress() const { return progress; }  // of the chapter, 0 to 1
    bool HasEnded() const;
    // The text for the list of chats: the last message, or the one before it if the last one is a photo.
    std::string PreviewText() const;

  private:
    static constexpr int firstId = 100;  // of each chapter
    struct Position {
        int chapter = 1;
        const ChatDialogNode* node = nullptr;  // nullptr: the chapter ends here
        int skipped = 0;                       // number of gaps and of messages that can't be shown
        bool IsEnd() const { return !node || node->chatType == ChatDialogType::End; }
    };
    struct Jump {
        int chapter, id;
    };

    const std::string& Id() const { return scripts.character.Id; }
    const std::vector<ChatMessageData>& History() const { return data.GetChatDataById(Id()).ChatsMessagesData; }
    bool IsLast(int ofChapter) const { return ofChapter >= static_cast<int>(scripts.chapters.size()); }
    Position FindPosition() const;
    Position FindShownFrom(int inChapter, int id) const;
    std::optional<DateTime> UpdateSleep(int minutes);
    std::size_t Add(const ChatDialogNode& node, int price, const std::string& choiceId, const std::string& resourceId);
    void CountProgress(const Position& position);

    const ChatScripts& scripts;
    ChatsData& data;
    const ChatDialogNode* question = nullptr;
    int chapter = 0;
    int messageId = 0;
    int skipped = 0;
    float progress = 0;
    std::optional<Jump> jump;
};

}  // namespace Quenvel
