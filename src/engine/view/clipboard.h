#pragma once

#include <string>

namespace Quenvel {

// Works without a display too, within the program.
void CopyToClipboard(const std::string& text);
std::string ClipboardText();

}  // namespace Quenvel
