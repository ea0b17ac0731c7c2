#include "story/customization/offer_picker.h"

#include "core/events/events_manager.h"
#include "core/game_manager.h"
#include "economy/memberships/subscription_service.h"
#include "engine/motion/motion.h"
#include "engine/render/screen.h"
#include "engine/render/text_block.h"
#include "engine/text/strings.h"
#include "story/customization/story_purchase.h"
#include "story/dialogue/show_price.h"
#include "ui/localization/localization.h"
#include "userdata/events.h"

namespace Quenvel {

namespace {

constexpr float stripWidth = 984;
constexpr float cellGap = 24;
constexpr std::size_t maxVisibleCells = 4;
constexpr std::size_t maxShortTitle = 28;  // in characters; longer titles are whole sentences

}  // namespace

void OfferCell::Show(const PickedOffer& offer, float width, bool showsPrice) {
    thumbnail->SetPicture(offer.thumbnail);
    thumbnail->ChangeAppearance().view = offer.view;
    Root().ChangeRules().w = width;
    Root().ShowState(offer.price > 0 ? "paid" : "free");
    caption->SetActive(showsPrice);
    diamond->SetActive(offer.price > 0);
    owned->SetActive(offer.price <= 0);
}

void OfferCell::ShowPrice(const PickedOffer& offer) {
    const bool isForMember = offer.price > 0 && GetMemberPrice();
    diamond->SetPicture(isForMember ? "interface/crown" : "interface/diamond");
    price->SetText(isForMember ? "" : offer.price > 0 ? std::to_string(offer.price) : offer.freeText);
}

void OfferPicker::OnCreated() {
    pageScroll->PageChanged.Connect(this, &OfferPicker::OnPageChanged);
    pageScroll->Pressed.Connect(this, [this](const Touch&) { target = -1; });
    leftArrow->Tapped.Connect(this, [this] { GoTo(current - 1); });
    rightArrow->Tapped.Connect(this, [this] { GoTo(current + 1); });
    for (Element<Button>* const button : {&confirmFree, &confirmPaid})
        (*button)->Tapped.Connect(this, [this] { Confirmed.Raise(current); });
    // What members pay can change while the player chooses: the membership ends, or another device uses up its free
    // choices.
    SubscriptionService::Get().AccessChanged.Connect(this, [this](AccessKind, bool) { ShowPrices(); });
    EventsManager::Get().Subscribe<PlayerDataMergedEvent>(this, &OfferPicker::ShowPrices);
}

void OfferPicker::Show(std::vector<PickedOffer> newOffers) {
    GameManager::Get().PostponeDrawing();  // until the new pictures are drawn; the window may be open already
    offers = std::move(newOffers);
    pages.Show(offers, [](Node& node, const PickedOffer& offer) {
        Pic& picture = *node.FindNode<Pic>("picture");
        picture.SetPicture(offer.picture);
        if (offer.picture) offer.picture->Prepare(picture.Measure(Screen::Get().Size(), {Node::Free, Node::Free}));
    });
    const float visibleCells = static_cast<float>(std::clamp<std::size_t>(offers.size(), 2, maxVisibleCells));
    const float width = (stripWidth - (visibleCells - 1) * cellGap) / visibleCells;
    const bool isAnyPaid = std::ranges::any_of(offers, [](const PickedOffer& offer) { return offer.price > 0; });
    int index = 0;
    cells.Show(offers, [&](OfferCell& shown, const PickedOffer& offer) {
        shown.Show(offer, width, isAnyPaid);
        shown.Root().Tapped.DisconnectAll();
        shown.Root().Tapped.Connect(this, [this, index] { GoTo(index); });
        ++index;
    });
    target = -1;
    current = 0;  // set first, or `OnPageChanged` would show it again
    pageScroll->SetOffset(0);
    cellScroll->SetOffset(0);
    ShowCurrent();
}

void OfferPicker::GoTo(int index) {
    if (index < 0 || index >= static_cast<int>(offers.size()) || index == current) return;
    target = index;
    pageScroll->GoToPage(index);
    current = index;
    ShowCurrent();
}

void OfferPicker::OnPageChanged(int newPage) {
    if (target == newPage) target = -1;
    if (target >= 0 || newPage == current || newPage >= static_cast<int>(offers.size())) return;
    current = newPage;
    ShowCurrent();
}

void OfferPicker::ShowCurrent() {
    const PickedOffer& offer = offers[static_cast<std::size_t>(current)];
    for (std::size_t i = 0; i < cells.Count(); ++i)
        cells[i].Root().ShowState(static_cast<int>(i) == current ? "chosen" : "idle");
    cellScroll->GoTo(cells[static_cast<std::size_t>(current)].Root());
    leftArrow->SetVisible(current > 0);
    rightArrow->SetVisible(current + 1 < static_cast<int>(offers.size()));
    counter->SetText(
        Localization::TranslateForBook("TXT_CHOICE_OF", {std::to_string(current + 1), std::to_string(offers.size())}));
    counter->SetActive(offers.size() > 1);
    title->SetText(EscapeMarkup(offer.title));
    title->ShowState(CountCharacters(offer.title) > maxShortTitle ? "long" : "short");
    description->SetText(EscapeMarkup(offer.description));
    description->SetActive(!offer.description.empty());

    const bool isPaid = offer.price > 0;
    confirmFree->SetActive(!isPaid);
    confirmPaid->SetActive(isPaid);
    (isPaid ? confirmPaid : confirmFree)->SetText(EscapeMarkup(offer.confirm));
    sparks->SetActive(isPaid);
    ShowPrices();
    Shown.Raise(current);
}

void OfferPicker::ShowPrices() {
    for (std::size_t i = 0; i < offers.size(); ++i) cells[i].ShowPrice(offers[i]);
    if (offers.empty()) return;
    const int price = offers[static_cast<std::size_t>(current)].price;
    ShowPrice(*confirmPaid, price, GetMemberPrice());
    wallet->SetActive(price > 0);
}

void OfferPicker::ShowMissingDiamonds() {
    if (Motion* const shake = wallet->Find<Motion>()) shake->Play();
}

}  // namespace Quenvel
