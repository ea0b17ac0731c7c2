#include "story/customization/hero_customization_controller.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/choices.h"
#include "analytics/events/looks.h"
#include "books/story_texts.h"
#include "core/events/events_manager.h"
#include "core/logging/logger.h"
#include "library/books_service.h"
#include "story/chapter/game_controller.h"
#include "story/customization/story_purchase.h"
#include "story/dialogue/choice_price_service.h"
#include "story/dialogue/choice_rules.h"
#include "ui/localization/localization.h"
#include "userdata/events.h"
#include "userdata/sections/reader_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

constexpr std::size_t maxOffers = 4;
constexpr std::string_view currentItem = "current";  // stands for what the hero wears

struct KindInfo {
    std::string_view name;
    PaidChoiceKind paidChoice;
    ChallengeType challenge;
    bool isReportedAsItem;  // in addition to the choice
};
constexpr std::array<KindInfo, lookKindCount> kinds{{
    {"body", PaidChoiceKind::Body, ChallengeType::None, true},
    {"hair", PaidChoiceKind::Hair, ChallengeType::ChangeHairstyle, false},
    {"clothes", PaidChoiceKind::Cloth, ChallengeType::ChangeOutfit, true},
    {"layer", PaidChoiceKind::Extra, ChallengeType::None, true},
}};
const KindInfo& InfoOf(LookKind kind) { return kinds[static_cast<std::size_t>(kind)]; }

// Books in several languages share a wardrobe. So a description is either a text key or plain text.
std::string Describe(const std::string& description) {
    return Localization::HasText(description) ? Localization::TranslateForBook(description) : description;
}

template <class Item>
LookOffer ToOffer(const Item& item) {
    LookOffer offer{.name = item.Name(), .price = item.price, .rem = item.rem, .tags = item.tags};
    if constexpr (requires { item.description; }) offer.description = Describe(item.description);
    return offer;
}

// The first items of a wardrobe.
template <class Item>
std::vector<LookOffer> FirstOffers(const std::vector<Item>& items) {
    std::vector<LookOffer> offers;
    for (const Item& item : items)
        if (offers.size() < maxOffers) offers.push_back(ToOffer(item));
    return offers;
}

// The first item takes the place of one that doesn't exist.
template <class Item>
std::vector<LookOffer> OffersAt(const std::vector<int>& indices, const std::vector<Item>& items, LookKind kind,
                                const std::string& hero) {
    std::vector<LookOffer> offers;
    for (const int index : indices) {
        const bool exists = index >= 0 && index < std::ssize(items);
        if (!exists) spdlog::error("Hero with {} ID has no {} with index {}", hero, NameOf(kind), index);
        if (!items.empty()) offers.push_back(ToOffer(items[exists ? static_cast<std::size_t>(index) : 0]));
    }
    return offers;
}

template <class Item>
const Item* Named(const std::vector<Item>& items, const std::string& name) {
    const auto found = std::ranges::find(items, name, &Item::Name);
    return found == items.end() ? nullptr : &*found;
}

}  // namespace

PaidChoiceKind ToPaidChoiceKind(LookKind kind) { return InfoOf(kind).paidChoice; }
std::string_view NameOf(LookKind kind) { return InfoOf(kind).name; }

HeroCustomizationController::HeroCustomizationController(GameBook* book_, BookHeroStatePtr hero_,
                                                         ICustomizationView& view_, std::string source_)
    : book(book_),
      hero(std::move(hero_)),
      view(view_),
      source(std::move(source_)),
      hadDefaultBody(!hero->IsBodyChosen()) {
    const std::string& parentId = hero->Wardrobe().parentId;
    if (const BookHeroStatePtr parent = parentId.empty() ? nullptr : book->FindHeroById(parentId))
        hero->MatchRaceOf(*parent);
}

// --- Offers ----------------------------------------------------------------------------------------------------------

void HeroCustomizationController::OfferBodies() {
    if (hero->IsBodyChosen()) return;
    Offers(LookKind::Body) = FirstOffers(hero->Wardrobe().bodies);
    if (!Offers(LookKind::Body).empty()) return;
    Logger::LogError(*this, "Hero with {} ID has no bodies", hero->Id());
    isImpossible = true;
}

void HeroCustomizationController::OfferHairs() { Offers(LookKind::Hair) = FirstOffers(hero->Wardrobe().hairs); }

void HeroCustomizationController::OfferBasic() {
    OfferBodies();
    OfferHairs();
}

void HeroCustomizationController::OfferByIndices(const std::vector<int>& hairs, const std::vector<int>& clothes) {
    OfferBodies();
    const ChapterHero& wardrobe = hero->Wardrobe();
    Offers(LookKind::Hair) = OffersAt(hairs, wardrobe.hairs, LookKind::Hair, hero->Id());
    Offers(LookKind::Clothes) = OffersAt(clothes, wardrobe.clothes, LookKind::Clothes, hero->Id());
}

void HeroCustomizationController::OfferClothes(const std::vector<std::string>& names) {
    std::vector<LookOffer> looks;
    for (const std::string& name : names) {
        const std::string itemName = name == currentItem ? WornName(LookKind::Clothes) : name;
        const ChapterHeroClothes* const item = Named(hero->Wardrobe().clothes, itemName);
        looks.push_back(item ? ToOffer(*item) : LookOffer{.name = itemName});
        if (name == currentItem) looks.back().price = 0;
    }
    Offer(LookKind::Clothes, std::move(looks));
}

// If the hero lacks something that the story offers, or has no bodies, nothing is chosen and the story continues with
// the first block that an offer names.
void HeroCustomizationController::Offer(LookKind kind, std::vector<LookOffer> looks) {
    OfferBodies();
    if (kind != LookKind::Hair && hadDefaultBody) OfferHairs();
    const ChapterHero& wardrobe = hero->Wardrobe();
    for (LookOffer& look : looks) {
        if (look.name == currentItem) look.name = WornName(kind);
        const bool exists = kind == LookKind::Hair      ? Named(wardrobe.hairs, look.name) != nullptr
                            : kind == LookKind::Clothes ? Named(wardrobe.clothes, look.name) != nullptr
                                                        : Named(wardrobe.extraItems, look.name) != nullptr;
        if (exists) continue;
        Logger::LogError(*this, "The story offers {} to hero {}, who has no such item", look.name, hero->Id());
        isImpossible = true;
    }
    if (isImpossible) {
        const auto next = std::ranges::find_if(looks, [](const LookOffer& look) { return bool(look.nextBlock); });
        if (next != looks.end()) result.nextBlock = next->nextBlock;
    }
    Offers(kind) = std::move(looks);
}

std::string HeroCustomizationController::WornName(LookKind kind) const {
    if (kind == LookKind::Hair) return hero->Hair() ? hero->Hair()->Name() : "";
    if (kind == LookKind::Clothes) return hero->Clothes() ? hero->Clothes()->Name() : "";
    return hero->ExtraItems().empty() ? "" : hero->ExtraItems().back()->Name();
}

std::vector<LookKind> HeroCustomizationController::Steps() const {
    std::vector<LookKind> steps;
    for (std::size_t kind = 0; kind < lookKindCount && !isImpossible; ++kind)
        if (offers[kind].size() > 1) steps.push_back(static_cast<LookKind>(kind));
    return steps;
}

// --- Choosing --------------------------------------------------------------------------------------------------------

Task<CustomizationResult> HeroCustomizationController::Run() {
    for (std::size_t i = 0; i < lookKindCount && !isImpossible; ++i) {
        if (offers[i].empty()) continue;
        const LookKind kind = static_cast<LookKind>(i);
        const CustomizationStep step = MakeStep(kind);
        std::size_t taken = 0;
        const bool isChoice = step.offers.size() > 1;
        if (isChoice) {
            const auto isPaid = [](const LookOffer& offer) { return offer.price > 0; };
            if (kind == LookKind::Clothes && std::ranges::any_of(step.offers, isPaid))
                ChoiceRules::TryShowFirstChoiceTutor();
            taken = static_cast<std::size_t>(co_await view.Choose(step));
        }
        Take(kind, step.offers.at(taken));
        if (isChoice) CountForChallenges(kind);
    }
    book->SaveHeroState(*hero, true);
    co_return result;
}

CustomizationStep HeroCustomizationController::MakeStep(LookKind kind) {
    CustomizationStep step{kind, Offers(kind), {}};
    ChapterHero& wardrobe = hero->Wardrobe();
    if (step.offers.size() > 1)
        if (LookOffer* const cheapest = ChoicePriceService::FindOfferToMakeFree(step.offers, &LookOffer::price))
            cheapest->price = 0;
    for (std::size_t i = 0; i < step.offers.size(); ++i) {
        LookOffer& offer = step.offers[i];
        offer.isBought = offer.price > 0 && WasBought(*book, ToPaidChoiceKind(kind), static_cast<int>(i));
        if (offer.isBought) offer.price = 0;
        HeroLook look = HeroLook::Of(*hero);
        if (kind == LookKind::Body) look.body = Named(wardrobe.bodies, offer.name);
        if (kind == LookKind::Hair) look.hair = Named(wardrobe.hairs, offer.name);
        if (kind == LookKind::Clothes) look.clothes = Named(wardrobe.clothes, offer.name);
        if (kind == LookKind::ExtraItem) {
            const auto item = std::ranges::find(wardrobe.extraItems, offer.name, &ChapterHeroExtraItem::Name);
            if (item->layer != offer.layer) {
                item->layer = offer.layer;
                item->additionalLayers = {offer.layer};
            }
            look.extraItems = {&*item};
        }
        step.looks.push_back(std::move(look));
    }
    return step;
}

void HeroCustomizationController::Take(LookKind kind, const LookOffer& offer) {
    Logger::Log(*this, "Hero {} takes {}", hero->Id(), offer.name);
    if (kind == LookKind::Body) hero->SelectBody(offer.name);
    if (kind == LookKind::Hair) hero->SelectHair(offer.name);
    if (kind == LookKind::Clothes) hero->SelectClothes(offer.name);
    if (kind == LookKind::ExtraItem) hero->AddExtraItem(offer.name, {});
    if (kind != LookKind::Body) {
        if (!offer.rem.empty()) book->AddRemData(offer.rem);
        result.nextBlock = offer.nextBlock;
    }
    result.isPaid |= offer.price > 0 || offer.isBought;
    Report(kind, offer);
}

void HeroCustomizationController::Report(LookKind kind, const LookOffer& offer) const {
    const KindInfo& info = InfoOf(kind);
    const bool isFree = offer.price <= 0;
    const std::string tags = ToJson(offer.tags);
    AnalyticsSender::SendEvent(events::ItemCustomizationSelected(offer.name, offer.price, info.name, tags));
    if (!isFree) {
        AnalyticsSender::SendEvent(events::CrystalSpentOnCustomization(offer.price, info.name, offer.name));
        UserData::Get().readerData.paidChoicesCustomizationCount.Add(1);
    }
    if (info.isReportedAsItem) {
        AnalyticsSender::SendEvent(
            events::CustomizationItemSelected2(info.name, offer.name, isFree, source, offer.price));
        AnalyticsSender::SendEvent(events::WardrobeItemChosen2(info.name, offer.name, isFree, source));
    }
    AnalyticsSender::SendEvent(events::ChoicesSelected2({.type = "customization",
                                                         .tags = tags,
                                                         .kind = info.name,
                                                         .price = offer.price,
                                                         .payment = isFree ? "free" : "paid",
                                                         .text = offer.name,
                                                         .language = Localization::Current().code}));
}

// Only choices of the player count, not what the story puts on by itself.
void HeroCustomizationController::CountForChallenges(LookKind kind) {
    const ChallengeType challenge = InfoOf(kind).challenge;
    if (challenge != ChallengeType::None) EventsManager::Get().Publish(ChallengeActionEvent{challenge});
}

}  // namespace Quenvel
