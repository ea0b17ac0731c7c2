#include "app/connect/connect.h"
#include "content/bundles/asset_bundle_storage.h"
#include "content/image_localize_component.h"
#include "core/tester_rows.h"
#include "engine/text/json.h"
#include "engine/text/strings.h"
#include "engine/view/attributes.h"
#include "ui/sound/sound_manager.h"

namespace Quenvel {

namespace {

// Logs which sounds of the list can't be loaded.
Task<> CheckSounds(std::vector<std::string> names) {
    std::string missing;
    for (const std::string& name : names) {
        if (!co_await SoundManager::Get().Player.clips->Load(name)) missing += name + ", ";
    }
    spdlog::info("{} sounds checked, missing: {}", names.size(), missing);
}

}  // namespace

void ConnectContent() {
    RegisterAttribute("localizedPicture", [](Node& node, const json::value& key) {
        if (ImageLocalizeComponent* const existing = node.Find<ImageLocalizeComponent>())
            existing->SetKey(key);
        else
            node.Add<ImageLocalizeComponent>(key);
    });
    TesterRows& rows = TesterRows::Get();
    const std::string& sound = rows.AddText("AUDIO", 6, "Sound, or a list as JSON");
    rows.Add({"AUDIO", 7, "Play, or check the list", [&sound] {
                  json::error_code failure;
                  const json::value list = json::parse(sound, failure);
                  if (!failure && list.is_array())
                      Spawn(CheckSounds(FromJson<std::vector<std::string>>(list)));
                  else if (!Trim(sound).empty())
                      SoundManager::Get().Player.PlaySfx(Trim(sound), SoundStopType::Force);
              }});
    const std::string& age = rows.AddText("CLEAR_CACHE_CHEATS", 1, "ClearCacheSeconds", "604800");
    rows.Add({"CLEAR_CACHE_CHEATS", 2, "ClearCache",
              [&age] { Spawn(AssetBundleStorage::Get().CleanUp(std::chrono::seconds(ParseInt(age).value_or(0)))); }});
}

}  // namespace Quenvel
