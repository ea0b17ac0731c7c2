#include "chats/menu/chat_previews.h"

#include <algorithm>

#include "chats/content/chats_content_loader.h"
#include "chats/conversation/chat_runner.h"
#include "userdata/user_data.h"

namespace Quenvel {

std::vector<ChatData> RetrieveSwipableCharacters() {
    const std::vector<ChatData>& used = UserData::Get().chatsData.usedChats;
    std::vector<ChatData> characters = ChatsContentLoader::Get().Characters();
    std::erase_if(characters, [&used](const ChatData& character) {
        const auto swiped = std::ranges::find(used, character.Id, &ChatData::Id);
        return swiped != used.end() && (swiped->ChaptersCount < 1 || swiped->Accepted);
    });
    return characters;
}

static Task<std::optional<ChatPreviewData>> PreparePreview(ChatData character) {
    ChatsData& data = UserData::Get().chatsData;
    co_await ChatsContentLoader::Get().Load(character.Id);
    const ChatScripts* const scripts = ChatsContentLoader::Get().Find(character.Id);
    if (!scripts) {
        spdlog::error("The chat with {} isn't listed, because its scripts are missing", character.Id);
        co_return std::nullopt;
    }
    ChatPreviewData preview{character.Id, character.Name};
    const bool isNew = data.GetChatDataById(character.Id).ChatsMessagesData.empty();
    preview.Message = ReplacePlayerName(ChatRunner(*scripts, data).PreviewText());
    const bool isSleeping = co_await data.IsChatSleeping(character.Id);
    preview.IsOnline = isNew || !isSleeping;
    preview.HasNewMessage = isNew || data.GetHasNewMessage(character.Id);
    co_return preview;
}

Task<std::vector<ChatPreviewData>> PreparePreviews() {
    std::vector<Task<std::optional<ChatPreviewData>>> loading;
    for (const ChatData& character : *UserData::Get().chatsData.usedChats)
        if (character.Accepted && character.ChaptersCount > 0) loading.push_back(PreparePreview(character));
    std::vector<ChatPreviewData> previews;
    for (std::optional<ChatPreviewData>& preview : co_await All(std::move(loading)))
        if (preview) previews.push_back(std::move(*preview));
    co_return previews;
}

}  // namespace Quenvel
