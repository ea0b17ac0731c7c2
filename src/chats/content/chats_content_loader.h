#pragma once

#include <map>
#include <string>
#include <vector>

#include "chats/content/chat_script.h"
#include "core/game.h"
#include "engine/loop/shared.h"
#include "engine/render/picture.h"
#include "engine/view/pic.h"

namespace Quenvel {

// Fetches the characters to chat with, their scripts and pictures. A call for something already on its way waits for
// it; what failed is tried again at the next call.
class ChatsContentLoader : public Owner {
  public:
    static ChatsContentLoader& Get() { return Game::The<ChatsContentLoader>(); }

    // Fetches everything, one character after the other, once the first screen has had its time. What is asked for
    // earlier comes earlier.
    void Start() { downloads.Run(LoadAsync()); }

    Task<bool> LoadCharacters() {
        return loads.Join("/", [this] { return FetchCharacters(); });  // nobody is called so
    }
    const std::vector<ChatData>& Characters() const { return characters; }  // in the order of the cards

    // All scripts of a character; false when one of them can't be had.
    Task<bool> Load(std::string id) {
        return loads.Join(id, [&] { return FetchScripts(id); });
    }
    const ChatScripts* Find(const std::string& id) const;  // once they are loaded

    // None while they can't be had.
    static Task<PicturePtr> GetPortrait(std::string id) { return GetPicture(id, id + "_avatar"); }
    static Task<PicturePtr> GetCard(std::string id);
    static Task<PicturePtr> GetPhoto(std::string chatId, std::string resourceId) {
        return GetPicture(std::move(chatId), std::move(resourceId));
    }

  private:
    Task<> LoadAsync();
    Task<bool> FetchCharacters();
    Task<bool> FetchScripts(std::string id);
    Task<> FetchPictures(ChatData character);
    static Task<PicturePtr> GetPicture(std::string id, std::string name);

    std::vector<ChatData> characters;
    std::map<std::string, ChatScripts> chats;
    Shared<std::string, bool> loads;
    Tasks downloads;
};

// Shows a picture once it is there. A component runs it, `Run(ShowLater(…))`, and ends it when it goes.
Task<> ShowLater(Pic& place, Task<PicturePtr> loading);

}  // namespace Quenvel
