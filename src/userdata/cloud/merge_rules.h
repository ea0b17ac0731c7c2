#pragma once

namespace Quenvel {

class CloudSync;

// Sets how values are merged that two devices of a player have changed: sums are added up, collections are united. For
// all other values the last write wins. A new sum or collection needs a line here.
void SetMergeRules(CloudSync& sync);

}  // namespace Quenvel
