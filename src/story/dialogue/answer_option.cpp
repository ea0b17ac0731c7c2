#include "story/dialogue/answer_option.h"

#include <limits>
#include <set>
#include <stdexcept>

#include "economy/memberships/free_choices.h"
#include "library/game_book.h"
#include "story/chapter/game_controller.h"
#include "story/customization/story_purchase.h"
#include "story/dialogue/choice_price_service.h"
#include "story/script/line_text.h"

namespace Quenvel {

namespace {

constexpr int priceWithoutMembership = 12;

bool IsBought(const AnswerOption& answer, GameBook& book) {
    return BookProgressCounter::IsPaidChoiceBought(book.Saves(), answer.id) ||
           WasBought(book, PaidChoiceKind::Dialog, answer.id) || WasBought(book, PaidChoiceKind::Telephone, answer.id);
}

PriceModifierType FindPriceModifier(const AnswerOption& answer, GameBook* book) {
    if (book && IsBought(answer, *book)) return PriceModifierType::BoughtChoice;
    if (FreeChoices::AreAllChoicesFree()) return PriceModifierType::PremiumAccessFree;
    if (FreeChoices::HasAny(FreeChoices::Stock::ExpensiveVip)) return PriceModifierType::ExpensiveVipFree;
    if (FreeChoices::HasAny(FreeChoices::Stock::Vip2Tiers)) return PriceModifierType::Vip2TiersFree;
    return PriceModifierType::None;
}

void NormalizeType(AnswerOption& answer) {
    if (answer.IsSub()) {
        answer.answerType = UnlockType::Premium;
        answer.priceDiamond = priceWithoutMembership;
    }
    if (answer.IsPremium() && answer.priceDiamond < 1) answer.answerType = UnlockType::Free;
    if (!answer.IsPremium()) answer.priceDiamond = 0;  // only premium answers have a price, whatever the script says
}

// The price for finding the cheapest answer. An ad counts as a price of 1, because it may not be available.
// An answer without a button can't be taken at all.
int EffectivePrice(const AnswerOption& answer) {
    if (answer.id == 0) return std::numeric_limits<int>::max();
    return answer.IsPremium() ? answer.priceDiamond : answer.answerType == UnlockType::RewardVideo ? 1 : 0;
}

void SetPrice(AnswerOption& answer, GameBook* book) {
    if (answer.IsPremium()) {
        answer.priceModifier = FindPriceModifier(answer, book);
        if (answer.priceModifier == PriceModifierType::BoughtChoice) answer.motivationId = 0;
        if (answer.priceModifier != PriceModifierType::None) answer.priceDiamond = 0;
    }
    answer.priceDiamond = ChoicePriceService::AdjustPrice(answer.priceDiamond);
}

// Gives each answer a button. An answer without a valid number, or with one that is already used, gets the first free
// button.
void AssignButtons(std::vector<AnswerOption>& answers) {
    std::set<int> freeButtons;
    for (int button = 1; button <= AnswerOption::maxAnswers; ++button) freeButtons.insert(button);
    std::vector<AnswerOption*> unassigned;
    for (AnswerOption& answer : answers)
        if (!freeButtons.erase(answer.id)) unassigned.push_back(&answer);
    for (AnswerOption* const answer : unassigned)
        answer->id = freeButtons.empty() ? 0 : freeButtons.extract(freeButtons.begin()).value();
}

UnlockType ReadType(const ScriptRecord& entry) {
    const std::string name = entry.Text("type");
    UnlockType type = UnlockType::Free;
    if (!boost::describe::enum_from_string(name.c_str(), type))
        throw std::runtime_error("There is no answer of the type \"" + name + "\"");
    return type;
}

// As in Lua, everything but nil and false is true.
bool IsTrue(const ScriptValue& value) {
    const bool* const flag = std::get_if<bool>(&value);
    return flag ? *flag : !std::holds_alternative<std::monostate>(value);
}

}  // namespace

std::vector<AnswerOption> ToOptions(const ScriptRecord& answers, bool isTimed) {
    const auto* const controller = GameController::Find();
    GameBook* const book = controller ? &controller->Book() : nullptr;
    std::vector<AnswerOption> options;
    for (const ScriptRecord& entry : answers.Entries()) {
        const std::string text = entry.Text("text");
        options.push_back({.id = entry.Number("id"),
                           .answerType = ReadType(entry),
                           .optionText = book ? FillNames(text, book->Saves()) : text,
                           .originalText = text,
                           .priceDiamond = entry.Number("priceDiamond"),
                           .nextBlock = entry.Block("nextBlock"),
                           .rem = entry.Text("rem"),
                           .consequence = entry.Text("consequence"),
                           .motivationId = entry.Number("motivationID"),
                           .animationTip = ToText(entry.Value("animationTip")),
                           .force = IsTrue(entry.Value("force")),
                           .isRnd = entry.Flag("isRnd"),
                           .isTimingChoice = isTimed,
                           .tags = entry.Texts("tags")});
    }
    AssignButtons(options);
    std::ranges::for_each(options, NormalizeType);
    if (AnswerOption* const cheapest = ChoicePriceService::FindOfferToMakeFree(options, EffectivePrice)) {
        cheapest->answerType = UnlockType::Free;
        cheapest->priceDiamond = 0;
    }
    for (AnswerOption& answer : options) SetPrice(answer, book);
    return options;
}

}  // namespace Quenvel
