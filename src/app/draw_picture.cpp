#include "engine/render/untrusted_pictures.h"

int main() { return Quenvel::RunPictureDecoder(); }
