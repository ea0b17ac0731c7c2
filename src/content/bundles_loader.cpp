#include "content/bundles_loader.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/content.h"
#include "content/bundles/asset_bundle_storage.h"
#include "content/content_address.h"

namespace Quenvel {

bool BundlesLoader::Start(const std::string& bundleName, const std::string& type, ReadRecord readRecord,
                          std::function<void()> onFirstFailure) {
    if (!inProgress.insert(bundleName).second) return false;
    loads.Run(LoadWithRetries(bundleName, type, std::move(readRecord), std::move(onFirstFailure)));
    return true;
}

Task<> BundlesLoader::LoadWithRetries(std::string bundleName, std::string type, ReadRecord readRecord,
                                      std::function<void()> onFirstFailure) {
    AssetBundleStorage& storage = AssetBundleStorage::Get();
    AssetBundlePtr bundle = co_await storage.Load(bundleName, ContentFolder());
    for (double delay = 1; !bundle; delay *= 2) {
        if (const auto notify = std::exchange(onFirstFailure, nullptr)) notify();
        co_await RealSeconds(delay);
        bundle = co_await storage.Load(bundleName, ContentFolder());
    }
    storage.Unload(bundleName);
    if (readRecord(*bundle)) {
        inProgress.erase(bundleName);
        co_return;
    }
    AnalyticsSender::SendEvent(events::ContentError(fmt::format("Bundle {} has no {}", bundleName, type)));
    if (onFirstFailure) onFirstFailure();
}

}  // namespace Quenvel
