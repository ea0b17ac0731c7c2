#pragma once

#include <string>

#include "story/dialogue/answer_option.h"

// What happens when an answer is taken. The menu and the phone go through these steps, each in its own order.
namespace Quenvel {
class Node;
}

namespace Quenvel::TakingAnswer {

// The answers that the reader has before the eyes.
void ReportShown(const std::vector<AnswerOption>& answers);

// By a free choice of a membership, else with diamonds. False: not enough of them, and then nothing has changed.
bool Pay(const AnswerOption& answer, const std::string& place);
// The player's first one and the fourth are told to others. The first sends the club's button out from `second`, the
// second answer's place.
void CountPaidAnswer(const AnswerOption& answer, const Node& second);
void ReportChoice(const AnswerOption& answer);
// What later chapters ask for. What spoke for a paid answer speaks for none that follows.
void Remember(const AnswerOption& answer);

}  // namespace Quenvel::TakingAnswer
