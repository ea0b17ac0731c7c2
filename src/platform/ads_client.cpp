#include "platform/ads_client.h"

#include "engine/net/http.h"

namespace Quenvel {

void AdsClient::Initialize(const std::string& userId, bool isSaleForbidden) {
    user = userId;
    saleForbidden = isSaleForbidden;
}

Task<AdsClient::LoadedAd> AdsClient::Load(std::string unit) {
    co_await NextFrame();
    if (!IsInitialized()) co_return LoadedAd{.error = "not initialized"};
    if (forced == Forced::DoesNotLoad || !Http::Get().IsReachable()) co_return LoadedAd{.error = "no fill"};
    loaded.insert(unit);
    co_return LoadedAd{.network = "stand-in"};
}

AdsClient::Showing AdsClient::Show(const std::string& unit, AdType type) {
    const Showing showing;
    loaded.erase(unit);
    showings.Run(Play(unit, type, showing));
    return showing;
}

Task<> AdsClient::Play(std::string unit, AdType type, Showing showing) {
    constexpr double revenue = 0;
    constexpr double delay = 12;  // seconds
    if (forced == Forced::NeverResponds) co_return;
    if (forced == Forced::AppearsLate) co_await RealSeconds(delay);
    showing.appeared.Set(forced != Forced::DoesNotAppear);
    if (!showing.appeared.Get()) co_return;
    RevenuePaid.Raise(unit, revenue);
    bool isWatched = forced != Forced::LeftEarly;
    if (!forced && play) isWatched = co_await play(type);
    showing.watched.Set(isWatched);
}

}  // namespace Quenvel
