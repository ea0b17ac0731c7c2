#pragma once

#include <boost/json.hpp>
#include <functional>
#include <string>
#include <vector>

#include "engine/motion/motion.h"

namespace Quenvel {

// Plays the motions of several elements as one. The layout names them, on a node around them:
//     motions = { { element = "card" }, { element = "hero", delay = .1 }, { element = "close", reverse = true } }
// An element without a `motion` of its own fades. It is done when as many have ended as there are, none at once.
class AnimationsController : public Component {
  public:
    using Action = std::function<void()>;
    explicit AnimationsController(const boost::json::value& settings);

    // A new play takes the place of the one before, with its action.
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
        TweenHandle waiting;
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
