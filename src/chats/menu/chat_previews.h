#pragma once

#include <string>
#include <vector>

#include "engine/loop/task.h"
#include "userdata/sections/chats_data.h"

namespace Quenvel {

// Returns the characters for the cards: new ones, and passed ones that have chapters.
std::vector<ChatData> RetrieveSwipableCharacters();

// A row in the list of chats.
struct ChatPreviewData {
    std::string Id;
    std::string Name;
    std::string Message;  // the last one
    bool IsOnline = false;
    bool HasNewMessage = false;
};
// Returns a row for each liked character that has chapters, except for those whose scripts can't be loaded.
Task<std::vector<ChatPreviewData>> PreparePreviews();

}  // namespace Quenvel
