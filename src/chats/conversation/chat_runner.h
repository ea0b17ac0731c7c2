#pragma once

#include <optional>
#include <string>
#include <vector>

#include "chats/content/chat_script.h"

namespace Quenvel {

// What comes next in a chat.
struct ChatStep {
    enum Kind {
        Line,     // the character has written this; it is part of the history now
        Photo,    // the same with a picture
        Answers,  // the player's turn
        Sleep,    // until the next chapter
        Ended,    // nobody knows yet how it goes on
    };
    Kind kind = Ended;
    const ChatDialogNode* node = nullptr;
    std::size_t message = 0;  // its place in the history
    std::vector<ChatDialogChoiceNode> answers;
    DateTime wakes;
    int wakePrice = 0;
};

// A conversation without its screen: finds from the scripts and from what was said how it goes on. All that it does is
// in the player's data at once, so whoever leaves comes back to the same place.
//     const ChatStep step = chat.Next();
//     if (step.kind == ChatStep::Answers) chat.Take(step.answers.front());
class ChatRunner {
  public:
    ChatRunner(const ChatScripts& itsScripts, ChatsData& playersData) : scripts(itsScripts), data(playersData) {}

    ChatStep Next();
    // Gives the answer's place in the history.
    std::size_t Take(const ChatDialogChoiceNode& answer);
    // The character has slept enough.
    void Wake() { data.SetCurrentSleep(Id(), DateTime().ToText()); }
    // For testers: goes on there.
    void JumpTo(int toChapter, int id) { jump = Jump{toChapter, id}; }

    int Chapter() const { return chapter; }
    int MessageId() const { return messageId; }            // that the chat is at
    float GetCurrentProgress() const { return progress; }  // of the chapter, 0 to 1
    bool HasEnded() const;
    bool HasGoneOnElsewhere() const { return History().size() != known; }  // with another phone
    // What the list says of the chat. A photo at its end is passed over.
    std::string LastWords() const;

  private:
    struct Place {
        int chapter = 1;
        const ChatDialogNode* node = nullptr;  // none: the chapter ends here
        int missed = 0;                        // messages that nobody sees
        bool IsEnd() const { return !node || node->chatType == ChatDialogType::End; }
    };
    struct Jump {
        int chapter, id;
    };

    const std::string& Id() const { return scripts.character.Id; }
    const std::vector<ChatMessageData>& History() const { return data.GetChatDataById(Id()).ChatsMessagesData; }
    bool IsLast(int ofChapter) const { return ofChapter >= static_cast<int>(scripts.chapters.size()); }
    Place FindPlace() const;
    Place GoOnFrom(int inChapter, int id) const;
    std::optional<DateTime> FindSleep(int minutes);
    std::size_t Add(const ChatDialogNode& node, int price, const std::string& choiceId, const std::string& resourceId);
    void CountProgress(const Place& place);

    const ChatScripts& scripts;
    ChatsData& data;
    std::size_t known = History().size();
    const ChatDialogNode* question = nullptr;
    int chapter = 0;
    int messageId = 0;
    int missed = 0;
    float progress = 0;
    std::optional<Jump> jump;
};

}  // namespace Quenvel
