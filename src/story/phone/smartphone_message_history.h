#pragma once

#include <string>

namespace Quenvel {

// What was said in the chats of each book, kept on this device.
namespace SmartphoneMessageHistory {

void SetCurrentChat(const std::string& bookId, const std::string& ownerId, const std::string& interlocutorId);
void ClearBook(const std::string& bookId);

}  // namespace SmartphoneMessageHistory

}  // namespace Quenvel
