#pragma once

namespace Quenvel {

class GameBook;

// Support for books with new artwork, in which the items that heroes wear have new names.
namespace NewArt {

// Whether the player began the book with the old artwork and hasn't seen the announcement yet.
bool ShouldAnnounce(const GameBook& book);
// Replaces the old names in the saved looks.
void ReAssignAssets(const GameBook& book);
int RewardAmount();  // in diamonds, given once per player; 0 if not configured

}  // namespace NewArt

}  // namespace Quenvel
