#pragma once

#include <SDL2/SDL_rect.h>

#include <memory>
#include <string>
#include <vector>

#include "engine/loop/task.h"
#include "engine/render/painter.h"
#include "engine/render/renderer.h"

namespace Quenvel {

constexpr float strongestBlur = 24;  // of the effect `Blur`, in units

// Bytes of a layer that begin so, and go on with a colour, tint all layers below.
constexpr std::string_view lightLayer = "light ";

// How much a picture, or the part of it in view, grows along both axes to fit into a frame.
Vec ScaleToFit(Vec pictureSize, const Rect& view, Vec frame, PictureFit fit);

// How large a picture is wanted: in a frame of so many pixels.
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
    Vec size;       // the picture's own
    int width = 0;  // of the whole picture at this size
    int height = 0;
    SDL_Rect part{0, 0, 0, 0};  // what the pixels show of it: clear borders are left out
    bool isWhole = true;        // nothing but clear borders is missing
    Pixels pixels;
};

// On a worker thread. Throws when a layer can't be read.
DecodedPicture DecodePicture(const std::vector<PictureSource>& layers, const PictureRequest& request);

// The one kind of picture that there is, with what the screen needs of it.
class LoadedPicture final : public Picture, public std::enable_shared_from_this<LoadedPicture> {
  public:
    // Layers that aren't trusted are decoded by another process.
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
        // Holds the pixels from the first call on.
        Texture& GetTexture(Renderer& renderer) {
            if (!texture) texture = renderer.Upload(std::move(pixels));
            return *texture;
        }
        bool IsOpaque() const { return texture ? texture->isOpaque : pixels.isOpaque; }

        PictureRequest request;
        TexturePtr texture;
    };
    using VersionPtr = std::shared_ptr<Version>;
    // The version of this size or, while it is on its way, the nearest there is; none before any is ready. One that
    // isn't needed for long is not made while there is another.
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
