#include "ui/motion/animations_controller.h"

#include <spdlog/spdlog.h>

#include "engine/view/attributes.h"

namespace Quenvel {

AnimationsController::AnimationsController(const boost::json::value& settings) {
    if (!settings.is_array()) return;  // an empty Lua table arrives as an object
    for (const boost::json::value& row : settings.get_array())
        members.push_back({Attribute::Text(row.at("element")),
                           Attribute::Number(row, "delay", 0),
                           Attribute::Flag(row, "reverse"),
                           nullptr,
                           {}});
}

void AnimationsController::OnCreated() {
    for (Member& member : members) {
        Node* const node = static_cast<Node&>(Object()).FindNode(member.element);
        if (!node) {
            spdlog::error("There is no element {} to animate", member.element);
            continue;
        }
        Motion* const own = node->Find<Motion>();
        member.motion = own ? own : &node->Add<Motion>(boost::json::object());
    }
    std::erase_if(members, [](const Member& member) { return !member.motion; });
}

void AnimationsController::Start(bool isReverse, Action done) {
    const Ref<AnimationsController> self(this);
    onComplete = std::move(done);
    for (const Member& member : members) member.startDelay.Stop();
    Started.Raise();
    if (self && members.empty()) return Complete();
    for (std::size_t i = 0; self && i < members.size(); ++i) {
        Member& member = members[i];
        if (member.delay <= 0)
            PlayMember(member, isReverse);
        else
            member.startDelay = Sequence(this)
                                    .Wait(member.delay)
                                    .Call([this, &member, isReverse] { PlayMember(member, isReverse); })
                                    .Play();
    }
}

void AnimationsController::PlayMember(Member& member, bool isReverse) {
    if (!member.motion) return OnMemberDone();
    const auto done = [self = Ref(this)] {
        if (self) self->OnMemberDone();
    };
    if (member.isReverse == isReverse)
        member.motion->Play(done);
    else
        member.motion->PlayReverse(done);
}

void AnimationsController::OnMemberDone() {
    if (++finishedCount >= members.size()) Complete();
}

// The signal's handlers and the callback may play the group again or destroy it.
void AnimationsController::Complete() {
    finishedCount = 0;
    const Action done = std::exchange(onComplete, nullptr);
    Finished.Raise();
    if (done) done();
}

}  // namespace Quenvel
