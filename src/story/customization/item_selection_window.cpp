#include "story/customization/item_selection_window.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/choices.h"
#include "analytics/events/looks.h"
#include "core/scenes/scenes_service.h"
#include "economy/shop/shop_defaults.h"
#include "engine/scene/command.h"
#include "story/customization/story_purchase.h"
#include "ui/localization/localization.h"
#include "userdata/sections/currency_data.h"
#include "userdata/sections/reader_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

constexpr double handingOverSeconds = 1.25;
constexpr std::string_view kind = "item";
constexpr std::string_view paid = "paid";  // the only payment that counts as a paid choice

std::string_view UnlockTypeOf(const ItemOffer& item) { return boost::describe::enum_to_string(item.type, ""); }

AnalyticsEvent CrystalSpentOnItem(const ItemOffer& item) {
    return {"crystal_spent_on",
            Reach::Product,
            {{"id", item.id},
             {"description", item.description},
             {"picture", item.image ? item.image->Name() : ""},
             {"type", UnlockTypeOf(item)},
             {"price", item.price}}};
}

AnalyticsEvent ChapterItemSelected(const ItemOffer& item, std::string_view tags) {
    return {"chapter_item_selected",
            Reach::Product,
            {{"id", item.id},
             {"description", item.description},
             {"type", UnlockTypeOf(item)},
             {"price", item.price},
             IfSet("tags", tags == "{}" || tags == "null" ? std::string_view() : tags)}};
}

AnalyticsEvent ItemsShown(const std::vector<ItemOffer>& items) {
    AnalyticsEvent event("items_shown", Reach::Product);
    for (std::size_t i = 0; i < items.size(); ++i) {
        event.parameters.emplace_back(fmt::format("id_{}", i), items[i].id);
        event.parameters.emplace_back(fmt::format("item_{}", i), items[i].description);
        event.parameters.emplace_back(fmt::format("type_{}", i), UnlockTypeOf(items[i]));
        event.parameters.emplace_back(fmt::format("price_{}", i), items[i].price);
    }
    return event;
}

}  // namespace

void ItemSelectionWindowV2::OnCreated() {
    picker->Shown.Connect(this, &ItemSelectionWindowV2::OnItemShown);
    picker->Confirmed.Connect(this, &ItemSelectionWindowV2::Confirm);
    wallet->Tapped.Connect(this, [] { ShopDefaults::OpenShop(std::string(ScenesService::Active())); });
}

void ItemSelectionWindowV2::HandleParameters() {
    AnalyticsSender::SendEvent(ItemsShown(parameters));
    std::vector<PickedOffer> offers;
    for (const ItemOffer& item : parameters) {
        PickedOffer& offer = offers.emplace_back();
        offer.picture = offer.thumbnail = item.image;
        offer.title = item.name;
        offer.description = item.ShownDescription();
        offer.confirm = Localization::TranslateForBook("TXT_TAKE_IT");
        offer.price = item.price;
        offer.freeText = Localization::TranslateForBook("TXT_COSTS_NOTHING");
    }
    picker->Show(std::move(offers));
    if (parameters.size() > 1) return;
    Root().ShowState("single");
    Command::Create<TimerCommand>(Object(), handingOverSeconds).Finished.Connect(this, [this](bool) {
        Select(0, "auto");
    });
}

void ItemSelectionWindowV2::Close() {
    ItemSelected.Call(nullptr);
    DefaultAnimatedWindow::Close();
}

void ItemSelectionWindowV2::OnItemShown(int index) {
    const ItemOffer& item = parameters[static_cast<std::size_t>(index)];
    AnalyticsSender::SendEvent(
        events::CustomizationItemShown2(kind, item.id, item.price <= 0, GetWindowPath(), item.price));
    if (item.price > 0 && parameters.size() > 1) FreeChoices::RevealLuxury();
}

void ItemSelectionWindowV2::Confirm(int index) {
    const ItemOffer& item = parameters[static_cast<std::size_t>(index)];
    if (item.price <= 0) return Select(index, "free");
    const Payment payment = Buy(*book, {PaidChoiceKind::Item, index, kind, item.id, item.price, item.name}, source);
    if (payment == Payment::Refused) return picker->ShowMissingDiamonds();
    AnalyticsSender::SendEvent(CrystalSpentOnItem(item));
    if (payment == Payment::FreeForMember && GetMemberPrice())  // analytics count it as spending 0 diamonds
        UserData::Get().currencyData.TrySpendDiamonds(
            0, {.source = source, .itemName = std::string(kind), .itemDetail = item.id});
    Select(index, payment == Payment::Paid ? paid : "vip");
}

void ItemSelectionWindowV2::Select(int index, std::string_view paymentName) {
    const ItemOffer& item = parameters[static_cast<std::size_t>(index)];
    const std::string tags = ToJson(item.tags);
    AnalyticsSender::SendEvent(events::ChoicesSelected2({.type = "item",
                                                         .tags = tags,
                                                         .kind = kind,
                                                         .price = item.price,
                                                         .payment = paymentName,
                                                         .text = item.id,
                                                         .language = Localization::Current().code}));
    const std::string picture = item.image ? item.image->Name() : "";
    AnalyticsSender::SendEvent(events::ItemCustomizationSelected(picture, item.price, kind, tags));
    AnalyticsSender::SendEvent(
        events::CustomizationItemSelected2("Item", item.id, item.price <= 0, GetWindowPath(), item.price));
    AnalyticsSender::SendEvent(ChapterItemSelected(item, tags));
    if (paymentName == paid) UserData::Get().readerData.paidChoicesCount.Add(1);
    ItemSelected.Call(&item);
    Close();
}

}  // namespace Quenvel
