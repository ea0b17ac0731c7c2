#include "onboarding/questions.h"

#include <algorithm>

#include "chats/chats_onboarding_service.h"
#include "core/config/remote_config_provider.h"
#include "ui/localization/localization.h"
#include "userdata/sections/chats_data.h"
#include "userdata/sections/common_data.h"
#include "userdata/sections/onboarding_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

constexpr std::string_view chatsNameQuestion = "TXT_ASK_CHAT_NAME";

const struct {
    std::string_view question;
    Stored<std::string> OnboardingData::*field;
} profile[] = {
    {"TXT_ASK_GENDER", &OnboardingData::selectedGender},
    {"TXT_ASK_DATE_WHOM", &OnboardingData::selectedPreferToDate},
    {"TXT_ASK_AGE", &OnboardingData::selectedAge},
    {"TXT_ASK_PERFECT_DATE", &OnboardingData::selectedPerfectDate},
};

// Returns the displayed text if the game is in English, or if the option exists only in the remote configuration.
std::string EnglishText(const SubOnboardingDataNode& question, const std::string& key) {
    if (Localization::Current().code != "en" && Localization::HasText(key))
        return Localization::TranslateToEnglish(key);
    for (const OnboardingOption& option : question.Options())
        if (option.key == key) return option.text;
    return key;
}

}  // namespace

std::string SubOnboardingDataNode::Id() const {
    return (IsOpen() ? "open_" : interests ? "interests_" : "selection_") + headerKey;
}

std::string SubOnboardingDataNode::Header() const {
    return Localization::HasText(headerKey) ? Localization::Translate(headerKey) : headerTranslated;
}

std::vector<OnboardingOption> SubOnboardingDataNode::Options() const {
    std::vector<OnboardingOption> options;
    if (IsOpen()) return options;
    const auto add = [&options](const std::string& key, std::string text) {
        if (std::ranges::find(options, key, &OnboardingOption::key) == options.end())
            options.push_back({key, std::move(text)});
    };
    const bool areKnown = !pointsKeys.empty() && std::ranges::all_of(pointsKeys, Localization::HasText);
    if (areKnown || pointsTranslated.empty()) {
        for (const std::string& key : pointsKeys)
            if (Localization::HasText(key)) add(key, Localization::Translate(key));
    } else {
        for (std::size_t i = 0; i < std::min(pointsKeys.size(), pointsTranslated.size()); ++i)
            add(pointsKeys[i], pointsTranslated[i]);
    }
    return options;
}

std::vector<SubOnboardingDataNode> OnboardingQuestions() {
    return RemoteConfigProvider::GetOrDefault<std::vector<SubOnboardingDataNode>>(
        ChatsOnboardingService::FeatureEnabled() ? keys::ChatsOnboardingData : keys::OnboardingQuestionsData);
}

void SaveAnswer(const OnboardingAnswer& answer) {
    if (answer.keys.empty()) return;
    UserData& player = UserData::Get();
    const std::string& question = answer.question.headerKey;
    const auto isAnswered = [&answer](std::string_view key) {
        return !answer.question.IsOpen() && std::ranges::find(answer.keys, key) != answer.keys.end();
    };
    for (const auto& [asked, field] : profile)
        if (asked == question) (player.onboardingData.*field).Set(EnglishText(answer.question, answer.keys.front()));
    if (question == chatsNameQuestion) player.chatsData.userChatsName.Set(answer.keys.front());

    CommonData& flags = player.commonData;
    if (const auto men = RemoteConfigProvider::GetOrDefault<std::string>(keys::HardwallForMenData);
        !men.empty() && isAnswered(men))
        flags.menGenderSelected.Set(true);
    if (question == "TXT_ASK_DATE_WHOM" && isAnswered("TXT_WOMEN")) flags.preferWomenSelected.Set(true);
    if (question == "TXT_ASK_PLAYED_BEFORE" && !isAnswered("TXT_NO")) flags.havePlayedRomanceGamesBefore.Set(true);
}

std::vector<std::string> EnglishTexts(const OnboardingAnswer& answer) {
    std::vector<std::string> texts;
    for (const std::string& key : answer.keys) texts.push_back(EnglishText(answer.question, key));
    return texts;
}

std::string ForReports(const OnboardingAnswer& answer) {
    const bool isPersonal = answer.question.IsOpen() || !answer.question.interests;
    return isPersonal && !answer.keys.empty() ? "given" : ToJson(EnglishTexts(answer));
}

}  // namespace Quenvel
