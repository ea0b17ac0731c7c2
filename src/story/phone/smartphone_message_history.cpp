#include "story/phone/smartphone_message_history.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/storage/device_settings.h"
#include "engine/text/json.h"
#include "engine/text/strings.h"
#include "library/game_book.h"
#include "story/script/script_text.h"

namespace Quenvel {

namespace {

// The separator is never part of an id.
std::string JoinChat(const PhoneChat& chat) { return chat.ownerId + "|" + chat.interlocutorId; }
std::optional<PhoneChat> SplitChat(std::string_view text) {
    const std::vector<std::string> ids = Split(text, '|');
    return ids.size() == 2 ? std::optional(PhoneChat{ids[0], ids[1]}) : std::nullopt;
}

std::string MessagesKey(const std::string& bookId, const std::string& chat) { return "chat|" + bookId + "|" + chat; }
std::string ChatsKey(const std::string& bookId) { return "chats|" + bookId; }
std::string CurrentChatKey(const std::string& bookId) { return "chat_now|" + bookId; }

template <class T>
std::vector<T> ReadList(const std::string& key) {
    const std::string text = DeviceSettings::Get().GetText(key);
    return text.empty() ? std::vector<T>() : TryFromJson<std::vector<T>>(text, key).value_or(std::vector<T>());
}

std::pair<int, int> PositionOf(const ChatMessage& message) { return {message.chapter, message.position}; }
std::pair<int, int> PositionOf(const GameBook& book) {
    return {book.ChapterProgress(), ToIntProgress(book.Saves().CurrentProgress())};
}

// Removes the messages from the player's position on, which the story sends again. Photos that stayed when the player
// went back remain, and with `keepPhotos` all later photos do.
std::vector<ChatMessage> WithoutLater(const GameBook& book, const std::vector<ChatMessage>& all, bool keepPhotos) {
    const auto isHere = [now = PositionOf(book)](const ChatMessage& message) {
        return !message.isLeftOver && PositionOf(message) == now;
    };
    // The story may reach a position more than once; only the last time counts.
    const auto last = std::find_if(all.rbegin(), all.rend(), isHere);
    const auto lastVisit = std::find_if_not(last, all.rend(), isHere).base();
    std::vector<ChatMessage> kept;
    for (auto message = all.begin(); message != all.end(); ++message) {
        const bool isLater = last == all.rend() ? PositionOf(*message) > PositionOf(book) : message >= lastVisit;
        const bool stays = !isHere(*message) && (message->isLeftOver || (keepPhotos && message->photo));
        if (isLater && !stays) continue;
        kept.push_back(*message);
        kept.back().isLeftOver |= isLater;
    }
    return kept;
}

}  // namespace

namespace SmartphoneMessageHistory {

void SetCurrentChat(const std::string& bookId, const std::string& ownerId, const std::string& interlocutorId) {
    DeviceSettings::Get().Set(CurrentChatKey(bookId), JoinChat({ownerId, interlocutorId}));
}

PhoneChat GetCurrentChat(const GameBook& book, const ScriptText& script) {
    if (const auto current = SplitChat(DeviceSettings::Get().GetText(CurrentChatKey(book.Id())))) return *current;
    for (const ScriptBlock& block : script.Blocks()) {
        const auto start = std::ranges::find(block.calls, "StartChatDialog", &ScriptCall::command);
        if (start == block.calls.end() || start->texts.size() != 2) continue;
        if (block.number > PositionOf(book).second) break;
        SetCurrentChat(book.Id(), start->texts[0], start->texts[1]);
        return {start->texts[0], start->texts[1]};
    }
    return {};
}

std::vector<ChatMessage> Load(const GameBook& book, const PhoneChat& chat) {
    return WithoutLater(book, ReadList<ChatMessage>(MessagesKey(book.Id(), JoinChat(chat))), false);
}

void Save(const std::string& bookId, const PhoneChat& chat, const std::vector<ChatMessage>& messages) {
    const std::string name = JoinChat(chat);
    DeviceSettings::Get().Set(MessagesKey(bookId, name), ToJson(messages));
    auto chats = ReadList<std::string>(ChatsKey(bookId));
    if (std::ranges::find(chats, name) != chats.end()) return;
    chats.push_back(name);
    DeviceSettings::Get().Set(ChatsKey(bookId), ToJson(chats));
}

void RollBack(const GameBook& book) {
    for (const std::string& name : ReadList<std::string>(ChatsKey(book.Id()))) {
        const std::optional<PhoneChat> chat = SplitChat(name);
        if (!chat) continue;
        const auto messages = ReadList<ChatMessage>(MessagesKey(book.Id(), name));
        const bool wasOpenThen = std::ranges::any_of(
            messages, [now = PositionOf(book)](const ChatMessage& message) { return PositionOf(message) == now; });
        if (wasOpenThen) SetCurrentChat(book.Id(), chat->ownerId, chat->interlocutorId);
        Save(book.Id(), *chat, WithoutLater(book, messages, true));
    }
}

void ClearBook(const std::string& bookId) {
    for (const std::string& name : ReadList<std::string>(ChatsKey(bookId)))
        DeviceSettings::Get().Remove(MessagesKey(bookId, name));
    DeviceSettings::Get().Remove(ChatsKey(bookId));
}

}  // namespace SmartphoneMessageHistory

}  // namespace Quenvel
