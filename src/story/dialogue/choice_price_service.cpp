#include "story/dialogue/choice_price_service.h"

#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "userdata/sections/small_sections.h"
#include "userdata/user_data.h"

namespace Quenvel {

Task<bool> ChoicePriceService::Start() {
    EventsManager::Get().Subscribe<BookChapterOpenedEvent>(this, [](const BookChapterOpenedEvent&) {
        UserData::Get().choicePriceServiceData.requiredChapterStarted.Set(true);
    });
    co_return true;
}

}  // namespace Quenvel
