#pragma once

#include <string>
#include <vector>

#include "economy/memberships/free_choices.h"
#include "story/script/script_value.h"
#include "ui/unlock_type.h"

namespace Quenvel {

// Why a paid answer is free for this player at the moment. 4 and 5 are unused.
enum class PriceModifierType { None, BoughtChoice, PremiumAccessFree, ExpensiveVipFree, Vip2TiersFree = 6 };

// One answer of a choice.
struct AnswerOption {
    static constexpr int maxAnswers = 4;  // how many fit on the screen
    int id = 0;                           // number of its button, from 1; 0 if no button is left
    UnlockType answerType = UnlockType::Free;
    PriceModifierType priceModifier = PriceModifierType::None;
    std::string optionText;
    std::string originalText;  // for analytics: without names that players chose
    int priceDiamond = 0;
    ScriptClosure nextBlock;
    std::string rem;          // what the story remembers if the answer is taken
    std::string consequence;  // tells the player what the answer leads to
    int motivationId = 0;     // the emotion that is shown when the answer is taken
    std::string animationTip;
    bool force = false;
    bool isRnd = false;  // taken when the time runs out
    bool isTimingChoice = false;
    OrderedMap<std::string, std::string> tags;

    bool IsPremium() const { return answerType == UnlockType::Premium; }
    bool IsSub() const { return answerType == UnlockType::Sub; }
    bool IsPremFree() const { return priceModifier == PriceModifierType::PremiumAccessFree; }
    bool IsVipFree() const {
        return priceModifier == PriceModifierType::ExpensiveVipFree ||
               priceModifier == PriceModifierType::Vip2TiersFree;
    }
    FreeChoices::Stock FreeStock() const {  // the stock of free answers that pays for it
        return priceModifier == PriceModifierType::ExpensiveVipFree ? FreeChoices::Stock::ExpensiveVip
                                                                    : FreeChoices::Stock::Vip2Tiers;
    }
};

// Converts a script's answers, with the prices for this player. Throws if an answer has an unknown type.
std::vector<AnswerOption> ToOptions(const ScriptRecord& answers, bool isTimed);

}  // namespace Quenvel
