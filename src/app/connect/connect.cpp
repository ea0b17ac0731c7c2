#include "app/connect/connect.h"

namespace Quenvel {

void ConnectModules() {
    ConnectUi();
    ConnectContent();
    ConnectEconomy();
    ConnectEngagement();
    ConnectLibrary();
    ConnectSupport();
    ConnectStory();
    ConnectChats();
    ConnectOnboarding();
    ConnectTesting();
}

}  // namespace Quenvel
