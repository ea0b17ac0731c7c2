#pragma once

namespace Quenvel {

class CloudSync;

// Says what becomes of a value that two phones of a player have changed: sums are added up, what is collected is
// joined. Everything else is as the last phone wrote it. A new value of these kinds needs a line here.
void SetMergeRules(CloudSync& sync);

}  // namespace Quenvel
