#pragma once

#include <array>
#include <string>
#include <vector>

#include "books/heroes/book_hero_state.h"
#include "story/customization/story_offers.h"
#include "story/stage/hero_item_container.h"
#include "userdata/books/book_save_data.h"

namespace Quenvel {

class GameBook;

enum class LookKind { Body, Hair, Clothes, ExtraItem };
constexpr std::size_t lookKindCount = 4;
PaidChoiceKind ToPaidChoiceKind(LookKind kind);
std::string_view NameOf(LookKind kind);  // for analytics

// One choice that the player has to make.
struct CustomizationStep {
    LookKind kind = LookKind::Body;
    std::vector<LookOffer> offers;
    std::vector<HeroLook> looks;  // the whole hero with each of the offers
};

// Shows the steps to the player.
class ICustomizationView {
  public:
    // Returns the index of the chosen offer, which has been paid for.
    virtual Task<int> Choose(CustomizationStep step) = 0;

  protected:
    ~ICustomizationView() = default;
};

// The result of a selection. It has its default values if nothing was chosen.
struct CustomizationResult {
    bool isPaid = false;
    ScriptClosure nextBlock;
};

// Leads the player through the looks that the story offers, from the body to the extra items. If there is only one
// offer, the hero wears it automatically. Every choice is remembered and reported, and the look is saved at the end.
class HeroCustomizationController {
  public:
    HeroCustomizationController(GameBook* book, BookHeroStatePtr hero, ICustomizationView& view, std::string source);

    // Call one of these to set the offers.
    void OfferBasic();  // the body and hair
    void OfferByIndices(const std::vector<int>& hairs, const std::vector<int>& clothes);
    void OfferClothes(const std::vector<std::string>& names);
    void Offer(LookKind kind, std::vector<LookOffer> looks);

    std::vector<LookKind> Steps() const;  // the ones that the player will see
    Task<CustomizationResult> Run();

  private:
    std::vector<LookOffer>& Offers(LookKind kind) { return offers[static_cast<std::size_t>(kind)]; }
    void OfferBodies();
    void OfferHairs();
    std::string WornName(LookKind kind) const;
    CustomizationStep MakeStep(LookKind kind);
    void Take(LookKind kind, const LookOffer& offer);
    void Report(LookKind kind, const LookOffer& offer) const;
    static void CountForChallenges(LookKind kind);

    GameBook* const book;
    const BookHeroStatePtr hero;
    ICustomizationView& view;
    const std::string source;
    const bool hadDefaultBody;  // when the selection began; then the player hasn't chosen the hair yet, either
    std::array<std::vector<LookOffer>, lookKindCount> offers;
    CustomizationResult result;
    bool isImpossible = false;  // the hero lacks an offered item, or has no body to dress
};

}  // namespace Quenvel
