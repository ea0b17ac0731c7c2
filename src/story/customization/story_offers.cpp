#include "story/customization/story_offers.h"

#include "content/bundles/asset_bundle_storage.h"
#include "core/utils/string_extension.h"
#include "library/game_book.h"
#include "story/chapter/game_controller.h"
#include "story/dialogue/choice_price_service.h"
#include "ui/localization/localization.h"

namespace Quenvel {

std::shared_ptr<ChapterItems> CurrentChapterItems() {
    const BookChapterContent* const chapter = CurrentBook().CurrentChapter();
    const AssetBundlePtr bundle =
        chapter ? AssetBundleStorage::Get().Find(chapter->Chapter().chapterItemsBundle) : nullptr;
    return bundle ? bundle->Load<ChapterItems>() : nullptr;
}

std::vector<LookOffer> ToLookOffers(const ScriptRecord& entries, int layer) {
    std::vector<LookOffer> offers;
    for (const ScriptRecord& entry : entries.Entries()) {
        const std::vector<int> layers =
            StringExtension::ParseInts(ToText(entry.Value("layer")), true).value_or(std::vector<int>());
        offers.push_back({.name = entry.Text("name"),
                          .description = entry.Text("desc"),
                          .price = entry.Number("price"),
                          .layer = layers.empty() ? layer : layers.front(),
                          .nextBlock = entry.Block("nextBlock"),
                          .rem = entry.Text("rem"),
                          .tags = entry.Texts("tags")});
    }
    return offers;
}

namespace {

std::string Localized(const std::vector<LocalizedText>& texts, const std::string& fallback) {
    const LocalizedText* const translation = FindLocalized(texts, Localization::Current().code);
    return translation ? translation->text : fallback;
}

// Pictures always come from the chapter's items, texts and prices from there or from the entries.
std::vector<ItemOffer> ToOffers(const ScriptRecord& entries, bool hasOwnTexts) {
    const std::shared_ptr<ChapterItems> chapterItems = CurrentChapterItems();
    std::vector<ItemOffer> offers;
    if (!chapterItems) return offers;
    for (const ScriptRecord& entry : entries.Entries()) {
        ItemOffer offer;
        offer.id = entry.Text(hasOwnTexts ? "name" : "id");
        offer.name = hasOwnTexts ? entry.Text("id") : "";
        offer.nextBlock = entry.Block("nextBlock");
        offer.rem = entry.Text("rem");
        offer.tags = entry.Texts("tags");
        auto item = std::ranges::find(chapterItems->items, offer.id, &ChapterItem::id);
        if (item == chapterItems->items.end())
            item = std::ranges::find(chapterItems->items, offer.name, &ChapterItem::id);
        if (item == chapterItems->items.end()) {
            spdlog::error("The chapter has no item called {}", offer.id);
            offer.image = LoadPicture("interface/gift");
        } else {
            offer.image = item->image;
            offer.type = hasOwnTexts ? UnlockType::Free : item->type;
            if (offer.name.empty()) offer.name = Localized(item->localizedNames, item->name);
            offer.description = hasOwnTexts ? entry.Text("desc") : item->description;
            if (!hasOwnTexts) offer.localizedDescriptions = item->localizedDescriptions;
            offer.price = ChoicePriceService::AdjustPrice(hasOwnTexts ? entry.Number("priceDiamond") : item->price);
        }
        offers.push_back(std::move(offer));
    }
    if (ItemOffer* const cheapest = ChoicePriceService::FindOfferToMakeFree(offers, &ItemOffer::price))
        cheapest->price = 0;
    return offers;
}

}  // namespace

std::string ItemOffer::ShownDescription() const { return Localized(localizedDescriptions, description); }

std::vector<ItemOffer> ToChapterItems(const ScriptRecord& entries) { return ToOffers(entries, false); }
std::vector<ItemOffer> ToChapterItemsWithDescriptions(const ScriptRecord& entries) { return ToOffers(entries, true); }

}  // namespace Quenvel
