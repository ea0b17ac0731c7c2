#pragma once

#include "analytics/analytics_context.h"
#include "analytics/analytics_sender.h"
#include "core/game.h"
#include "engine/loop/jobs.h"
#include "engine/net/http.h"
#include "engine/net/json_lines.h"
#include "engine/storage/device_settings.h"
#include "engine/text/json.h"
#include "platform/local_platform.h"
#include "source_folder.h"
#include "tests/engine/storage/storage_test.h"

namespace Quenvel {

// A running game whose three analytics services write the events that they receive to files.
class AnalyticsTest : public StorageTest {
  protected:
    AnalyticsTest() {
        context.isReady = [this] { return isReady; };
    }

    void Step(int frames = 1) {
        for (int i = 0; i < frames; ++i) loop.Step(0.02);
    }

    // Returns the events that a service has received since the last call. The service is "cloud_analytics",
    // "product_analytics" or "attribution".
    std::vector<json::object> TakeEvents(const std::string& service) {
        const std::filesystem::path file = folders.cloud / "outbox" / (service + ".jsonl");
        std::vector<json::object> events;
        for (const json::value& line : ReadJsonLines(file)) events.push_back(line.as_object());
        std::filesystem::remove(file);
        return events;
    }
    std::vector<std::string> TakeEventNames(const std::string& service) {
        std::vector<std::string> names;
        for (const json::object& event : TakeEvents(service)) names.emplace_back(event.at("event").as_string());
        return names;
    }

    Folders folders{folder};
    FrameLoop loop;
    Jobs jobs{1};
    Http http;
    DeviceSettings settings{folders.device / "settings.db"};
    LocalPlatform platform{folders};
    Game game{QUENVEL_SOURCE_DIR "/content"};
    AnalyticsContext& context = AnalyticsContext::Get();
    bool isReady = true;
};

}  // namespace Quenvel
