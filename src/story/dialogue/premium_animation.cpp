#include "story/dialogue/premium_animation.h"

#include "story/dialogue/answer_list.h"
#include "story/dialogue/dialog_system.h"

namespace Quenvel {

Task<> PremiumAnimation::Show() {
    co_await DialogSystem::UntilWindowsAreClosed();  // a window explains the first answers
    co_await Seconds(1);
    for (DialogAnswerButton* const answer : answers) {
        answer->SetTipShown(true);
        list.Highlight(answer);
        co_await Seconds(2);
        answer->SetTipShown(false);
    }
    Finish(true);
}

void PremiumAnimation::OnDisabled() {
    for (DialogAnswerButton* const answer : answers) answer->SetTipShown(false);
    list.Highlight(nullptr);
}

}  // namespace Quenvel
