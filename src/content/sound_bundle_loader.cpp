#include "content/sound_bundle_loader.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/content.h"
#include "content/bundles/asset_bundle_storage.h"
#include "content/content_address.h"

namespace Quenvel {

SoundBundleLoader::SoundBundleLoader() : interfaceSounds(Game::Content() / "sounds") {}

Task<std::shared_ptr<const AudioClip>> SoundBundleLoader::Load(std::string name) {
    std::shared_ptr<const AudioClip> clip;
    if (interfaceSounds.Has(name)) {
        clip = co_await interfaceSounds.Load(name);
        co_return clip;
    }
    AssetBundleStorage& storage = AssetBundleStorage::Get();
    Task<AssetBundlePtr> opening = storage.Load(name, AudioFolder());
    storage.KeepLoading(name);  // a later scene will play it
    if (const AssetBundlePtr bundle = co_await opening) {
        clip = co_await bundle->LoadClip();
        if (!clip) storage.Unload(name);
    }
    if (!clip) AnalyticsSender::SendEvent(events::ContentError(fmt::format("Sound {} can't be loaded", name)));
    co_return clip;
}

}  // namespace Quenvel
