#pragma once

namespace Quenvel {

class GameBook;

// Books that were drawn anew: what their heroes wear has other names since.
namespace NewArt {

// The reader began the book in its old art and has not been told yet.
bool IsToBeAnnounced(const GameBook& book);
// Gives the saved looks their new names.
void ReAssignAssets(const GameBook& book);
int RewardAmount();  // in diamonds, once for each player; 0: nothing is configured

}  // namespace NewArt

}  // namespace Quenvel
