#pragma once

namespace Quenvel {

// Says how the start gets at the books.
void ConnectLibrary();

}  // namespace Quenvel
