#pragma once

#include <string_view>

namespace Quenvel {

// The name of a value in the remote configuration.
struct RemoteKey {
    std::string_view name;
};

// All keys. Each needs a default in content/config/remote_defaults.json, which also shows the format of its value.
// Without a default, the key can't be set remotely.
namespace keys {

#define KEY(name) \
    inline constexpr RemoteKey name { #name }

// Start, language, legal
KEY(MinimumBuildNumber);
KEY(AvailableLocales);
KEY(StartingDiamonds);
KEY(StartingTickets);
KEY(EnableStartupTermsOfUseWindow);
KEY(EnableNewLoadingScreens);
KEY(NewLoadingScreensData);
KEY(PrivacyPolicyUrl);
KEY(TermsOfUseUrl);
KEY(SubscriptionTermsUrl);
KEY(CaliforniaNoticeUrl);
KEY(EnableCaliforniaNoticeAtCollection);
KEY(AndroidLegalUIData);
KEY(SocialPageUrl);
KEY(MusicEnabled);
KEY(EnableDeleteUser);

// Pay segments
KEY(FirstSessionSegments);
KEY(SegmentsWithAd);
KEY(PaySegmentsKey);
KEY(PriceForSegmentation);
KEY(EnableRewardedAdRewardPerSegment);
KEY(RewardedAdRewardPerSegmentData);
KEY(EnableChapterFinishedRewardPerSegment);
KEY(ChapterFinishedRewardPerSegmentData);

// Content
KEY(BookBundlesData);
KEY(MusicDataUrl);
KEY(EnableImageLocalization);
KEY(ImageLocalizationData);
KEY(EnableBookImagesLocalization);
KEY(EnableAlternativeBookCovers);
KEY(AlternativeBookCoversData);
KEY(EnableContentRelease);
KEY(ContentReleaseData);
KEY(RedesignedAssetNamesData);
KEY(EnableRemoveContent);
KEY(RemoveContentData);

// Library
KEY(MenuGenresData);
KEY(MainMenuFooterGenresData);
KEY(MainMenuSortingCategoryData);
KEY(MenuBestReadsData);
KEY(FeaturedBooksData);
KEY(RecommendationBooksSection);
KEY(EnableRecommendationsByOnboardingBookId);
KEY(RecommendationsByOnboardingBookIdData);
KEY(RecommendationAfterBookData);
KEY(EarlyAccessBooksData);
KEY(BubblesListData);

// Reading
KEY(EnableGoBackFeature);
KEY(EnablePremiumFloatingButton);
KEY(StorySceneBubblesSortingOrder);
KEY(EnableHideHomeButton);
KEY(EnableEarlyExitFeedbackWindow);
KEY(EnableBackToRead);
KEY(BackToReadData);
KEY(BooksLua);

// Shop and offers
KEY(AllProductsIds);
KEY(ComposedShopWindowData);
KEY(EnableSmallShopWithSubs);
KEY(SmallShopWithSubsData);
KEY(EnableUpsell);
KEY(UpsellData);
KEY(PerUnitOffer2Data);
KEY(EnableFourBoxes);
KEY(FourBoxesData);
KEY(EnableTopUpLiveops);
KEY(TopUpLiveopsData);
KEY(OfferListSortingData);
KEY(OffersWaterfallData);
KEY(EnableSurveyOfferwall);
KEY(SurveyOfferwallData);

// Ads
KEY(AdUnitsJson);
KEY(EnableAdsAllIn);
KEY(AdsAllInData);

// Memberships and passes
KEY(EnablePremiumSubscription);
KEY(PremiumSubscriptionData);
KEY(EnableOnboardingPremium);
KEY(OnboardingPremiumData);
KEY(EnablePremiumForCheapUsers);
KEY(PremiumForCheapUsersData);
KEY(EnablePremiumSubCarousel);
KEY(PremiumSubCarouselData);
KEY(EnableSocialApprovedOnboardingSubscription);
KEY(SocialApprovedOnboardingSubscriptionData);
KEY(EnableOnboardingClearTrial);
KEY(OnboardingClearTrialData);
KEY(EnableOnboardingSubscriptionForMen);
KEY(OnboardingSubscriptionForMenData);
KEY(EnableSubscriptionWithChoices);
KEY(SubscriptionChoicesData);
KEY(EnableThreeBoxWithSub);
KEY(ThreeBoxWithSubData);
KEY(EnableThreeBoxUltimateSub);
KEY(ThreeBoxUltimateSubData);
KEY(EnableVip2Tiers);
KEY(Vip2TiersData);
KEY(VipButtonTrialKey);
KEY(VipButtonNoTrialKey);
KEY(EnableHighValueVip2);
KEY(HighValueVip2Data);
KEY(EnableExpensiveVIP);
KEY(ExpensiveVIPData);
KEY(EnableIndianSubscription);
KEY(SubscriptionButtonData);
KEY(EnableBookPass);
KEY(BookPassData);
KEY(EnableBookPassV7);
KEY(BookPassV7Data);
KEY(EnableBookPassV8);
KEY(BookPassV8Data);
KEY(EnableKeyFreeBooks);
KEY(KeyFreeBooksData);

// Rewards and challenges
KEY(DailySpinerDrop);
KEY(GoldenSpinnerProductId);
KEY(D7RewardData);
KEY(EnableMonthlyCheckin);
KEY(MonthlyCheckinData);
KEY(EnableAchievements);
KEY(AchievementsData);
KEY(OnboardingChallengesInfo);
KEY(EnableOnboardingChallengesTutorial);
KEY(EnableChallengesV2);
KEY(ChallengesV2Data);

// Chats
KEY(EnableChats);
KEY(ChatsStaringHeartsData);
KEY(ChatCampaignOnboardingData);
KEY(ChatsOnboardingData);

// Onboarding, campaigns, notifications
KEY(OnboardingQuestionsData);
KEY(OnboardingBooksData);
KEY(HardOnboardingBook);
KEY(EnableHardwallForMen);
KEY(HardwallForMenData);
KEY(EnableRecommendationsByChoice);
KEY(RecommendationsByChoiceData);
KEY(EnableCreativeSpecificOnboarding);
KEY(CreativeSpecificOnboardingData);
KEY(EnableAttributionFromPushApi);
KEY(AttributionFromPushApiData);
KEY(WebIntegrationData);
KEY(NewLocalNotificationsData);
KEY(EnableAlternativeLibrarian);

// Support
KEY(EnableBugReport);
KEY(BugReportData);
KEY(EnableSupportChat);
KEY(EnableEmailSubscription);
KEY(EmailSubscriptionData);
KEY(EnableSurveyWindow);
KEY(SurveyWindowData);
KEY(RateUsData);

// A/B tests
KEY(EnableAbTest1);
KEY(EnableAbTest2);
KEY(EnableAbTest3);
KEY(EnableAbTest4);
KEY(EnableAbTest5);
KEY(EnableAbTest6);
KEY(EnableAbTest7);
KEY(EnableAbTest8);
KEY(EnableAbTest9);
KEY(EnableAbTest10);
KEY(EnableAbTest11);
KEY(EnableAbTest12);
KEY(EnableAbTest13);
KEY(EnableAbTest14);
KEY(EnableAbTest15);
KEY(EnableAbTest16);
KEY(EnableAbTest17);
KEY(EnableAbTest18);
KEY(EnableAbTest19);
KEY(EnableAbTest20);

#undef KEY

}  // namespace keys
}  // namespace Quenvel
