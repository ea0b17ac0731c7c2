#include "story/phone/smartphone_message_history.h"

namespace Quenvel {

// Nothing is kept yet.
void SmartphoneMessageHistory::SetCurrentChat(const std::string&, const std::string&, const std::string&) {}
void SmartphoneMessageHistory::ClearBook(const std::string&) {}

}  // namespace Quenvel
