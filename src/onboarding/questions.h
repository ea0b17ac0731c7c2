#pragma once

#include <boost/describe.hpp>
#include <string>
#include <string_view>
#include <vector>

#include "engine/text/json.h"

// The questions for a new player, without their windows: which questions there are, what is saved of an answer, and
// what analytics get. Options are identified by their keys; texts are only displayed.
namespace Quenvel {

struct OnboardingOption {
    std::string key;
    std::string text;  // in the player's language
};

// One question, as remote configuration has it.
struct SubOnboardingDataNode {
    std::string headerKey;         // the key of the text; identifies the question
    std::string headerTranslated;  // the text, if this version of the game doesn't know the key
    std::string questionType;      // "open": the player writes
    int maxToSelect = 0;
    bool interests = false;  // tags to choose from; all other questions are personal
    bool randomize = false;
    std::vector<std::string> pointsKeys;
    std::vector<std::string> pointsTranslated;  // the texts, if this version of the game doesn't know all keys

    bool IsOpen() const { return questionType == "open"; }
    int Limit() const { return maxToSelect < 1 ? 1 : maxToSelect; }
    std::string Id() const;  // for analytics
    std::string Header() const;
    std::vector<OnboardingOption> Options() const;
};
BOOST_DESCRIBE_STRUCT(SubOnboardingDataNode, (),
                      (headerKey, headerTranslated, questionType, maxToSelect, interests, randomize, pointsKeys,
                       pointsTranslated))

struct OnboardingAnswer {
    SubOnboardingDataNode question;
    std::vector<std::string> keys;  // options in the order of choosing; for an open question, the written text
};

// Returns the questions for this player.
std::vector<SubOnboardingDataNode> OnboardingQuestions();
// Saves what the game needs later: the player's name in the chats, four other answers in English, and three flags.
void SaveAnswer(const OnboardingAnswer& answer);
std::vector<std::string> EnglishTexts(const OnboardingAnswer& answer);
// Returns what analytics may get: interests as a list of English texts, and only "given" for personal answers. If no
// option is chosen, it is an empty list.
std::string ForReports(const OnboardingAnswer& answer);

}  // namespace Quenvel
