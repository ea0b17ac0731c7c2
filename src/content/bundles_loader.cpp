#include "content/bundles_loader.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/content.h"
#include "content/bundles/asset_bundle_storage.h"
#include "content/content_address.h"

namespace Quenvel {

bool BundlesLoader::Start(const std::string& bundleName, const std::string& type, Take take,
                          std::function<void()> onFirstFailure) {
    if (!inProgress.insert(bundleName).second) return false;
    loads.Run(Bring(bundleName, type, std::move(take), std::move(onFirstFailure)));
    return true;
}

Task<> BundlesLoader::Bring(std::string bundleName, std::string type, Take take, std::function<void()> onFirstFailure) {
    constexpr double longestPause = 30;  // seconds
    AssetBundleStorage& storage = Game::The<AssetBundleStorage>();
    AssetBundlePtr bundle;
    double pause = 1;
    while (!bundle && !storage.IsMissing(bundleName)) {
        bundle = co_await storage.Load(bundleName, ContentFolder());
        if (bundle || storage.IsMissing(bundleName)) break;
        if (const auto tell = std::exchange(onFirstFailure, nullptr)) tell();
        co_await RealSeconds(pause);
        pause = std::min(pause * 2, longestPause);
    }
    if (bundle) {
        storage.Unload(bundleName);
        if (take(*bundle)) {
            inProgress.erase(bundleName);
            co_return;
        }
        AnalyticsSender::SendEvent(events::ContentError(fmt::format("Bundle {} has no {}", bundleName, type)));
    }
    if (onFirstFailure) onFirstFailure();
}

}  // namespace Quenvel
