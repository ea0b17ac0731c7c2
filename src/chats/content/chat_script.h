#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/text/strings.h"
#include "userdata/sections/chats_data.h"

namespace Quenvel {

// Chat scripts. Each chapter of a character is one file: `{"main": {"100": {…}, "200": {…}}}`.

enum class ChatDialogOwner { Player = 1, LoveInterest };
BOOST_DESCRIBE_ENUM(ChatDialogOwner, Player, LoveInterest)

enum class ChatDialogType { Default = 1, Choice, Picture, Voice, Date, Unknown, End };
BOOST_DESCRIBE_ENUM(ChatDialogType, Default, Choice, Picture, Voice, Date, Unknown, End)

// One of the answers that the player can choose from.
struct ChatDialogChoiceNode {
    std::string choiceId;  // identifies the answer in the history
    std::string content;
    int nextId = 0;  // 0: the message after the question
    std::string price;
    std::string tips;
    std::string emojis;  // if not empty, the character reacts to the answer

    static std::string JsonKey(std::string_view member) { return ToSnakeCase(member); }
};
BOOST_DESCRIBE_STRUCT(ChatDialogChoiceNode, (), (choiceId, content, nextId, price, tips, emojis))

struct ChatDialogNode {
    int id = 0;
    ChatDialogOwner type = ChatDialogOwner::Player;  // the sender
    ChatDialogType chatType = ChatDialogType::Default;
    int nextId = 0;  // 0: the next message of the script
    std::string content;
    std::string resourceId;  // file name of the photo, without extension
    std::string price;       // for the photo; at the end of a chapter, for waking the character early
    std::string tips;
    std::string emojis;  // "1#2#3": three reactions to choose from
    std::vector<ChatDialogChoiceNode> choices;
    int duration = 0;  // at the end of a chapter: how long the character sleeps, in minutes

    static std::string JsonKey(std::string_view member) { return ToSnakeCase(member); }
};
BOOST_DESCRIBE_STRUCT(ChatDialogNode, (),
                      (id, type, chatType, nextId, content, resourceId, price, tips, emojis, choices, duration))

using ChatDialogs = std::map<int, ChatDialogNode>;

// Returns nullopt if the text isn't a valid script.
std::optional<ChatDialogs> ReadChatScript(const std::string& text, std::string_view source);

// A character and the scripts of their chapters.
struct ChatScripts {
    ChatData character;
    std::vector<ChatDialogs> chapters;

    // False if some of the later chapters couldn't be loaded.
    bool AreComplete() const { return static_cast<int>(chapters.size()) >= character.ChaptersCount; }
    const ChatDialogs& Chapter(int number) const;  // the first one is 1; empty if there is no such chapter
    const ChatDialogNode* Find(int chapter, int id) const;
    // Returns nullptr if the message has no answer with this ID.
    static const ChatDialogChoiceNode* FindAnswer(const ChatDialogNode& node, const std::string& choiceId);
};

// Parse the markup in the texts of a script.
int ExtractPrice(std::string_view text);        // "*25"
std::string ExtractTip(std::string_view text);  // "*He looks up*"
int CountReactions(std::string_view emojis);
std::string ReplacePlayerName(std::string_view text);  // replaces `$[playername]` with the player's name in the chats

}  // namespace Quenvel
