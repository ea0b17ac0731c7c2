#include "chats/content/chats_content_loader.h"

#include <algorithm>

#include "content/books_content_service.h"
#include "content/content_address.h"
#include "content/downloads.h"
#include "content/file_image_utils.h"
#include "core/scenes/scenes_service.h"
#include "engine/net/url.h"
#include "userdata/sections/chats_data.h"
#include "userdata/sections/premium_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

constexpr std::string_view serverFolder = "QuenvelChatsAssets";
constexpr std::string_view characterList = "characters_data.txt";
constexpr int maxChapters = 100;  // all are requested at once

struct ChatsDataContainer {
    std::vector<ChatData> Characters;
};
BOOST_DESCRIBE_STRUCT(ChatsDataContainer, (), (Characters))

std::string AddressOf(const std::string& id, const std::string& file) {
    return ContentAddress(serverFolder, id) + "/" + EncodeUrlPart(file);
}
std::string FolderOf(const std::string& id) { return "Chats/" + id; }
std::string NameOfCard(const std::string& id) {
    return id + (UserData::Get().premiumData.isMarketing ? "_card_marketing" : "_card_organic");
}

// Returns the latest version of the file. If the download fails or takes longer than the timeout, returns the copy from
// an earlier download. Without such a copy, waits for the download to end.
Task<std::string> ReadLatest(std::string address, std::string folder, std::string file) {
    constexpr double timeout = 3;  // real seconds
    const double end = FrameLoop::Get().RealTime() + timeout;
    Task<bool> fetching = FileImageUtils::DownloadTextToFileAsync(std::move(address), folder, file);
    co_await Until([&] { return fetching.IsDone() || FrameLoop::Get().RealTime() >= end; });
    std::optional<std::string> text = co_await FileImageUtils::ReadText(folder, file);
    if (!text && !fetching.IsDone()) {
        co_await fetching;
        text = co_await FileImageUtils::ReadText(folder, file);
    }
    co_return std::move(text).value_or("");
}

// The player's data has a copy of each swiped character, made at the time of the swipe. Updates these copies.
void UpdateUsedChats(const std::vector<ChatData>& characters) {
    Stored<std::vector<ChatData>>& used = UserData::Get().chatsData.usedChats;
    for (ChatData& chat : used.Edit()) {
        const auto known = std::ranges::find(characters, chat.Id, &ChatData::Id);
        if (known == characters.end()) continue;
        const bool isAccepted = chat.Accepted;
        chat = *known;
        chat.Accepted = isAccepted;
    }
    if (!used->empty()) used.Save();
}

}  // namespace

Task<> ChatsContentLoader::LoadAsync() {
    constexpr double startDelay = 20;
    co_await Seconds(startDelay);
    if (!co_await LoadCharacters()) co_return;
    const std::vector<ChatData> all = characters;
    for (const ChatData& character : all) {
        co_await FetchPictures(character);
    }
}

// --- Characters and scripts ------------------------------------------------------------------------------------------

Task<bool> ChatsContentLoader::FetchCharacters() {
    if (!characters.empty()) co_return true;
    const std::string text =
        co_await ReadLatest(ContentAddress(serverFolder, characterList), "Chats", std::string(characterList));
    std::optional<ChatsDataContainer> container = TryFromJson<ChatsDataContainer>(text, characterList);
    if (!container || container->Characters.empty()) co_return false;
    characters = std::move(container->Characters);
    UpdateUsedChats(characters);
    co_return true;
}

Task<bool> ChatsContentLoader::FetchScripts(std::string id) {
    if (const ChatScripts* const known = Find(id); known && known->AreComplete()) co_return true;
    const bool isListed = co_await LoadCharacters();
    const auto character = std::ranges::find(characters, id, &ChatData::Id);
    if (!isListed || character == characters.end() || character->ChaptersCount > maxChapters) co_return false;

    ChatScripts chat{.character = *character};
    std::vector<std::string> files;
    std::vector<Task<std::string>> loading;
    for (int chapter = 1; chapter <= chat.character.ChaptersCount; ++chapter) {
        files.push_back(fmt::format("{}_{}.json", id, chapter));
        loading.push_back(ReadLatest(AddressOf(id, files.back()), FolderOf(id), files.back()));
    }
    const std::vector<std::string> texts = co_await All(std::move(loading));
    for (std::size_t i = 0; i < files.size(); ++i) {
        std::optional<ChatDialogs> dialogs = ReadChatScript(texts[i], files[i]);
        if (!dialogs) {
            spdlog::error("The chat with {} lacks {}", id, files[i]);
            const int reached = UserData::Get().chatsData.GetChatDataById(id).CurrentChapter;
            if (static_cast<int>(chat.chapters.size()) < reached) co_return false;
            break;
        }
        chat.chapters.push_back(std::move(*dialogs));
    }
    // An open chat points to messages of the loaded chapters, so these are kept and only missing ones are added.
    std::vector<ChatDialogs>& kept = chats.try_emplace(id, ChatScripts{chat.character, {}}).first->second.chapters;
    for (std::size_t i = kept.size(); i < chat.chapters.size(); ++i) kept.push_back(std::move(chat.chapters[i]));
    co_return true;
}

const ChatScripts* ChatsContentLoader::Find(const std::string& id) const {
    const auto known = chats.find(id);
    return known == chats.end() ? nullptr : &known->second;
}

// --- Pictures --------------------------------------------------------------------------------------------------------

// Waits while the player reads or loads a chapter, which needs the network more.
Task<> ChatsContentLoader::FetchPictures(ChatData character) {
    const std::string& id = character.Id;
    std::vector<std::string> names{NameOfCard(id)};
    if (character.ChaptersCount > 0) names.push_back(id + "_avatar");
    co_await Load(id);
    if (const ChatScripts* const chat = Find(id))
        for (const ChatDialogs& dialogs : chat->chapters)
            for (const auto& [number, node] : dialogs)
                if (node.chatType == ChatDialogType::Picture) names.push_back(node.resourceId);
    for (const std::string& name : names) {
        co_await Until([] {
            return ScenesService::IsMenuSceneActive() && !BooksContentService::Get().chapterAssetsLoader.IsLoading();
        });
        co_await FileImageUtils::LoadImageToPrefs(AddressOf(id, name + ".png"), FolderOf(id), name + ".png");
    }
}

Task<PicturePtr> ChatsContentLoader::GetPicture(std::string id, std::string name) {
    const std::string file = name + ".png";
    return LoadCachedPicture(FolderOf(id), file, AddressOf(id, file));
}

Task<PicturePtr> ChatsContentLoader::GetCard(std::string id) { return GetPicture(id, NameOfCard(id)); }

Task<> ShowWhenLoaded(Pic& pic, Task<PicturePtr> loading) {
    const Ref<Pic> shown(pic);
    const PicturePtr picture = co_await loading;
    if (!picture || !shown) co_return;
    shown->SetPicture(picture);
    Animate(*shown, {Property::Opacity, 0.f, 1});
}

}  // namespace Quenvel
