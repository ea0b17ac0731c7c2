#include "app/game/services.h"

#include <algorithm>

#include "app/game/loading_windows.h"
#include "chats/chats_onboarding_service.h"
#include "content/books_content_service.h"
#include "content/creative_onboarding.h"
#include "content/image_localization_service.h"
#include "content/sprite_cached_loading_service.h"
#include "core/scenes/scenes_service.h"
#include "core/time/game_time_service.h"
#include "core/time/timed_actions_service.h"
#include "economy/ads/ads_service.h"
#include "economy/ads/survey_offerwall_service.h"
#include "economy/memberships/cross_sale_service.h"
#include "economy/memberships/subscription_service.h"
#include "economy/offers/offers_waterfall_service.h"
#include "economy/rewards/reward_service.h"
#include "economy/rewards/shop_service.h"
#include "engagement/achievements/achievement_service.h"
#include "engagement/challenges/challenges_service.h"
#include "engagement/marketing_contacts.h"
#include "library/books_service.h"
#include "library/likes_service.h"
#include "library/menu/menu_controller.h"
#include "library/passes/book_pass_services.h"
#include "library/passes/key_free_service.h"
#include "library/recommendations_service.h"
#include "onboarding/attribution/push_api_service.h"
#include "onboarding/onboarding_view.h"
#include "story/dialogue/choice_price_service.h"
#include "story/reading_scene.h"
#include "ui/loading/loading_screen_service.h"
#include "ui/reminders/notifications_service.h"
#include "userdata/cloud/cloud_platform_service.h"
#include "userdata/user_data_service.h"

namespace Quenvel {

namespace {

// Services have no constructor arguments. They find each other with `Get`.
template <class T>
GameService& Add() {
    return GameServices::Add<T>();
}

GameService& AddContent() {
    BooksContentService& content = GameServices::Add<BooksContentService>();
    content.windows = std::make_unique<LoadingWindows>();
    return content;
}

GameService& AddScenes() {
    ScenesService& scenes = GameServices::Add<ScenesService>();
    scenes.RegisterScene(ScenesService::menuScene, MakeMenuScene);
    scenes.RegisterScene(ScenesService::gameScene, MakeReadingScene);
    scenes.RegisterScene(ScenesService::onboardingScene, MakeOnboardingScene);
    return scenes;
}

GameService& AddLoadingScreens() {
    LoadingScreenService& screens = GameServices::Add<LoadingScreenService>();
    screens.loadLocalized = [](std::string key) { return ImageLocalizationService::Get().LoadImage(std::move(key)); };
    return screens;
}

}  // namespace

const std::vector<ServiceRow>& ServiceList() {
    static const std::vector<ServiceRow> services{
        {Add<GameTimeService>, ServiceStart::First},
        {Add<CloudPlatformService>, ServiceStart::First},
        {Add<UserDataService>, ServiceStart::BeforeOthers},
        {Add<LikesService>},
        {AddContent},
        {AddScenes},
        {Add<RecommendationsService>},
        {Add<BooksService>},
        {Add<SubscriptionService>},
        {Add<RewardService>},
        {Add<NotificationsService>},
        {Add<AdsService>},
        {Add<ShopService>},
        {Add<ChallengesService>},
        {Add<SurveyOfferwallService>},
        {Add<OffersWaterfallService>},
        {Add<ImageLocalizationService>},
        {Add<ChoicePriceService>},
        {Add<TimedActionsService>},
        {Add<CrossSaleService>},
        {Add<CreativeSpecificOnboardingService>},
        {AddLoadingScreens},
        {Add<AchievementService>},
        {Add<KeyFreeService>},
        {Add<MarketingContactService>},
        {Add<SpriteCachedLoadingService>},
        {Add<BookPassV7Service>},
        {Add<BookPassV8Service>},
        {Add<ChatsOnboardingService>},
        {Add<PushAPIConversionDataService>},
    };
    return services;
}

}  // namespace Quenvel
