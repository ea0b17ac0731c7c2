#include "engagement/challenges/challenge_texts.h"

#include "analytics/analytics_context.h"
#include "analytics/analytics_sender.h"
#include "analytics/events/engagement.h"
#include "core/scenes/scenes_service.h"
#include "engine/text/strings.h"
#include "ui/localization/localization.h"
#include "userdata/user_data.h"

namespace Quenvel::ChallengeTexts {

namespace {
std::string NameOf(ChallengeType type) { return boost::describe::enum_to_string(type, ""); }
}  // namespace

std::string GetDescription(const NewChallenge& challenge, int count) {
    if (challenge.Type == ChallengeType::None || challenge.Type == ChallengeType::Milestone) return "";
    std::vector<std::string> values{std::to_string(count)};
    if (challenge.Type == ChallengeType::ReadChapterInBooks)
        values.insert(values.begin(), std::to_string(challenge.TargetChaptersCount));
    return Localization::Translate("TXT_CHALLENGE_" + ToUpper(NameOf(challenge.Type)) + (count > 1 ? "_MANY" : ""),
                                   values);
}

bool AreOnboardingChallengesActive() {
    const ChallengesData& data = UserData::Get().newChallengesData;
    return data.tutorChallangesStarted && !data.tutorChallangesFinished;
}

std::string_view SectionName() { return AreOnboardingChallengesActive() ? "OnboardingChallenges" : "Challenges"; }

std::string Place() {
    const AnalyticsContext& context = AnalyticsContext::Get();
    const std::optional<OpenBook> book =
        ScenesService::IsGameSceneActive() && context.openBook ? context.openBook() : std::nullopt;
    return book ? book->path : std::string(SectionName());
}

void SendStatusEvent(const NewChallenge& challenge, std::string_view status) {
    const std::string& category = challenge.AnalyticsCategory;
    const bool isSingleStep = challenge.Type == ChallengeType::ComeBackToTheGame;  // its target counts hours
    AnalyticsSender::SendEvent(
        events::ChallengeStatus2({.type = NameOf(challenge.Type),
                                  .description = GetDescription(challenge, challenge.TargetPointsCount),
                                  .status = status,
                                  .target = isSingleStep ? 1 : challenge.TargetPointsCount,
                                  .place = Place() + (category.empty() ? "" : "/" + category)}));
}

}  // namespace Quenvel::ChallengeTexts
