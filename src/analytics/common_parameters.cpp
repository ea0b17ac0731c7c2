#include "analytics/common_parameters.h"

#include "analytics/analytics_context.h"
#include "core/config/pay_segment.h"
#include "core/time/game_time_service.h"
#include "platform/attribution_client.h"
#include "platform/cloud_accounts.h"
#include "userdata/cloud/cloud_platform_service.h"
#include "userdata/sections/currency_data.h"
#include "userdata/sections/retention_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

std::vector<EventParameter> CommonParameters() {
    const AnalyticsContext& context = AnalyticsContext::Get();
    UserData* const player = UserData::Find();
    std::vector<EventParameter> common;

    common.emplace_back("diamonds", player ? *player->currencyData.diamondsAmount : 0);
    if (const std::optional<OpenBook> book = context.openBook ? context.openBook() : std::nullopt) {
        common.emplace_back(std::string(bookIdKey), book->id);
        if (book->chapter) common.emplace_back("open_chapter", *book->chapter);
        if (!book->script.empty()) common.emplace_back("open_script", book->script);
        common.emplace_back("open_progress", book->progress);
    }
    common.emplace_back("ui_language", context.language ? context.language() : "");
    common.emplace_back("pay_segment", GetDescription(player ? *player->currentSegment : PaySegment::LowNP));
    common.emplace_back("game_time", GameTimeService::Now().Format("yyyy-MM-dd HH:mm:ss"));
    common.emplace_back("session_count", std::to_string(player ? *player->retentionData.sessionCount : 0));
    common.emplace_back("user_id", CloudAccounts::Find() ? CloudAccounts::Get().UserId() : "");
    common.emplace_back("attribution_id", AttributionClient::Id());
    common.emplace_back("content_version", CloudPlatformService::ContentVersion(), Reach::Product);
    return common;
}

}  // namespace Quenvel
