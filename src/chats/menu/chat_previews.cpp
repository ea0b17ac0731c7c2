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

static Task<ChatPreviewData> PreparePreview(ChatData character) {
    ChatsData& data = UserData::Get().chatsData;
    ChatPreviewData preview{character.Id, character.Name, character.Description};
    co_await ChatsContentLoader::Get().Load(character.Id);
    const ChatScripts* const scripts = ChatsContentLoader::Get().Find(character.Id);
    if (!scripts) co_return preview;
    const bool isNew = data.GetChatDataById(character.Id).ChatsMessagesData.empty();
    preview.Message = ReplacePlayerName(ChatRunner(*scripts, data).PreviewText());
    const bool isSleeping = co_await data.IsChatSleeping(character.Id);
    preview.IsOnline = isNew || !isSleeping;
    preview.HasNewMessage = isNew || data.GetHasNewMessage(character.Id);
    co_return preview;
}

Task<std::vector<ChatPreviewData>> PreparePreviews() {
    std::vector<Task<ChatPreviewData>> previews;
    for (const ChatData& character : *UserData::Get().chatsData.usedChats)
        if (character.Accepted && character.ChaptersCount > 0) previews.push_back(PreparePreview(character));
    return All(std::move(previews));
}

}  // namespace Quenvel
