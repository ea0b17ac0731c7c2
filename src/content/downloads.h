#pragma once

#include <string>

#include "engine/net/http.h"
#include "engine/render/picture.h"

namespace Quenvel {

// Sends a GET request, and logs a failure. The request is sent again if the connection is lost, and also if no data
// arrives for some seconds, because the connection may be dead; the first response counts.
Task<HttpResponse> Download(std::string address, std::function<void(double share)> progress = {});
// Returns nullptr on failure, also if the data isn't a picture.
Task<PicturePtr> DownloadSprite(std::string address);
// The same, but keeps the file on the device, in the folder `root`, where later calls find it. A changed picture
// therefore needs a new name. `isMissing` is set to whether the server has no such file.
Task<PicturePtr> LoadCachedPicture(std::string root, std::string name, std::string address, bool* isMissing = nullptr);

}  // namespace Quenvel
