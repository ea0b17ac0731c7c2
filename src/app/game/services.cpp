#include "app/game/services.h"

#include <algorithm>

#include "app/game/loading_windows.h"
#include "content/books_content_service.h"
#include "core/scenes/scenes_service.h"
#include "core/time/game_time_service.h"
#include "core/time/timed_actions_service.h"
#include "ui/loading/loading_screen_service.h"
#include "userdata/cloud/cloud_platform_service.h"
#include "userdata/user_data_service.h"

namespace Quenvel {

namespace {

// A service is made without arguments and finds the others in `GameServices`.
template <class T>
GameService& Add() {
    return GameServices::Add<T>();
}

GameService& AddContent() {
    BooksContentService& content = GameServices::Add<BooksContentService>();
    content.windows = std::make_unique<LoadingWindows>();
    return content;
}

// Stands in for a service that is still to be written.
template <std::size_t length>
struct Name {
    char text[length];
    constexpr Name(const char (&name)[length]) { std::copy_n(name, length, text); }
};
template <Name name>
class Planned : public GameService {};

}  // namespace

const std::vector<ServiceRow>& ServiceList() {
    static const std::vector<ServiceRow> services{
        {Add<GameTimeService>, ServiceStart::First},
        {Add<CloudPlatformService>, ServiceStart::First},
        {Add<UserDataService>, ServiceStart::BeforeOthers},
        {Add<Planned<"LikesService">>},
        {AddContent},
        {Add<ScenesService>},
        {Add<Planned<"RecommendationsService">>},
        {Add<Planned<"BooksService">>},
        {Add<Planned<"SubscriptionService">>},
        {Add<Planned<"RewardService">>},
        {Add<Planned<"NotificationsService">>},
        {Add<Planned<"AdsService">>},
        {Add<Planned<"ShopService">>},
        {Add<Planned<"ChallengesService">>},
        {Add<Planned<"SurveyOfferwallService">>},
        {Add<Planned<"OffersWaterfallService">>},
        {Add<Planned<"ImageLocalizationService">>},
        {Add<Planned<"ChoicePriceService">>},
        {Add<TimedActionsService>},
        {Add<Planned<"PremiumSubForCheapUsersService">>},
        {Add<Planned<"CrossSaleService">>},
        {Add<Planned<"CreativeSpecificOnboardingService">>},
        {Add<LoadingScreenService>},
        {Add<Planned<"AchievementService">>},
        {Add<Planned<"KeyFreeService">>},
        {Add<Planned<"MarketingContactService">>},
        {Add<Planned<"SpriteCachedLoadingService">>},
        {Add<Planned<"BookPassV7Service">>},
        {Add<Planned<"BookPassV8Service">>},
        {Add<Planned<"ChatsOnboardingService">>},
        {Add<Planned<"PushAPIConversionDataService">>},
    };
    return services;
}

}  // namespace Quenvel
