#include "app/game/startup/first_screen.h"

#include <algorithm>

#include "analytics/analytics_context.h"
#include "analytics/analytics_sender.h"
#include "analytics/events/onboarding.h"
#include "app/game/startup/startup_hooks.h"
#include "core/config/remote_config_provider.h"
#include "core/game_manager.h"
#include "core/scenes/scenes_service.h"
#include "core/version.h"
#include "engine/text/strings.h"
#include "onboarding/book_choice.h"
#include "platform/random_id.h"
#include "userdata/local_settings.h"
#include "userdata/sections/common_data.h"
#include "userdata/sections/onboarding_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

constexpr std::string_view campaignMarker = "_bookid_";  // in campaign names, followed by the ID of the promised book

// Returns nullopt if the text isn't a version number with two to four parts.
std::optional<std::vector<int>> ParseVersion(std::string_view text) {
    std::vector<int> parts;
    for (const std::string& part : Split(text, '.')) {
        const std::optional<int> number = ParseInt(part);
        if (!number || *number < 0) return std::nullopt;
        parts.push_back(*number);
    }
    if (parts.size() < 2 || parts.size() > 4) return std::nullopt;
    return parts;
}

void FinishStartup() {
    GameManager::Get().CloseSplashWindow();
    GameManager::Get().StartupCompleted = true;
}

// Returns the ID of the book that the player's campaign promised, or an empty string. Loads the catalog only if the
// campaign names a book.
Task<std::string> PromisedBook() {
    if (LocalSettings::CampaignName().find(campaignMarker) == std::string::npos) co_return "";
    AnalyticsContext::Get().currentPlace = "Books";
    co_await StartupHooks::Get().loadBooks();
    co_return FindCampaignBook();
}

}  // namespace

bool IsBuildSupported(std::string_view version, std::string_view minimum) {
    const std::optional<std::vector<int>> required = ParseVersion(minimum);
    return !required || ParseVersion(version) >= required;
}

Task<> OpenFirstScreen() {
    const StartupHooks& hooks = StartupHooks::Get();
    const auto minimum = RemoteConfigProvider::GetOrDefault<std::string>(keys::MinimumBuildNumber);
    spdlog::info("Version: {}, minimum: {}", applicationVersion, minimum);
    if (!IsBuildSupported(applicationVersion, minimum)) {
        hooks.showUpdateNotice();
        co_return;
    }
    UserData& data = UserData::Get();
    // These values are stored only once, so the first campaign that brought the player stays.
    data.commonData.campaignName.Set(LocalSettings::CampaignName());
    data.commonData.creativeId.Set(LocalSettings::CreativeId());
    data.commonData.mediaSource.Set(LocalSettings::MediaSource());

    AnalyticsSender::RegisterInstallationId(InstallationId());

    for (const auto& prepare : hooks.beforeFirstScreen) try {
            co_await prepare();
        } catch (const std::exception& error) {
            spdlog::error("A preparation of the first screen failed: {}", error.what());
        }

    if (data.onboardingData.passed) {
        ScenesService::Get().LoadMenuScene(FinishStartup);
        co_return;
    }
    GameManager::Get().SetSplashOnTop(true);
    const std::string book = co_await PromisedBook();
    if (book.empty()) {
        hooks.startOnboarding();
        co_return;
    }
    AnalyticsSender::SetUserProperty(properties::StartedCampaignBookId(book));
    SaveCampaignBook(book, "fast_onboarding");
    FinishStartup();  // from now on, windows wait for their pictures
    hooks.openBook(book);
}

}  // namespace Quenvel
