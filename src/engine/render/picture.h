#pragma once

#include <cstddef>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/events/signal.h"
#include "engine/render/geometry.h"

namespace Quenvel {

// A picture with one or more layers, each an SVG or raster file. It is loaded on a worker thread when it is first
// drawn, and its layers are combined once for each size.
class Picture {
  public:
    virtual ~Picture() = default;

    virtual const std::string& Name() const = 0;
    // The original size. Zero until the picture is loaded, and if it can't be read.
    virtual Vec Size() const = 0;
    virtual bool IsReady() const = 0;
    virtual bool HasFailed() const = 0;
    // Starts to load the picture for a frame of this size, before it is first drawn.
    virtual void Prepare(Vec size) = 0;
};
using PicturePtr = std::shared_ptr<Picture>;

// The source of a layer. Different content needs a different key.
struct PictureSource {
    std::string key;
    std::function<std::string()> read;  // called on a worker thread; throws if the layer can't be read
};

// Returns the same picture for the same sources as long as it is in use.
PicturePtr LoadPicture(std::vector<PictureSource> layers);
// Loads the named files as layers. The names are separated by spaces and relative to the folders of `AddPictureFolder`;
// their extensions are optional.
PicturePtr LoadPicture(const std::string& names);
// Combines the layers of several pictures to one picture, tints it with `light` and can mirror it. Ignores null
// pointers.
PicturePtr CombinePictures(const std::vector<PicturePtr>& pictures, Color light = {}, bool isMirrored = false);
void AddPictureFolder(const std::string& folder);
// Whether these folders contain a file of this name.
bool PictureExists(const std::string& name);
// Sets the folder that caches decoded pictures for the next start. Above the limit, in bytes, the least recently used
// pictures are removed.
void SetPixelCacheFolder(const std::string& folder, std::size_t limit = 160 << 20);

}  // namespace Quenvel
