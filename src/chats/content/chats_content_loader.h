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

// Loads the characters to chat with, their scripts and pictures. Calls for something that is already in flight share
// its result; a failed download is retried at the next call.
class ChatsContentLoader : public Owner, public Singleton<ChatsContentLoader> {
  public:
    // Preloads everything in the background, one character after the other. Starts with a delay, so that the first
    // screen loads first.
    void Start() { downloads.Run(LoadAsync()); }

    Task<bool> LoadCharacters() {
        return loads.Join("/", [this] { return FetchCharacters(); });  // a key that can't be a character's ID
    }
    const std::vector<ChatData>& Characters() const { return characters; }  // in the order of the cards

    // Loads the scripts of a character. Returns false if the character is unknown, or a chapter up to the player's
    // current one can't be loaded.
    Task<bool> Load(std::string id) {
        return loads.Join(id, [&] { return FetchScripts(id); });
    }
    const ChatScripts* Find(const std::string& id) const;  // nullptr until they are loaded

    // These return nullptr if the picture can't be loaded.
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

// Fades the picture in as soon as it is loaded. A component starts this with `Run(ShowWhenLoaded(…))`, which cancels it
// when the component is destroyed.
Task<> ShowWhenLoaded(Pic& pic, Task<PicturePtr> loading);

}  // namespace Quenvel
