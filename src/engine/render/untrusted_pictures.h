#pragma once

#include "engine/render/loaded_picture.h"

namespace Quenvel {

// Returns a picture that was downloaded from this address. Even a small file can be designed to use up time and memory,
// so the picture is decoded in a separate process with limits for both: the program `draw_picture`, in the folder of
// this program. Only pictures from file:// are trusted, because they came with the game.
PicturePtr LoadDownloadedPicture(std::string_view address, std::vector<PictureSource> layers);

// Runs `DecodePicture` in such a process. Called on a worker thread. The process is killed when the jobs close.
DecodedPicture DecodeOutOfProcess(const std::vector<PictureSource>& layers, const PictureRequest& request);
// The main function of `draw_picture`.
int RunPictureDecoder();

}  // namespace Quenvel
