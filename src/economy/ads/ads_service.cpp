#include "economy/ads/ads_service.h"

#include "core/config/remote_config_provider.h"
#include "core/config/user_segments.h"
#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "core/network/connectivity_service.h"
#include "economy/memberships/subscription_service.h"
#include "platform/local_platform.h"
#include "ui/legal/consent_windows.h"
#include "ui/windows/messages/message_windows.h"
#include "ui/windows/windows_manager.h"
#include "userdata/events.h"
#include "userdata/local_settings.h"
#include "userdata/sections/ads_data.h"
#include "userdata/sections/common_data.h"
#include "userdata/sections/premium_data.h"
#include "userdata/sections/retention_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

AdsService::AdsService() : config(Config<AdConfig>()) {}

void AdsService::ApplyAdUnitsConfig() {
    if (HasStarted()) MakeUnits();
}

// --- Start -----------------------------------------------------------------------------------------------------------

namespace {

template <class Window>
Task<> AskPlayer() {
    const Promise<bool> closed;
    WindowsManager::OpenWindow<Window>("", [closed] { closed.Set(true); });
    co_await closed;
}

Task<> AskForConsent() {
    const CommonData& player = UserData::Get().commonData;
    const bool isNoticeDue = ConnectivityService::IsCaliforniaNoticeDue();
    const bool areTermsDue = isNoticeDue || RemoteConfigProvider::IsEnabled(keys::EnableStartupTermsOfUseWindow);
    if (areTermsDue && !player.policyAgreementAccepted) {
        co_await AskPlayer<AgreeToContinueWindow>();
    }
    if (isNoticeDue && !player.doNotSellMyDataAccepted && !player.doNotSellMyDataWindowShown) {
        co_await AskPlayer<WeValueYourPrivacyWindow>();
    }
}

}  // namespace

// Always returns true: the game starts even if ads don't work.
Task<bool> AdsService::Start() {
    co_await AskForConsent();
    CommonData& player = UserData::Get().commonData;
    AdsClient::Get().Initialize(LocalPlatform::Get().accounts.UserId(), player.doNotSellMyDataAccepted);
    player.doNotSellMyDataAccepted.Changed.Connect(
        this, [](bool isForbidden) { AdsClient::Get().ForbidDataSale(isForbidden); });
    UserData::Get().retentionData.countryCode.Set(ConnectivityService::GetCountry());
    MakeUnits();
    co_return true;
}

void AdsService::MakeUnits() {
    config.adUnitsList = RemoteConfigProvider::GetOrDefault<AdUnitConfigList>(keys::AdUnitsJson);
    for (const AdType type : {AdType::Rewarded, AdType::Interstitial})
        CreateAdUnit(type, config.GetAdUnitIdForDevice(type));
}

void AdsService::CreateAdUnit(AdType type, const std::string& unitId) {
    std::shared_ptr<AdUnit>& unit = type == AdType::Rewarded ? rewarded : interstitial;
    unit.reset();
    if (unitId.empty())
        Logger::LogWarning(*this, "There is no unit for {} ads",
                           type == AdType::Rewarded ? "rewarded" : "interstitial");
    else
        unit = std::make_shared<AdUnit>(type, unitId);
}

std::string AdsService::AdUnitId(AdType type) const {
    const std::shared_ptr<AdUnit>& unit = type == AdType::Rewarded ? rewarded : interstitial;
    return unit ? unit->Id() : "";
}

void AdsService::Dispose() {
    StopFreeAdTimer();
    rewarded.reset();
    interstitial.reset();
}

// --- Showing ---------------------------------------------------------------------------------------------------------

namespace {

ErrorMessageWindow& ShowAdErrorWindow(AdPlacement placement, bool isOffline) {
    auto& window = WindowsManager::OpenWindow<ErrorMessageWindow>(boost::describe::enum_to_string(placement, ""));
    window.SetContent(isOffline ? "TXT_OFFLINE" : "TXT_NO_AD", isOffline ? "TXT_NO_AD_OFFLINE" : "TXT_NO_AD_INFO");
    return window;
}

}  // namespace

Task<> AdsService::Show(std::shared_ptr<AdUnit> unit, AdType type, AdRequest request, std::function<void(bool)> done) {
    const bool isFromShop = request.place.ends_with("_shop");  // the shop retries instead of showing a message
    AdResult shown{.isMissing = true};
    if (unit) {
        shown = co_await unit->Show(request);
    } else {
        AdUnit::ReportMissing(type, request, "no_unit", "", 0);
        shown.watched.Set(false);
    }
    const bool mayComeLate = shown.isMissing && type == AdType::Rewarded;
    if (mayComeLate && !isFromShop) {
        const Ref<ErrorMessageWindow> message = ShowAdErrorWindow(request.placement, false);
        co_await Until([&message, &shown] { return !message || shown.IsWatched(); });
        if (message) message->Close();
    }
    const bool isWatched = shown.IsWatched();
    if (done) done(isWatched);
    if (!mayComeLate || isWatched) co_return;
    unit.reset();
    if (co_await shown.watched && done) done(true);
}

void AdsService::ShowRewardedAd(std::function<void(bool)> watched, const std::string& screenPath,
                                const std::string& place, AdPlacement placement) {
    if (!ConnectivityService::HasInternet()) {
        ShowAdErrorWindow(placement, true);
        return;
    }
    UserData::Get().adsData.totalAdsShown.Add(1);
    const auto ended = [watched = std::move(watched)](bool isWatched) {
        if (isWatched) {
            EventsManager::Get().Publish(ChallengeActionEvent{ChallengeType::WatchRewardedAd});
            EventsManager::Get().Publish(RewardedAdWatchedEvent());
        }
        if (watched) watched(isWatched);
    };
    Run(Show(rewarded, AdType::Rewarded, {screenPath, place, placement}, ended));
}

bool AdsService::CanShowInterstitial() const {
    const UserData& player = UserData::Get();
    const bool isMember = SubscriptionService::Get().HasAccess(AccessKind::PremiumAccess);
    return interstitial && interstitial->IsReady() && !isMember && !player.adsData.IsAdsFreeNow() &&
           !UserSegments::IsWithoutAds(player.currentSegment);
}

void AdsService::ShowInterstitial(std::function<void()> done, const std::string& screenPath, const std::string& place,
                                  AdPlacement placement) {
    if (LocalSettings::ThisRun().isTester && LocalSettings::skipInterstitialAd.Get()) {
        if (done) done();
        return;
    }
    Run(Show(interstitial, AdType::Interstitial, {screenPath, place, placement}, [done = std::move(done)](bool) {
        if (done) done();
    }));
}

// --- Free diamonds and tickets ---------------------------------------------------------------------------------------

void AdsService::StartFreeAdTimer(AdPlacement placement, int seconds) {
    constexpr int maxSeconds = 10;
    freeAdWait = WaitForFreeAd(placement, std::min(seconds, maxSeconds));
}

Task<> AdsService::WaitForFreeAd(AdPlacement placement, int seconds) {
    for (; seconds > 0; --seconds) {
        co_await Seconds(1);
        const bool isOffline = !ConnectivityService::HasInternet();
        if (!isOffline && !IsRewardedAdReady()) continue;
        EventsManager::Get().Publish(RewardedAdAvailableEvent());
        if (isOffline) ShowAdErrorWindow(placement, true);
        co_return;
    }
    ShowAdErrorWindow(placement, false);
}

int AdsService::GetMinutesForNextFreeAd() {
    const Stored<int>& minutes = UserData::Get().adsData.minutesForNextFreeAd;
    if (minutes == 0) RefreshFreeAdCooldown();
    return minutes;
}

void AdsService::RefreshFreeAdCooldown() {
    UserData::Get().adsData.minutesForNextFreeAd.Set(config.minutesForNextFreeAd);
}

int AdsService::GetRewardedAdReward() {
    const UserData& player = UserData::Get();
    return UserSegments::GetRewardedAdReward(player.currentSegment, player.premiumData.IsAnySubscriber());
}

}  // namespace Quenvel
