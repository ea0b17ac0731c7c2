#include "story/dialogue/premium_animation.h"

#include "story/dialogue/answer_list.h"
#include "story/dialogue/dialog_system.h"

namespace Quenvel {

Task<> PremiumAnimation::Show() {
    co_await DialogSystem::UntilWindowsAreClosed();  // a window explains the first answers
    co_await Seconds(1);
    answer.SetTipShown(true);
    list.Highlight(&answer);
    co_await Seconds(2);
    Finish(true);
}

void PremiumAnimation::OnDisabled() {
    answer.SetTipShown(false);
    list.Highlight(nullptr);
}

}  // namespace Quenvel
