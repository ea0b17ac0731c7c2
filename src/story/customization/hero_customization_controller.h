#pragma once

#include <array>
#include <string>
#include <vector>

#include "books/heroes/book_hero_state.h"
#include "story/customization/selection_params.h"
#include "story/stage/hero_item_container.h"
#include "userdata/books/book_save_data.h"

namespace Quenvel {

class GameBook;

enum class LookKind { Body, Hair, Clothes, ExtraItem };
constexpr std::size_t lookKinds = 4;
PaidChoiceKind ToPaidChoiceKind(LookKind kind);
std::string_view NameOf(LookKind kind);  // in reports

// The reader takes one of these.
struct CustomizationStep {
    LookKind kind = LookKind::Body;
    std::vector<LookOffer> offers;
    std::vector<HeroLook> looks;  // the whole hero in each of them
};

// Who shows the steps.
class ICustomizationView {
  public:
    // Ends with the place of the look that was taken, and paid for.
    virtual Task<int> Choose(CustomizationStep step) = 0;

  protected:
    ~ICustomizationView() = default;
};

// How a selection ended. Empty: nothing was chosen.
struct CustomizationResult {
    bool isPaid = false;
    ScriptClosure nextBlock;
};

// Leads the reader through the looks that the story offers, from the body to what is put on last. What leaves no choice
// is put on at once. Each choice is worn, remembered and reported, and the look is saved at the end.
class HeroCustomizationController {
  public:
    HeroCustomizationController(GameBook* itsBook, BookHeroStatePtr itsHero, ICustomizationView& itsView,
                                std::string itsSource);

    // One of these says what there is to choose.
    void OfferBasic();  // the body and hair
    void OfferByPlaces(const std::vector<int>& hairs, const std::vector<int>& clothes);
    void OfferClothes(const std::vector<std::string>& names);
    void Offer(LookKind kind, std::vector<LookOffer> looks);

    std::vector<LookKind> Steps() const;  // that the reader will see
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
    std::array<std::vector<LookOffer>, lookKinds> offers;
    CustomizationResult result;
    bool isImpossible = false;
};

}  // namespace Quenvel
