#include "content/sound_bundle_loader.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/content.h"
#include "content/bundles/asset_bundle_storage.h"
#include "content/content_address.h"

namespace Quenvel {

SoundBundleLoader::SoundBundleLoader() : own(Game::Content() / "sounds") {}

Task<std::shared_ptr<const AudioClip>> SoundBundleLoader::Load(std::string name) {
    std::shared_ptr<const AudioClip> clip;
    if (own.Has(name)) {
        Task<std::shared_ptr<const AudioClip>> reading = own.Load(name);
        clip = co_await reading;
        co_return clip;
    }
    AssetBundleStorage& storage = Game::The<AssetBundleStorage>();
    Task<AssetBundlePtr> loading = storage.Load(name, AudioFolder());
    if (const AssetBundlePtr bundle = co_await loading) {
        Task<std::shared_ptr<const AudioClip>> reading = bundle->LoadClip();
        clip = co_await reading;
        if (!clip) storage.Unload(name);
    }
    if (!clip) AnalyticsSender::SendEvent(events::ContentError(fmt::format("Sound {} can't be loaded", name)));
    co_return clip;
}

}  // namespace Quenvel
