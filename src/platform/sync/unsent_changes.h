#pragma once

#include <cstdint>
#include <functional>
#include <limits>
#include <set>
#include <string>
#include <vector>

#include "platform/sync/synced_player.h"

namespace Quenvel {

// Remembers which values this device has changed and the server may not have yet. The list reaches the disk together
// with the values. Changes are numbered, so that a response confirms only those that were in the request.
class UnsentChanges : public Owner {
  public:
    explicit UnsentChanges(const SyncedPlayer& syncedPlayer);

    struct Change {
        std::string path;
        std::int64_t number;  // of the value's last change
        bool isNew;           // the server has never had the value
    };
    std::vector<Change> All() const;  // in the order in which the values were first changed
    void Add(std::string_view path, bool isNew);
    void Remove(std::string_view path) const { player.Local("unsent").Child(path).Remove(); }
    void Confirm(std::int64_t upTo);                           // the server has all changes up to this number
    void WithoutTracking(const std::function<void()>& write);  // for values that come from the server

    std::int64_t LastNumber() const { return lastNumber; }
    void ContinueAfter(std::int64_t number);  // the last one that an earlier run has sent

    double sendAt = std::numeric_limits<double>::infinity();  // real time, a few seconds after the first change
    // Returns the changes for the next request, the oldest first, up to its size limit. The rest is due immediately.
    std::vector<Change> NextBatch(const CloudTree::Values& values);
    // Finds the value that the server refuses by halving the batches after each refusal. It stays on the device,
    // doesn't hold up the others, and is tried again when it changes or the player returns to the game.
    void HandleRefusal(const std::vector<Change>& batch, std::int64_t revision);

  private:
    void OnTreeChanged(const CloudTree::Change& change);

    static constexpr std::size_t unlimited = std::numeric_limits<std::size_t>::max();
    const SyncedPlayer& player;
    std::int64_t lastNumber = 0;
    bool isTracking = true;
    std::set<std::string, std::less<>> refused;
    std::int64_t refusedRevision = -1;
    std::size_t maxBatch = unlimited;
};

}  // namespace Quenvel
