#pragma once

#include <boost/json.hpp>
#include <functional>
#include <string>
#include <vector>

#include "engine/motion/motion.h"

namespace Quenvel {

// Plays the motions of several elements as a group. The layout lists them on a node that contains them:
//     motions = { { element = "card" }, { element = "hero", delay = .1 }, { element = "close", reverse = true } }
// An element without its own `motion` fades. The group is finished when all motions have ended, or immediately if there
// are none.
class AnimationsController : public Component {
  public:
    using Action = std::function<void()>;
    explicit AnimationsController(const boost::json::value& settings);

    // If the group is still playing, starts again without calling the earlier callback. Motions that have already ended
    // count for the new run, which then finishes early.
    void Play(Action done = {}) { Start(false, std::move(done)); }
    void PlayReverse(Action done = {}) { Start(true, std::move(done)); }
    Signal<> Started;
    Signal<> Finished;

  private:
    struct Member {
        std::string element;
        float delay;
        bool isReverse;
        Ref<Motion> motion;
        TweenHandle startDelay;
    };
    void OnCreated() override;
    void Start(bool isReverse, Action done);
    void PlayMember(Member& member, bool isReverse);
    void OnMemberDone();
    void Complete();

    std::vector<Member> members;
    std::size_t finishedCount = 0;
    Action onComplete;
};

}  // namespace Quenvel
