#include "engine/render/drawing_apart.h"

int main() { return Quenvel::DrawForAnother(); }
