#include "userdata/sections/chats_data.h"

#include "core/time/game_time_service.h"

namespace Quenvel {

void ChatsData::LoadChanges(const json::value& before, const json::value& now) {
    Section::LoadChanges(before, now);
    ChangedElsewhere.Raise();
}

ChatsSavedData& ChatsData::GetChatDataById(const std::string& chatId) {
    auto& chats = chatsHistory.Edit();
    const auto known = std::ranges::find(chats, chatId, &ChatsSavedData::Id);
    if (known != chats.end()) return *known;
    chats.push_back({chatId});
    chatsHistory.Save();
    return chats.back();
}

ChatMessageData& ChatsData::AddMessage(const std::string& chatId, int messageId, int chapter, int price,
                                       const std::string& choiceId, const std::string& resourceId) {
    ChatsSavedData& chat = GetChatDataById(chatId);
    chat.CurrentChapter = chapter;
    chat.CurrentSleep.clear();
    chat.ChatsMessagesData.push_back({messageId, chapter, choiceId, price, resourceId});
    chatsHistory.Save();
    return chat.ChatsMessagesData.back();
}

void ChatsData::AddEmojiIndex(ChatMessageData& message, int index) {
    message.EmojiIndex = index;
    chatsHistory.Save();
}

void ChatsData::AddChosenEmojiIndex(ChatMessageData& message, int index) {
    message.ActiveEmojiIndexes.reset();
    AddEmojiIndex(message, index);
}

void ChatsData::AddActiveEmojiIndexes(ChatMessageData& message, std::vector<int> indexes) {
    message.ActiveEmojiIndexes = std::move(indexes);
    chatsHistory.Save();
}

void ChatsData::AddUnblured(ChatMessageData& message) {
    message.Unblured = true;
    chatsHistory.Save();
}

void ChatsData::SetHasNewMessage(const std::string& chatId, bool hasNew) {
    ChatsSavedData& chat = GetChatDataById(chatId);
    if (std::exchange(chat.HasNewMessage, hasNew) != hasNew) chatsHistory.Save();
}

void ChatsData::SetCurrentSleep(const std::string& chatId, const std::string& wakeTime) {
    ChatsSavedData& chat = GetChatDataById(chatId);
    if (std::exchange(chat.CurrentSleep, wakeTime) != wakeTime) chatsHistory.Save();
}

void ChatsData::ResetAllData() { chatsHistory.Set({}); }

bool ChatsData::IfChatListHasNewMessages() const {
    return std::ranges::any_of(*chatsHistory, &ChatsSavedData::HasNewMessage);
}

Task<bool> ChatsData::IsChatSleeping(std::string chatId) {
    if (GameTimeService::Now() < DateTime::Parse(GetChatDataById(chatId).CurrentSleep)) co_return true;
    if (!hasChatEnded) co_return false;
    co_return co_await hasChatEnded(std::move(chatId));
}

void ChatsData::AddUsedChat(ChatData chat, bool accepted) {
    auto& chats = usedChats.Edit();
    auto known = std::ranges::find(chats, chat.Id, &ChatData::Id);
    if (known == chats.end()) known = chats.insert(known, std::move(chat));
    known->Accepted = accepted;
    usedChats.Save();
}

}  // namespace Quenvel
