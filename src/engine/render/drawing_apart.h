#pragma once

#include "engine/render/loaded_picture.h"

namespace Quenvel {

// A picture that came from this address. Those of files came with the game, as its bundles do unless the settings name
// a content server, and are drawn like our own. All others may be made to take any time and memory: they are drawn by
// the program `draw_picture` beside this one, anew for each, which has little of both.
PicturePtr LoadDownload(std::string_view address, std::vector<PictureSource> layers);

// What `DecodePicture` does, in that program. It is ended, too, when the jobs close.
DecodedPicture DrawApart(const std::vector<PictureSource>& layers, const PictureRequest& request);
// The program itself.
int DrawForAnother();

}  // namespace Quenvel
