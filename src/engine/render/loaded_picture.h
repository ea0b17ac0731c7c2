#pragma once

#include <SDL2/SDL_rect.h>

#include <memory>
#include <string>
#include <vector>

#include "engine/loop/task.h"
#include "engine/render/painter.h"
#include "engine/render/renderer.h"

namespace Quenvel {

constexpr float maxBlur = 24;  // of the effect `Blur`, in units

// A layer whose content is this prefix and a color tints all the layers below it.
constexpr std::string_view lightLayer = "light ";
// A layer with this content mirrors all the layers below it.
constexpr std::string_view mirrorLayer = "mirror";

// Returns the factors by which a picture, or the visible part of it, must be scaled to fit into a frame.
Vec ScaleToFit(Vec pictureSize, const Rect& view, Vec frame, PictureFit fit);

// The size in which a picture is needed, given by its frame in pixels.
struct PictureRequest {
    int width = 0;
    int height = 0;
    PictureFit fit = PictureFit::Cover;
    Rect view;
    int blur = 0;  // in pixels
    bool operator==(const PictureRequest&) const = default;

    Vec Scale(Vec pictureSize) const {
        return ScaleToFit(pictureSize, view, {static_cast<float>(width), static_cast<float>(height)}, fit);
    }
};

// A picture's pixels at one size.
struct DecodedPicture {
    Vec size;       // the original size
    int width = 0;  // of the whole picture at this size, in pixels
    int height = 0;
    SDL_Rect part{0, 0, 0, 0};  // the part that `pixels` contains, without transparent borders
    bool isWhole = true;        // only transparent borders are missing
    Pixels pixels;
    // Hashes of the squares of `pixels`, to find out where two pictures differ. Empty if there is only one layer.
    std::vector<std::size_t> tileHashes;

    void HashTiles();
    SDL_Rect Tile(std::size_t index) const;  // in pixels of the whole picture
};

// Called on a worker thread. Throws if a layer can't be read.
DecodedPicture DecodePicture(const std::vector<PictureSource>& layers, const PictureRequest& request);

// The only implementation of Picture, with additional functions for the screen.
class LoadedPicture final : public Picture, public std::enable_shared_from_this<LoadedPicture> {
  public:
    // Untrusted layers are decoded in a separate process, see untrusted_pictures.h.
    LoadedPicture(std::vector<PictureSource> layers, bool areLayersTrusted);

    const std::string& Name() const override { return name; }
    Vec Size() const override { return size; }
    bool IsReady() const override { return !versions.empty(); }
    bool HasFailed() const override { return failed; }
    void Prepare(Vec wanted) override;
    const std::vector<PictureSource>& Layers() const { return layers; }
    bool IsTrusted() const { return isTrusted; }

    struct Version : DecodedPicture {
        Version(DecodedPicture decoded, const PictureRequest& wanted)
            : DecodedPicture(std::move(decoded)), request(wanted) {}
        // The first call moves the pixels to the texture.
        Texture& GetTexture(Renderer& renderer) {
            if (!texture) texture = renderer.Upload(std::move(pixels));
            return *texture;
        }
        bool IsOpaque() const { return texture ? texture->isOpaque : pixels.isOpaque; }

        PictureRequest request;
        TexturePtr texture;
    };
    using VersionPtr = std::shared_ptr<Version>;
    // Returns the version of this size. If it is missing, starts to load it and returns the version with the nearest
    // size, or nullptr if none is ready. `isLasting`: false if this size is needed only briefly; then it is loaded only
    // if there is no other version.
    VersionPtr Find(const PictureRequest& request, bool isLasting = true);

  private:
    static Task<> Load(std::shared_ptr<LoadedPicture> picture, PictureRequest request);
    std::string name;
    std::vector<PictureSource> layers;
    const bool isTrusted;
    Vec size;
    bool failed = false;
    bool isLoading = false;
    std::vector<VersionPtr> versions;
};

}  // namespace Quenvel
