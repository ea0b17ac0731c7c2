#pragma once

#include <string>
#include <vector>

#include "engine/loop/task.h"
#include "userdata/sections/chats_data.h"

namespace Quenvel {

// Those on the cards: who was never swiped, or passed and has something to say.
std::vector<ChatData> RetrieveSwipableCharacters();

// A line of the chats' list.
struct ChatPreviewData {
    std::string Id;
    std::string Name;
    std::string Message;  // the last one
    bool IsOnline = false;
    bool HasNewMessage = false;
};
// All whom the player liked and who have something to say. Those whose scripts can't be fetched come with their
// description.
Task<std::vector<ChatPreviewData>> PreparePreviews();

}  // namespace Quenvel
