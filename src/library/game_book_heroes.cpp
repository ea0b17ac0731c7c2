#include "content/bundles/asset_bundle_storage.h"
#include "core/events/events_manager.h"
#include "library/game_book.h"

// The heroes of a book. The bundles of the open chapter contain their wardrobes; the player's data contains their
// looks.
namespace Quenvel {

BookHeroStatePtr GameBook::FindHeroByKey(std::string_view key) {
    return openChapter ? FindHeroById(openChapter->GetHeroBundleName(key)) : nullptr;
}

BookHeroStatePtr GameBook::FindHeroById(std::string_view id) {
    if (!openChapter || id.empty()) return nullptr;
    std::vector<BookHeroStatePtr>& heroes = openChapter->heroes;
    const auto known = std::ranges::find(heroes, id, [](const BookHeroStatePtr& hero) { return hero->Id(); });
    if (known != heroes.end()) return *known;

    const AssetBundlePtr bundle = AssetBundleStorage::Get().Find(id);
    const std::shared_ptr<ChapterHero> wardrobe = bundle ? bundle->Load<ChapterHero>() : nullptr;
    if (!wardrobe) return nullptr;
    const BookHeroStatePtr hero = std::make_shared<BookHeroState>(wardrobe);
    heroes.push_back(hero);
    const auto saved = Saves().heroSavedDatas->find(hero->Id());
    if (saved != Saves().heroSavedDatas->end()) {
        const bool hasOldFormat = !saved->second.ExtraItems.empty();
        hero->Restore(saved->second);
        if (hasOldFormat) SaveHeroState(*hero);
    } else if (const BookHeroStatePtr parent = FindHeroById(wardrobe->parentId)) {
        hero->MatchRaceOf(*parent);
    }
    return hero;
}

void GameBook::SaveHeroState(const BookHeroState& state, bool rememberClothes) {
    const auto saved = Saves().heroSavedDatas->find(state.Id());
    ChapterHeroSavedData look = saved == Saves().heroSavedDatas->end() ? ChapterHeroSavedData() : saved->second;
    state.WriteTo(look);
    if (rememberClothes) look.SelectedClothesName = look.ClothesName;
    Saves().heroSavedDatas.Put(state.Id(), look);
    EventsManager::Get().Publish(HeroSavedDataChangedEvent{record.id, std::move(look)});
}

}  // namespace Quenvel
