#include "story/buttons/go_back_float_button.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/choices.h"
#include "library/game_book.h"
#include "story/chapter/game_controller.h"

namespace Quenvel {

void GoBackFloatButton::OnButtonClick() {
    const int lastPaid = CurrentBook().Saves().lastPaidChapterIndex;
    AnalyticsSender::SendEvent(events::GoBackButtonPressed());
    AnalyticsSender::SendEvent(events::ScreenButtonPressed("paid_choice_return", std::to_string(lastPaid)));
    if (const std::function<void()> action = onClick) action();
}

}  // namespace Quenvel
