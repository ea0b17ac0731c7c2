#pragma once

#include <cstddef>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/events/signal.h"
#include "engine/render/geometry.h"

namespace Quenvel {

// A picture that may still be on its way: several layers, each an SVG or raster file, composed once for each size.
// Copies of the pointer share it. Files are read and decoded off the main thread, on first drawing.
class Picture {
  public:
    virtual ~Picture() = default;

    virtual const std::string& Name() const = 0;
    // Its own size, known once it is loaded; zero before, and for a picture that cannot be read.
    virtual Vec Size() const = 0;
    virtual bool IsReady() const = 0;
    virtual bool HasFailed() const = 0;
    // Starts loading before it is first drawn, for a frame of this size.
    virtual void Prepare(Vec size) = 0;
};
using PicturePtr = std::shared_ptr<Picture>;

// Where a layer's bytes come from. The same key always gives the same bytes.
struct PictureSource {
    std::string key;
    std::function<std::string()> read;  // called on a worker thread; throws when it can't be read
};

// One per process. The same sources give the same picture as long as someone holds it.
PicturePtr LoadPicture(std::vector<PictureSource> layers);
// Names of pictures below the folders given to `AddPictureFolder`, with or without ending, separated by blanks.
PicturePtr LoadPicture(const std::string& names);
// Laid over each other as one picture in a coloured light, which is composed once for each size. Missing ones are left
// out.
PicturePtr LayPictures(const std::vector<PicturePtr>& pictures, Color light = {});
void AddPictureFolder(const std::string& folder);
// Where decoded pictures are kept for the next start. Above the limit those go that were not used for the longest time.
void SetPixelCacheFolder(const std::string& folder, std::size_t limit = 160 << 20);

}  // namespace Quenvel
