#include "story/customization/customization_window.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/looks.h"
#include "core/game_core.h"
#include "economy/offers/offers_waterfall_service.h"
#include "engine/motion/motion.h"
#include "story/customization/story_purchase.h"
#include "ui/localization/localization.h"
#include "userdata/events.h"
#include "userdata/sections/challenges_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

constexpr std::string_view face = "smile";  // of whoever tries something on
constexpr double secondsToNext = 0.2;       // until the story has asked for more
constexpr float foldingSeconds = 0.26f;
constexpr float foldedHeight = 264;  // of the sheet that stays
// From the figure's place above the sheet to that which heroes have on the stage.
constexpr float wholeScale = 1.28f;
constexpr float wholeShift = 205;

// What of a hero's picture is seen on a cell.
constexpr Rect headView{140, 10, 340, 440};
constexpr Rect clothesView{24, 340, 530, 542};

constexpr std::array<const char*, lookKinds> stepNames{"bodyStep", "hairStep", "clothesStep", "extraStep"};
constexpr std::array<const char*, lookKinds> screenNames{"BodySelection", "HairSelection", "ClothSelection", ""};

std::string DefaultDescription(LookKind kind, bool isFamiliar) {
    constexpr std::array<const char*, lookKinds> keys{"TXT_CHOOSE_YOUR_TYPE", "TXT_CHOOSE_YOUR_HAIR", "TXT_CHOOSE_LOOK",
                                                      "TXT_CHOOSE_ACCESSORIES"};
    const bool isFriend = isFamiliar && kind == LookKind::Clothes;
    return Localization::TranslateForBook(isFriend ? "TXT_CHOOSE_FAMILIAR" : keys[static_cast<std::size_t>(kind)]);
}

}  // namespace

void CustomizationWindowV2::OnCreated() {
    picker->Shown.Connect(this, &CustomizationWindowV2::OnLookShown);
    picker->Confirmed.Connect(this, [this](int place) { confirmed.Set(place); });
    yes->Tapped.Connect(this, [this] { liked.Set(true); });
    no->Tapped.Connect(this, [this] { liked.Set(false); });
    fold->Tapped.Connect(this, &CustomizationWindowV2::ToggleSheet);
    wallet->Tapped.Connect(this, [] { GameServices::Get<OffersWaterfallService>().RestartWaterfall(); });
}

void CustomizationWindowV2::Close() {
    isFinished = true;
    staysForNext = false;
    StopRoutines();
    answer.Give({});
    DefaultAnimatedWindow::Close();
}

// --- What the story asks for -----------------------------------------------------------------------------------------

void CustomizationWindowV2::SelectBodyAndHair(Finished finished) {
    Begin([finished](const CustomizationResult& result) { finished(result.isPaid); },
          [](HeroCustomizationController& hero) { hero.OfferBasic(); });
}

void CustomizationWindowV2::SelectHairAndClothes(const std::vector<int>& hairs, const std::vector<int>& clothes,
                                                 Finished finished) {
    Begin([finished](const CustomizationResult& result) { finished(result.isPaid); },
          [&](HeroCustomizationController& hero) { hero.OfferByPlaces(hairs, clothes); });
}

void CustomizationWindowV2::SelectClothesByNames(const std::vector<std::string>& names, Finished finished) {
    Begin([finished](const CustomizationResult& result) { finished(result.isPaid); },
          [&](HeroCustomizationController& hero) { hero.OfferClothes(names); });
}

void CustomizationWindowV2::SelectClothes(std::vector<LookOffer> offers, BranchChosen chosen) {
    Branch(LookKind::Clothes, std::move(offers), std::move(chosen));
}
void CustomizationWindowV2::SelectHair(std::vector<LookOffer> offers, BranchChosen chosen) {
    Branch(LookKind::Hair, std::move(offers), std::move(chosen));
}
void CustomizationWindowV2::SelectExtraItems(std::vector<LookOffer> offers, BranchChosen chosen) {
    Branch(LookKind::ExtraItem, std::move(offers), std::move(chosen));
}

void CustomizationWindowV2::Branch(LookKind kind, std::vector<LookOffer> offers, BranchChosen chosen) {
    Begin([chosen](const CustomizationResult& result) { chosen(result.nextBlock); },
          [&](HeroCustomizationController& hero) { hero.Offer(kind, std::move(offers)); });
}

void CustomizationWindowV2::Begin(Answered answered, const std::function<void(HeroCustomizationController&)>& offer) {
    StopRoutines();
    isFinished = staysForNext = false;
    answer.Await(std::move(answered));
    customization = std::make_unique<HeroCustomizationController>(book, parameters, *this, source);
    offer(*customization);
    const std::vector<LookKind> shown = customization->Steps();
    for (std::size_t kind = 0; kind < lookKinds; ++kind)
        steps->FindNode(stepNames[kind])->SetActive(std::ranges::count(shown, static_cast<LookKind>(kind)) > 0);
    steps->SetActive(shown.size() > 1 && !parameters->Wardrobe().isFamiliar);
    closeWithoutAnimation = shown.empty() && step.offers.empty();  // nobody has seen it
    Run(Select());
}

Task<> CustomizationWindowV2::Select() {
    const CustomizationResult result = co_await customization->Run();
    isFinished = true;
    answer.Give(result);
    if (!closeWithoutAnimation) {
        co_await StayForNext();
    }
    Close();
}

// A story often goes on with the hair: then the hero stays before the reader's eyes.
Task<> CustomizationWindowV2::StayForNext() {
    staysForNext = true;
    HideSheet();
    const double end = FrameLoop::Get().Time() + secondsToNext;
    co_await Until([this, end] { return FrameLoop::Get().Time() >= end || WindowsManager::GetTopWindow() != this; });
}

// --- One step --------------------------------------------------------------------------------------------------------

Task<int> CustomizationWindowV2::Choose(CustomizationStep next) {
    step = std::move(next);
    ShowStep();
    for (;;) {
        confirmed = {};
        const int place = co_await confirmed;
        const LookOffer& offer = step.offers[static_cast<std::size_t>(place)];
        if (offer.price > 0 && !TryBuy(place)) continue;
        co_await ShowItemChosen();
        if (offer.price > 0 || offer.isBought || step.kind != LookKind::Clothes || !parameters->IsMainHero())
            co_return place;
        if (co_await ConfirmLook()) co_return place;
    }
}

void CustomizationWindowV2::ShowStep() {
    const auto kind = static_cast<std::size_t>(step.kind);
    static_cast<Toggle*>(steps->FindNode(stepNames[kind]))->SetOn(true);
    scenery->PlayIfNeeded(screenNames[kind]);
    if (isFolded) ToggleSheet();
    ShowSheet(*choosing);
    std::vector<PickedOffer> offers;
    for (std::size_t place = 0; place < step.offers.size(); ++place) offers.push_back(ToPicked(place));
    picker->Show(std::move(offers));
}

PickedOffer CustomizationWindowV2::ToPicked(std::size_t place) const {
    const LookOffer& offer = step.offers[place];
    const HeroLook& look = step.looks[place];
    const bool isDress = step.kind == LookKind::Clothes;
    const bool isWorn = isDress || step.kind == LookKind::ExtraItem;
    const char* const confirm = isWorn                     ? "TXT_WEAR_THIS"
                                : parameters->IsMainHero() ? "TXT_THATS_ME"
                                : parameters->IsMale()     ? "TXT_THATS_HIM"
                                                           : "TXT_THATS_HER";
    PickedOffer picked;
    picked.picture = ComposeHero(look, face);
    picked.thing = isDress ? look.clothes->item : picked.picture;
    picked.view = isDress ? clothesView : headView;
    picked.title = offer.description.empty() ? DefaultDescription(step.kind, parameters->Wardrobe().isFamiliar)
                                             : offer.description;
    picked.confirm = Localization::TranslateForBook(confirm);
    picked.price = offer.price;
    picked.whenFree = Localization::TranslateForBook("TXT_YOURS");
    return picked;
}

void CustomizationWindowV2::OnLookShown(int place) {
    const LookOffer& offer = step.offers[static_cast<std::size_t>(place)];
    const bool isFree = offer.price <= 0;
    AnalyticsSender::SendEvent(
        events::CustomizationItemShown2(NameOf(step.kind), offer.name, isFree, source, offer.price));
    AnalyticsSender::SendEvent(events::WardrobeItemShown2(NameOf(step.kind), offer.name, isFree, source));
}

bool CustomizationWindowV2::TryBuy(int place) {
    const LookOffer& offer = step.offers[static_cast<std::size_t>(place)];
    const Payment payment =
        Buy(*book, {ToPaidChoiceKind(step.kind), place, NameOf(step.kind), offer.name, offer.price}, source);
    if (payment == Payment::Refused) {
        picker->ShowMissingDiamonds();
        return false;
    }
    UserData::Get().newChallengesData.firstClothBought.Set(true);
    GameCore::Events().Publish(ChallengeActionEvent{ChallengeType::MakePremiumChoice});
    return true;
}

// The whole hero is seen while the badge comes and goes.
Task<> CustomizationWindowV2::ShowItemChosen() {
    HideSheet();
    const TweenHandle badge = Sequence(this)
                                  .Call([this] { itemChosenBadge->SetActive(true); })
                                  .Append(*itemChosenBadge, {Property::Opacity, 0.f, 1, 0.5f})
                                  .Wait(0.5f)
                                  .Append(*itemChosenBadge, {Property::Opacity, 1.f, 0, 0.5f})
                                  .Play();
    co_await badge;
    itemChosenBadge->SetActive(false);
}

Task<bool> CustomizationWindowV2::ConfirmLook() {
    liked = {};
    ShowSheet(*confirmPanel);
    const bool answered = co_await liked;
    if (!answered) ShowSheet(*choosing);
    co_return answered;
}

// It stays away once nothing is left to ask: it would only flash up while the window leaves.
void CustomizationWindowV2::ShowSheet(const Node& question) {
    choosing->SetActive(&question == &*choosing);
    confirmPanel->SetActive(&question == &*confirmPanel);
    Animate(*sheet, {Property::Opacity, {}, 1, 0.2f});
    ShowWholeHero(isFolded);
    picker->Root().SetInteractive(true);
}

void CustomizationWindowV2::HideSheet() {
    picker->Root().SetInteractive(false);
    Animate(*sheet, {Property::Opacity, {}, 0, 0.2f});
    ShowWholeHero(true);
}

void CustomizationWindowV2::ToggleSheet() {
    isFolded = !isFolded;
    fold->ShowState(isFolded ? "folded" : "open");
    const float way = isFolded ? std::max(sheet->Place().h - foldedHeight, 0.f) : 0;
    Animate(*sheet, {Property::OffsetY, {}, way, foldingSeconds});
    ShowWholeHero(isFolded);
}

void CustomizationWindowV2::ShowWholeHero(bool isWhole) {
    Animate(*pages, {Property::Scale, {}, isWhole ? wholeScale : 1, foldingSeconds});
    Animate(*pages, {Property::OffsetY, {}, isWhole ? wholeShift : 0, foldingSeconds});
}

}  // namespace Quenvel
