#pragma once

#include <string>
#include <vector>

#include "economy/memberships/free_choices.h"
#include "story/script/script_value.h"
#include "ui/unlock_type.h"

namespace Quenvel {

// Why a paid answer costs nothing now.
enum class PriceModifierType { None, BoughtChoice, PremiumAccessFree, ExpensiveVipFree, Vip2TiersFree = 6 };

// One answer of a choice.
struct AnswerOption {
    static constexpr int places = 4;  // on the screen
    int id = 0;                       // from 1: its button; 0: there is none for it
    UnlockType answerType = UnlockType::Free;
    PriceModifierType priceModifier = PriceModifierType::None;
    std::string optionText;
    std::string asWritten;  // for reports: without the names that players chose
    int priceDiamond = 0;
    ScriptClosure nextBlock;
    std::string rem;          // what the story remembers of it
    std::string consequence;  // what the reader is told later
    int motivationId = 0;     // the emotion that floats up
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
    FreeChoices::Stock FreeStock() const {  // which pays for it
        return priceModifier == PriceModifierType::ExpensiveVipFree ? FreeChoices::Stock::ExpensiveVip
                                                                    : FreeChoices::Stock::Vip2Tiers;
    }
};

// The answers of a choice with the prices that this player has to pay. Throws when an entry has no known type.
std::vector<AnswerOption> ToOptions(const ScriptRecord& answers, bool isTimed);

}  // namespace Quenvel
