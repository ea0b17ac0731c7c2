#pragma once

#include <string>

namespace Quenvel {

// Without a display, the clipboard works only within this program.
void CopyToClipboard(const std::string& text);
std::string ClipboardText();

}  // namespace Quenvel
