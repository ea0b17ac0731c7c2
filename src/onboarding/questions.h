#pragma once

#include <boost/describe.hpp>
#include <string>
#include <string_view>
#include <vector>

#include "engine/text/json.h"

// The questions to a new player, without a window: what is asked, what an answer leaves in the player's data, and how
// much of it reports tell. Options go by their keys; texts are only for the eye.
namespace Quenvel {

struct OnboardingOption {
    std::string key;
    std::string text;  // in the player's language
};

// One question, as remote configuration has it.
struct SubOnboardingDataNode {
    std::string headerKey;         // of its text, and its identity
    std::string headerTranslated;  // where the program lacks the key
    std::string questionType;      // "open": the player writes
    int maxToSelect = 0;
    bool interests = false;  // tags to choose from; all other questions are personal
    bool randomize = false;
    std::vector<std::string> pointsKeys;
    std::vector<std::string> pointsTranslated;  // where the program lacks one of the keys

    bool IsOpen() const { return questionType == "open"; }
    int Limit() const { return maxToSelect < 1 ? 1 : maxToSelect; }
    std::string Id() const;  // for reports
    std::string Header() const;
    std::vector<OnboardingOption> Options() const;
};
BOOST_DESCRIBE_STRUCT(SubOnboardingDataNode, (),
                      (headerKey, headerTranslated, questionType, maxToSelect, interests, randomize, pointsKeys,
                       pointsTranslated))

struct OnboardingAnswer {
    SubOnboardingDataNode question;
    std::vector<std::string> keys;  // of the chosen options, in the order of choosing; of an open one what was written
};

// Those that this player is asked.
std::vector<SubOnboardingDataNode> OnboardingQuestions();
// What the game goes by later: four of the answers, in English, and three marks.
void KeepAnswer(const OnboardingAnswer& answer);
std::vector<std::string> EnglishTexts(const OnboardingAnswer& answer);
// Tags as a list of English texts. What is personal is only said to be given.
std::string ForReports(const OnboardingAnswer& answer);

}  // namespace Quenvel
