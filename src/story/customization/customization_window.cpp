#include "story/customization/customization_window.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/looks.h"
#include "core/events/events_manager.h"
#include "economy/offers/offers_waterfall_service.h"
#include "engine/motion/motion.h"
#include "story/customization/story_purchase.h"
#include "ui/localization/localization.h"
#include "userdata/events.h"
#include "userdata/sections/challenges_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

constexpr double maxSecondsToNext = 0.2;  // time for the story to ask for another selection
constexpr float foldingSeconds = 0.26f;
constexpr float foldedHeight = 264;  // the part of the sheet that stays visible
// Moves the figure from its place above the sheet to the place that heroes have on the stage.
constexpr float wholeScale = 1.28f;
constexpr float wholeShift = 205;

// The parts of a hero's picture that the cells show.
constexpr Rect headView{140, 10, 340, 440};
constexpr Rect clothesView{24, 340, 530, 542};

constexpr std::array<const char*, lookKindCount> stepNames{"bodyStep", "hairStep", "clothesStep", "extraStep"};
constexpr std::array<const char*, lookKindCount> screenNames{"BodySelection", "HairSelection", "ClothSelection", ""};

std::string DefaultDescription(LookKind kind, const BookHeroState& hero) {
    using Keys = std::array<const char*, lookKindCount>;
    constexpr Keys forPlayer{"TXT_CHOOSE_YOUR_TYPE", "TXT_CHOOSE_YOUR_HAIR", "TXT_CHOOSE_LOOK",
                             "TXT_CHOOSE_ACCESSORIES"};
    constexpr Keys forOthers{"TXT_CHOOSE_THEIR_TYPE", "TXT_CHOOSE_THEIR_HAIR", "TXT_CHOOSE_FAMILIAR",
                             "TXT_CHOOSE_ACCESSORIES"};
    const Keys& keys = hero.IsMainHero() && !hero.Wardrobe().isFamiliar ? forPlayer : forOthers;
    return Localization::TranslateForBook(keys[static_cast<std::size_t>(kind)]);
}

}  // namespace

void CustomizationWindowV2::OnCreated() {
    picker->Shown.Connect(this, &CustomizationWindowV2::OnLookShown);
    picker->Confirmed.Connect(this, [this](int index) { confirmed.Set(index); });
    yes->Tapped.Connect(this, [this] { liked.Set(true); });
    no->Tapped.Connect(this, [this] { liked.Set(false); });
    fold->Tapped.Connect(this, &CustomizationWindowV2::ToggleSheet);
    wallet->Tapped.Connect(this, [] { OffersWaterfallService::Get().RestartWaterfall(); });
}

void CustomizationWindowV2::Close() {
    isFinished = true;
    awaitsNextSelection = false;
    CancelTasks();
    pendingDone.Call({});
    DefaultAnimatedWindow::Close();
}

// --- Selections for the story ----------------------------------------------------------------------------------------

void CustomizationWindowV2::SelectBodyAndHair(Finished finished) {
    StartSelection([finished](const CustomizationResult& result) { finished(result.isPaid); },
                   [](HeroCustomizationController& hero) { hero.OfferBasic(); });
}

void CustomizationWindowV2::SelectHairAndClothes(const std::vector<int>& hairs, const std::vector<int>& clothes,
                                                 Finished finished) {
    StartSelection([finished](const CustomizationResult& result) { finished(result.isPaid); },
                   [&](HeroCustomizationController& hero) { hero.OfferByIndices(hairs, clothes); });
}

void CustomizationWindowV2::SelectClothesByNames(const std::vector<std::string>& names, Finished finished) {
    StartSelection([finished](const CustomizationResult& result) { finished(result.isPaid); },
                   [&](HeroCustomizationController& hero) { hero.OfferClothes(names); });
}

void CustomizationWindowV2::SelectClothes(std::vector<LookOffer> offers, BranchChosen chosen) {
    SelectBranch(LookKind::Clothes, std::move(offers), std::move(chosen));
}
void CustomizationWindowV2::SelectHair(std::vector<LookOffer> offers, BranchChosen chosen) {
    SelectBranch(LookKind::Hair, std::move(offers), std::move(chosen));
}
void CustomizationWindowV2::SelectExtraItems(std::vector<LookOffer> offers, BranchChosen chosen) {
    SelectBranch(LookKind::ExtraItem, std::move(offers), std::move(chosen));
}

void CustomizationWindowV2::SelectBranch(LookKind kind, std::vector<LookOffer> offers, BranchChosen chosen) {
    StartSelection([chosen](const CustomizationResult& result) { chosen(result.nextBlock); },
                   [&](HeroCustomizationController& hero) { hero.Offer(kind, std::move(offers)); });
}

void CustomizationWindowV2::StartSelection(Done done, const std::function<void(HeroCustomizationController&)>& offer) {
    CancelTasks();
    isFinished = awaitsNextSelection = false;
    pendingDone.Set(std::move(done));
    customization = std::make_unique<HeroCustomizationController>(book, parameters, *this, source);
    offer(*customization);
    const std::vector<LookKind> shown = customization->Steps();
    for (std::size_t kind = 0; kind < lookKindCount; ++kind)
        steps->FindNode(stepNames[kind])->SetActive(std::ranges::count(shown, static_cast<LookKind>(kind)) > 0);
    steps->ShowState(shown.size() > 1 ? "several" : "single");
    steps->SetActive(shown != std::vector{LookKind::ExtraItem} && !parameters->Wardrobe().isFamiliar);
    closeWithoutAnimation = shown.empty() && step.offers.empty();  // nothing has been shown
    Run(Select());
}

Task<> CustomizationWindowV2::Select() {
    const CustomizationResult result = co_await customization->Run();
    isFinished = true;
    pendingDone.Call(result);
    if (!closeWithoutAnimation) {
        co_await WaitForNextSelection();
    }
    Close();
}

// Stories often ask for the hair next. So the window stays open for a moment, and the hero stays on the screen.
Task<> CustomizationWindowV2::WaitForNextSelection() {
    awaitsNextSelection = true;
    HideSheet();
    const double end = FrameLoop::Get().Time() + maxSecondsToNext;
    co_await Until([this, end] { return FrameLoop::Get().Time() >= end || WindowsManager::GetTopWindow() != this; });
}

// --- One step --------------------------------------------------------------------------------------------------------

Task<int> CustomizationWindowV2::Choose(CustomizationStep next) {
    step = std::move(next);
    ShowStep();
    for (;;) {
        confirmed = {};
        const int index = co_await confirmed;
        const LookOffer& offer = step.offers[static_cast<std::size_t>(index)];
        if (offer.price > 0 && !TryBuy(index)) continue;
        co_await ShowItemChosen();
        if (offer.price > 0 || step.kind != LookKind::Clothes || !parameters->IsMainHero()) co_return index;
        if (co_await ConfirmLook()) co_return index;
    }
}

void CustomizationWindowV2::ShowStep() {
    const auto kind = static_cast<std::size_t>(step.kind);
    static_cast<Toggle*>(steps->FindNode(stepNames[kind]))->SetOn(true);
    scenery->PlayIfNeeded(screenNames[kind]);
    if (isFolded) ToggleSheet();
    ShowSheet(*choosing);
    std::vector<PickedOffer> offers;
    for (std::size_t index = 0; index < step.offers.size(); ++index) offers.push_back(ToPicked(index));
    picker->Show(std::move(offers));
    if (step.offers.front().price > 0) FreeChoices::RevealLuxury();
}

PickedOffer CustomizationWindowV2::ToPicked(std::size_t index) const {
    const LookOffer& offer = step.offers[index];
    const HeroLook& look = step.looks[index];
    const bool isDress = step.kind == LookKind::Clothes;
    const bool isWorn = isDress || step.kind == LookKind::ExtraItem;
    const char* const confirm = isWorn                     ? "TXT_WEAR_THIS"
                                : parameters->IsMainHero() ? "TXT_THATS_ME"
                                : parameters->IsMale()     ? "TXT_THATS_HIM"
                                                           : "TXT_THATS_HER";
    PickedOffer picked;
    picked.picture = ComposeHero(look);
    picked.thumbnail = isDress ? look.clothes->item : picked.picture;
    picked.view = isDress ? clothesView : headView;
    picked.title = offer.description.empty() ? DefaultDescription(step.kind, *parameters) : offer.description;
    picked.confirm = Localization::TranslateForBook(confirm);
    picked.price = offer.price;
    picked.freeText = Localization::TranslateForBook("TXT_YOURS");
    return picked;
}

void CustomizationWindowV2::OnLookShown(int index) {
    const LookOffer& offer = step.offers[static_cast<std::size_t>(index)];
    const bool isFree = offer.price <= 0;
    AnalyticsSender::SendEvent(
        events::CustomizationItemShown2(NameOf(step.kind), offer.name, isFree, source, offer.price));
    AnalyticsSender::SendEvent(events::WardrobeItemShown2(NameOf(step.kind), offer.name, isFree, source));
}

bool CustomizationWindowV2::TryBuy(int index) {
    const LookOffer& offer = step.offers[static_cast<std::size_t>(index)];
    const Payment payment =
        Buy(*book, {ToPaidChoiceKind(step.kind), index, NameOf(step.kind), offer.name, offer.price, offer.description},
            source);
    if (payment == Payment::Refused) {
        picker->ShowMissingDiamonds();
        return false;
    }
    UserData::Get().newChallengesData.firstClothBought.Set(true);
    EventsManager::Get().Publish(ChallengeActionEvent{ChallengeType::MakePremiumChoice});
    return true;
}

// Shows the whole hero while the badge is visible.
Task<> CustomizationWindowV2::ShowItemChosen() {
    constexpr float fadingSeconds = 0.5f;
    HideSheet();
    itemChosenBadge->Show(fadingSeconds);
    co_await Seconds(2 * fadingSeconds);
    itemChosenBadge->Hide(fadingSeconds);
    co_await Seconds(fadingSeconds);
}

Task<bool> CustomizationWindowV2::ConfirmLook() {
    liked = {};
    ShowSheet(*confirmPanel);
    const bool isLiked = co_await liked;
    if (!isLiked) ShowSheet(*choosing);
    co_return isLiked;
}

// Not called after the last question: the sheet would only flash while the window closes.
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
    const float distance = isFolded ? std::max(sheet->Place().h - foldedHeight, 0.f) : 0;
    Animate(*sheet, {Property::OffsetY, {}, distance, foldingSeconds});
    ShowWholeHero(isFolded);
}

void CustomizationWindowV2::ShowWholeHero(bool isWhole) {
    Animate(*pages, {Property::Scale, {}, isWhole ? wholeScale : 1, foldingSeconds});
    Animate(*pages, {Property::OffsetY, {}, isWhole ? wholeShift : 0, foldingSeconds});
}

}  // namespace Quenvel
