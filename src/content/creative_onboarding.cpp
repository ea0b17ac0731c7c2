#include "content/creative_onboarding.h"

#include "content/content_address.h"
#include "content/downloads.h"
#include "core/config/remote_config_provider.h"
#include "engine/text/strings.h"
#include "ui/localization/localization.h"
#include "userdata/local_settings.h"
#include "userdata/sections/common_data.h"
#include "userdata/sections/onboarding_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

struct CreativeSpecificOnboardingDataJson {
    std::map<std::string, OnboardingContentData> CreativeBasedContent;  // by the creative's ID
    double StartDelaySeconds = 0;
};
BOOST_DESCRIBE_STRUCT(CreativeSpecificOnboardingDataJson, (), (CreativeBasedContent, StartDelaySeconds))

// Returns nullopt if the feature is off.
std::optional<CreativeSpecificOnboardingDataJson> Data() {
    if (!RemoteConfigProvider::IsEnabled(keys::EnableCreativeSpecificOnboarding)) return std::nullopt;
    return RemoteConfigProvider::Get<CreativeSpecificOnboardingDataJson>(keys::CreativeSpecificOnboardingData);
}

std::string CreativeId() {
    const std::string& saved = *UserData::Get().commonData.creativeId;
    return saved.empty() ? LocalSettings::CreativeId() : saved;
}

std::optional<OnboardingContentData> ContentOfCreative() {
    const auto data = Data();
    if (!data) return std::nullopt;
    const auto content = data->CreativeBasedContent.find(CreativeId());
    return content == data->CreativeBasedContent.end() ? std::nullopt : std::optional(content->second);
}

Task<PicturePtr> DownloadPicture(std::string link) {
    if (link.empty()) co_return nullptr;
    co_return co_await DownloadSprite(ContentAddress(link));
}

Task<> Timeout(double seconds) { co_await RealSeconds(seconds); }

}  // namespace

Task<> CreativeSpecificOnboardingService::Initialize() {
    OnboardingData& onboarding = UserData::Get().onboardingData;
    const auto data = Data();
    if (!data || onboarding.shown) co_return;
    const double seconds = data->StartDelaySeconds;
    if (seconds > 0) {
        if (co_await FirstOf(LoadContent(seconds), Timeout(seconds)) == 0) co_return;
    }
    onboarding.disableCreativeSpecific.Set(true);
    ReleaseSprites();
}

Task<> CreativeSpecificOnboardingService::LoadContent(double seconds) {
    if (CreativeId().empty()) {
        co_await LocalSettings::WaitForCreativeId(2 * seconds);  // `Initialize` times out before this
    }
    const std::optional<OnboardingContentData> content = TryGetContentData();
    if (!content) co_return;
    if (delayOnboardingImagesLoading) co_await RealSeconds(seconds + 1);
    onboardingBackground = co_await DownloadPicture(content->BackgroundLink);
    onboardingLibrarian = co_await DownloadPicture(content->LibrarianLink);
}

std::optional<OnboardingContentData> CreativeSpecificOnboardingService::TryGetContentData() const {
    return UserData::Get().onboardingData.disableCreativeSpecific ? std::nullopt : ContentOfCreative();
}

std::optional<OnboardingContentData> CreativeSpecificOnboardingService::TryGetContentDataForBookSelection() const {
    return LocalSettings::ThisRun().isAttributionInFlight ? std::nullopt : ContentOfCreative();
}

bool CreativeSpecificOnboardingService::SkipOnboarding() const {
    return ContentOfCreative() && ContainsIgnoringCase(CreativeId(), "direct");
}

bool CreativeSpecificOnboardingService::SkipSubscription() const {
    const auto content = TryGetContentData();
    return content && content->SkipSubscription;
}

std::string CreativeSpecificOnboardingService::DialogText(std::size_t line) const {
    const auto content = TryGetContentData();
    if (!content || line >= content->LibrarianLines.size()) return "";
    const std::string& key = content->LibrarianLines[line];
    return Localization::HasText(key) ? Localization::Translate(key) : "";
}

std::string CreativeSpecificOnboardingService::LibrarianName() const {
    const auto content = TryGetContentData();
    if (!content) return "";
    const std::string& key = content->LibrarianNameKey;
    return Localization::HasText(key) ? Localization::Translate(key) : content->LibrarianDefaultName;
}

}  // namespace Quenvel
