#include "books/heroes/book_hero_state.h"

#include <array>

#include "books/story_texts.h"
#include "core/logging/logger.h"

namespace Quenvel {

namespace {

constexpr std::string_view maleMark = "_male";  // "_female" doesn't contain it

template <class Item>
int IndexOf(const std::vector<Item>& items, const std::string& name) {
    const auto found = std::ranges::find(items, name, &Item::Name);
    return name.empty() || found == items.end() ? -1 : static_cast<int>(found - items.begin());
}
template <class Item>
int IndexOf(const std::vector<Item>& items, int index) {
    return index >= 0 && index < static_cast<int>(items.size()) ? index : -1;
}
constexpr const char* KeyType(int) { return "index"; }
constexpr const char* KeyType(const std::string&) { return "name"; }

}  // namespace

std::string_view RaceMark(std::string_view bodyName) {
    for (const std::string_view mark : {"_white", "_latino", "_black", "_asian"})
        if (bodyName.find(mark) != std::string_view::npos) return mark;
    return {};
}

BookHeroState::BookHeroState(std::shared_ptr<ChapterHero> asset) : wardrobe(std::move(asset)) {}

bool BookHeroState::IsMainHero() const {
    return std::ranges::find(wardrobe->names, StoryTexts::mainHero) != wardrobe->names.end();
}

bool BookHeroState::IsMale() const { return body.Name().find(maleMark) != std::string::npos; }

template <class Item, class Key>
bool BookHeroState::Select(Selected<Item>& part, const char* kind, const Key& key) {
    const int found = IndexOf(*part.all, key);
    if (found < 0) {
        // Scripts may name an item that only some heroes have.
        const bool isMistake = std::is_same_v<Key, int> || part.all->empty();
        if (isMistake) Logger::LogError(*this, "Hero with {} ID has no {} with {} {}", Id(), kind, KeyType(key), key);
        return false;
    }
    part.index = found;
    return true;
}
template bool BookHeroState::Select(Selected<ChapterHeroBody>&, const char*, const int&);
template bool BookHeroState::Select(Selected<ChapterHeroBody>&, const char*, const std::string&);
template bool BookHeroState::Select(Selected<ChapterHeroHair>&, const char*, const int&);
template bool BookHeroState::Select(Selected<ChapterHeroHair>&, const char*, const std::string&);
template bool BookHeroState::Select(Selected<ChapterHeroClothes>&, const char*, const int&);
template bool BookHeroState::Select(Selected<ChapterHeroClothes>&, const char*, const std::string&);

bool BookHeroState::SelectBodyOfRace(const std::vector<std::string>& names) {
    if (names.size() == 1) return SelectBody(names.front());
    const std::string_view race = isBodyChosen ? RaceMark(body.Name()) : std::string_view();
    const auto fitting = std::ranges::find_if(
        names, [race](const std::string& name) { return !race.empty() && name.find(race) != std::string::npos; });
    return fitting != names.end() && SelectBody(*fitting);
}

void BookHeroState::MatchRaceOf(const BookHeroState& parent) {
    const std::string_view race = parent.isBodyChosen ? RaceMark(parent.body.Name()) : std::string_view();
    const bool isSameRace = isBodyChosen && RaceMark(body.Name()) == race;  // the story may have chosen this body
    if (race.empty() || isSameRace) return;
    const auto fitting =
        std::ranges::find_if(wardrobe->bodies, [race](const auto& one) { return RaceMark(one.Name()) == race; });
    if (fitting != wardrobe->bodies.end()) SelectBody(static_cast<int>(fitting - wardrobe->bodies.begin()));
}

bool BookHeroState::AddExtraItem(const std::string& name, const std::vector<int>& layers) {
    const int found = IndexOf(wardrobe->extraItems, name);
    if (found < 0) {
        Logger::LogError(*this, "Hero with {} ID has no extra item with name {}", Id(), name);
        return false;
    }
    ChapterHeroExtraItem& item = wardrobe->extraItems[static_cast<std::size_t>(found)];
    if (std::ranges::find(extraItems, &item) != extraItems.end()) return false;
    if (!layers.empty()) {
        item.layer = layers.front();
        item.additionalLayers = layers;
    }
    extraItems.push_back(&item);
    return true;
}

void BookHeroState::RemoveExtraItemsOnLayer(int layer) {
    std::erase_if(extraItems, [layer](const ChapterHeroExtraItem* item) { return item->layer == layer; });
}

void BookHeroState::RemoveExtraItemsByName(const std::string& name) {
    std::erase_if(extraItems, [&name](const ChapterHeroExtraItem* item) { return item->Name() == name; });
}

// --- Saving and restoring --------------------------------------------------------------------------------------------

void BookHeroState::Restore(const ChapterHeroSavedData& saved) {
    const auto restore = [this](auto& part, const char* kind, const std::string& name, int index) {
        const int found = IndexOf(*part.all, name);
        if (found >= 0)
            part.index = found;
        else if (!part.all->empty())
            Select(part, kind, index);
    };
    restore(body, "body", saved.BodyName, saved.BodyIndex);
    restore(hair, "hair", saved.HairName, saved.HairIndex);
    restore(clothes, "clothes", saved.ClothesName, saved.ClothesIndex);
    isBodyChosen = saved.BodyWasSelected;

    extraItems.clear();
    for (const auto& [layer, index] : saved.ExtraItems)
        if (IndexOf(wardrobe->extraItems, index) >= 0)
            AddExtraItem(wardrobe->extraItems[static_cast<std::size_t>(index)].Name(), {layer});
    if (!saved.ExtraItems.empty()) return;
    for (const ExtraItemData& item : saved.ExtraItemsDatas)
        AddExtraItem(item.Name, item.AdditionalLayers.empty() ? std::vector{item.Layer} : item.AdditionalLayers);
}

void BookHeroState::WriteTo(ChapterHeroSavedData& saved) const {
    const bool isFirst = std::exchange(saved.ID, Id()).empty();
    saved.BodyIndex = body.index;
    saved.BodyName = body.Name();
    saved.BodyWasSelected = isBodyChosen;
    if (isFirst || saved.HairIndex != hair.index) saved.PreviousHairIndex = isFirst ? hair.index : saved.HairIndex;
    saved.HairIndex = hair.index;
    saved.HairName = saved.PreviousHairName = hair.Name();  // the previous hair is known by index only
    if (isFirst || saved.ClothesIndex != clothes.index) {
        saved.PreviousClothesIndex = isFirst ? clothes.index : saved.ClothesIndex;
        saved.PreviousClothesName = isFirst ? clothes.Name() : saved.ClothesName;
    }
    saved.ClothesIndex = clothes.index;
    saved.ClothesName = clothes.Name();

    saved.ExtraItems.clear();
    saved.ExtraItemsDatas.clear();
    for (const ChapterHeroExtraItem* const item : extraItems)
        saved.ExtraItemsDatas.push_back({.Name = item->Name(),
                                         .Description = item->description,
                                         .Layer = item->layer,
                                         .SecondItemName = item->secondItem ? item->secondItem->Name() : "",
                                         .AdditionalLayers = item->additionalLayers});
}

}  // namespace Quenvel
