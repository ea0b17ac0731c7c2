#pragma once

#include <cstdint>
#include <functional>
#include <limits>
#include <set>
#include <string>
#include <vector>

#include "platform/sync/synced_player.h"

namespace Quenvel {

// What the phone has changed and the server may not have: a note for each value, written in the same frame and to the
// same disk. Changes are numbered, so that an answer confirms those that it is about, and none that came later.
class UnsentNotes : public Owner {
  public:
    explicit UnsentNotes(const SyncedPlayer& whose);

    struct Note {
        std::string path;
        std::int64_t number;  // of the value's last change
        bool isNew;           // the server has never had the value
    };
    std::vector<Note> All() const;  // in the order in which the values were first noted
    void Add(std::string_view path, bool isNew);
    void Remove(std::string_view path) const { player.Own("unsent").Child(path).Remove(); }
    void Confirm(std::int64_t upTo);                        // the server has all that was noted until then
    void WithoutNotes(const std::function<void()>& write);  // of what came from there

    std::int64_t Last() const { return last; }
    void GoOnAfter(std::int64_t sent);  // the last number that was, in an earlier run

    double sendAt = std::numeric_limits<double>::infinity();  // real time: a few seconds after the first note
    // What goes into one request: the oldest, as much as it holds. The rest follows at once.
    std::vector<Note> Choose(const CloudTree::Values& values);
    // What the server doesn't take stays on the phone, and is tried again once it changes or the player returns. Told
    // of each refusal, this finds the value that is to blame, so that it holds up no others.
    void Blame(const std::vector<Note>& sent, std::int64_t revision);

  private:
    void Hear(const CloudTree::Change& change);

    static constexpr std::size_t all = std::numeric_limits<std::size_t>::max();
    const SyncedPlayer& player;
    std::int64_t last = 0;
    bool isComingIn = false;
    std::set<std::string, std::less<>> refused;
    std::int64_t refusedAt = -1;  // the revision
    std::size_t mostAtOnce = all;
};

}  // namespace Quenvel
