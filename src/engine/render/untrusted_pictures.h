#pragma once

#include "engine/render/loaded_picture.h"

namespace Quenvel {

// A picture that came from this address. Files are trusted: they came with the game, as its bundles do unless the
// settings name a content server. All others may be made to take any time and memory: the program `draw_picture`
// beside this one decodes them, a process for each, which has little of both.
PicturePtr LoadDownload(std::string_view address, std::vector<PictureSource> layers);

// `DecodePicture` in such a process, on a worker thread. It is killed when the jobs close.
DecodedPicture DecodeOutOfProcess(const std::vector<PictureSource>& layers, const PictureRequest& request);
// What `draw_picture` does.
int RunPictureDecoder();

}  // namespace Quenvel
