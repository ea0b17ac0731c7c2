#include "app/connect/connect.h"

namespace Quenvel {

void ConnectRooms() {
    ConnectUi();
    ConnectEconomy();
    ConnectLibrary();
    ConnectStory();
}

}  // namespace Quenvel
