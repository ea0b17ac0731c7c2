#include "app/connect/connect.h"

namespace Quenvel {

void ConnectRooms() {
    ConnectUi();
    ConnectContent();
    ConnectEconomy();
    ConnectEngagement();
    ConnectLibrary();
    ConnectSupport();
    ConnectStory();
    ConnectTesting();
}

}  // namespace Quenvel
