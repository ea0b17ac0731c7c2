#include "story/phone/telephone_behaviour.h"

namespace Quenvel {

// There is no phone yet: its lines are passed over.
Task<> TelephoneBehaviour::ShowPhoneLine(DialogLine, std::string, std::string) { co_await NextFrame(); }
void TelephoneBehaviour::ClosePhone() {}
void TelephoneBehaviour::ChangeBackground(const std::string&) {}

}  // namespace Quenvel
