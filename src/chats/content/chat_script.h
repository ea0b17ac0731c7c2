#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/text/strings.h"
#include "userdata/sections/chats_data.h"

namespace Quenvel {

// The scripts of the chats: a file for each chapter of a character, `{"main": {"100": {…}, "200": {…}}}`.

enum class ChatDialogOwner { Player = 1, LoveInterest };
BOOST_DESCRIBE_ENUM(ChatDialogOwner, Player, LoveInterest)

enum class ChatDialogType { Default = 1, Choice, Picture, Voice, Date, Unknown, End };
BOOST_DESCRIBE_ENUM(ChatDialogType, Default, Choice, Picture, Voice, Date, Unknown, End)

// Something that the player may answer.
struct ChatDialogChoiceNode {
    std::string choiceId;  // finds it again in the history
    std::string content;
    int nextId = 0;  // 0: what follows the question
    std::string price;
    std::string tips;
    std::string emojis;  // any: the character reacts to it

    static std::string JsonKey(std::string_view member) { return WithUnderscores(member); }
};
BOOST_DESCRIBE_STRUCT(ChatDialogChoiceNode, (), (choiceId, content, nextId, price, tips, emojis))

struct ChatDialogNode {
    int id = 0;
    ChatDialogOwner type = ChatDialogOwner::Player;  // who writes it
    ChatDialogType chatType = ChatDialogType::Unknown;
    int nextId = 0;  // 0: the following one
    std::string content;
    std::string resourceId;  // a photo's file
    std::string price;       // of the photo; at the end of a chapter, of waking the character
    std::string tips;
    std::string emojis;  // "1#2#3": three reactions to choose from
    std::vector<ChatDialogChoiceNode> choices;
    int duration = 0;  // minutes that the character sleeps after the chapter

    static std::string JsonKey(std::string_view member) { return WithUnderscores(member); }
};
BOOST_DESCRIBE_STRUCT(ChatDialogNode, (),
                      (id, type, chatType, nextId, content, resourceId, price, tips, emojis, choices, duration))

using ChatDialogs = std::map<int, ChatDialogNode>;

// None when the text is no script.
std::optional<ChatDialogs> ReadChatScript(const std::string& text, std::string_view source);

// A character with all that there is to say.
struct ChatScripts {
    ChatData character;
    std::vector<ChatDialogs> chapters;

    // Else a later chapter could not be had.
    bool AreComplete() const { return static_cast<int>(chapters.size()) >= character.ChaptersCount; }
    const ChatDialogs& Chapter(int number) const;  // from 1; an empty one when there is none
    const ChatDialogNode* Find(int chapter, int id) const;
    // What the player answered there; none for other messages.
    static const ChatDialogChoiceNode* FindAnswer(const ChatDialogNode& node, const std::string& choiceId);
};

// What the texts of a script hold besides words.
int ExtractPrice(std::string_view text);        // "*25"
std::string ExtractTip(std::string_view text);  // "*He looks up*"
int CountReactions(std::string_view emojis);
std::string ReplacePlayerName(std::string_view text);  // by the name that the player has in the chats

}  // namespace Quenvel
