#include "userdata/user_data.h"

#include "core/config/remote_config_provider.h"
#include "core/events/events_manager.h"
#include "userdata/books/books_save_data.h"
#include "userdata/events.h"
#include "userdata/local_settings.h"
#include "userdata/sections/ads_data.h"
#include "userdata/sections/book_pass_data.h"
#include "userdata/sections/challenges_data.h"
#include "userdata/sections/chats_data.h"
#include "userdata/sections/common_data.h"
#include "userdata/sections/currency_data.h"
#include "userdata/sections/engagement_data.h"
#include "userdata/sections/offers_data.h"
#include "userdata/sections/onboarding_data.h"
#include "userdata/sections/premium_data.h"
#include "userdata/sections/purchasing_data.h"
#include "userdata/sections/reader_data.h"
#include "userdata/sections/retention_data.h"
#include "userdata/sections/shop_data.h"
#include "userdata/sections/small_sections.h"
#include "userdata/stored_details.h"
#include "userdata/user_data_service.h"

namespace Quenvel {

template <class T>
T& UserData::Add(const char* sectionKey) {
    struct Kept {  // destroys the section as its member, because sections have no virtual destructor
        T section;
    };
    const std::shared_ptr<Kept> kept(new Kept{T(&userdata, sectionKey)});
    sections.push_back(kept);
    return kept->section;
}

UserData::UserData() = default;

UserData& UserData::Get() {
    if (UserData* const data = Find()) return *data;
    ThrowMissing(typeid(UserData));
}

UserData* UserData::Find() {
    const UserDataService* const service = UserDataService::Find();
    return service ? service->Data() : nullptr;
}

// If the table has no segment for them, new payers become at least `Payer`, and others keep their segment.
void UserData::SetCurrentSegment(PaySegment segment) {
    if (segment > PaySegment::HighNP)
        if (const auto table = RemoteConfigProvider::Get<PaySegmentsConfig>(keys::PaySegmentsKey))
            segment = table->FindClosestSegment(std::max(*retentionData.sessionCount, 1) - 1,
                                                purchasingData.totalPurchasesSum, std::max(segment, *currentSegment));
    ForceSegment(segment);
}

// Testers who control the segments get the last one again at the next start.
void UserData::ForceSegment(PaySegment segment) {
    if (LocalSettings::controlSegmentation.Get())
        LocalSettings::testerSaveSegmentation.Set(boost::describe::enum_to_string(segment, ""));
    currentSegment.Set(segment);
    EventsManager::Get().Publish(PaySegmentChangedEvent{segment});
}

}  // namespace Quenvel
