#pragma once

#include <optional>
#include <string>

#include "engine/net/http.h"
#include "engine/render/picture.h"

namespace Quenvel {

// What goes wrong is logged. A server that falls silent, be it in the middle, is asked again, as the connection may
// have died unseen; what comes first counts.
Task<HttpAnswer> Download(std::string address, std::function<void(double share)> progress = {});
// None when they can't be had.
Task<std::optional<std::string>> DownloadBytes(std::string address);
// None also when the bytes are no picture.
Task<PicturePtr> DownloadSprite(std::string address);
// The same, kept below this root: later calls find it on the device. What has changed needs another name. Tells also
// whether the server said that it has none, to whom this matters.
Task<PicturePtr> LoadKept(std::string root, std::string name, std::string address, bool* isMissing = nullptr);

}  // namespace Quenvel
