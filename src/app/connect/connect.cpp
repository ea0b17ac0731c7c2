#include "app/connect/connect.h"

namespace Quenvel {

void ConnectRooms() {
    ConnectUi();
    ConnectEconomy();
    ConnectEngagement();
    ConnectLibrary();
    ConnectSupport();
    ConnectStory();
}

}  // namespace Quenvel
