#include "app/connect/connect.h"
#include "content/image_localize_component.h"
#include "engine/view/attributes.h"

namespace Quenvel {

void ConnectContent() { RegisterAttribute<ImageLocalizeComponent>("localizedPicture"); }

}  // namespace Quenvel
