#include <stdexcept>

#include "analytics/analytics_sender.h"
#include "analytics/events/content.h"
#include "books/story_texts.h"
#include "core/utils/string_extension.h"
#include "library/game_book.h"
#include "story/commands/command_listener.h"
#include "story/dialogue/dialog_system.h"

namespace Quenvel {

// Throws if the script gave an index that the wardrobe doesn't have.
static void RequireItem(bool exists) {
    if (!exists) throw std::runtime_error("nothing has this index");
}

void CommandListener::ChangeLook(const std::string& hero, const char* command,
                                 const std::function<void(BookHeroState&)>& change) {
    if (!controller.TryRecord(OneTimeChange::Look)) return;
    try {
        const BookHeroStatePtr state = book.FindHeroByKey(hero);
        if (!state) throw std::runtime_error("no such hero");
        const BookHeroState before = *state;
        change(*state);
        if (!save.heroSavedDatas.Find(state->Id())) book.SaveHeroState(before);  // so that it can be taken back
        book.SaveHeroState(*state);
    } catch (const std::exception& error) {
        AnalyticsSender::SendEvent(events::ContentError(
            fmt::format("Changing hero failed. Hero {} doesn't exist. Error:{}. {}", hero, error.what(), command)));
    }
}

// Returns the hero's look as last saved.
const ChapterHeroSavedData& CommandListener::SavedLook(const BookHeroState& hero) const {
    const ChapterHeroSavedData* const look = save.heroSavedDatas.Find(hero.Id());
    if (!look) throw std::runtime_error("no saved look");
    return *look;
}

void CommandListener::ChangeHero(std::string hero, std::optional<int> body, std::optional<int> hair,
                                 std::optional<int> clothes) {
    ChangeLook(hero, "ChangeHero", [&](BookHeroState& state) {
        if (body) RequireItem(state.SelectBody(*body));
        if (clothes) RequireItem(state.SelectClothes(*clothes));
        if (hair) RequireItem(state.SelectHair(*hair));
    });
}

void CommandListener::HeroHairChange(std::string hero, std::string hair) {
    ChangeLook(hero, "HeroHairChange", [&](BookHeroState& state) { state.SelectHair(hair); });
}

void CommandListener::HeroClothChange(std::string hero, std::string clothes) {
    ChangeLook(hero, "HeroClothChange", [&](BookHeroState& state) { state.SelectClothes(clothes); });
}

void CommandListener::HeroBodyChange(std::string hero, std::vector<std::string> bodies) {
    DialogSystem::Get().RemoveCharacter(hero);
    ChangeLook(hero, "HeroBodyChange", [&](BookHeroState& state) { state.SelectBodyOfRace(bodies); });
}

void CommandListener::HeroSetLastSelectedCloth(std::string hero) {
    ChangeLook(hero, "HeroClothChange",
               [this](BookHeroState& state) { state.SelectClothes(SavedLook(state).SelectedClothesName); });
}

void CommandListener::RollBackOldClothes(std::string hero) {
    ChangeLook(
        hero.empty() ? std::string(StoryTexts::mainHero) : hero, "HeroClothChange",
        [this](BookHeroState& state) { RequireItem(state.SelectClothes(SavedLook(state).PreviousClothesIndex)); });
}

void CommandListener::RollBackOldHair(std::string hero) {
    ChangeLook(hero.empty() ? std::string(StoryTexts::mainHero) : hero, "RollBackOldHair",
               [this](BookHeroState& state) { RequireItem(state.SelectHair(SavedLook(state).PreviousHairIndex)); });
}

void CommandListener::HeroLayerChange(std::string hero, int layer, std::string item) {
    ChangeLook(hero, "HeroLayerChange", [&](BookHeroState& state) { state.AddExtraItem(item, {layer}); });
}

void CommandListener::HeroAddLayer(std::string hero, std::string layers, std::string item) {
    const std::vector<int> numbers = StringExtension::ParseInts(layers, true).value_or(std::vector<int>());
    if (numbers.empty()) return;
    ChangeLook(hero, "HeroLayerChange", [&](BookHeroState& state) { state.AddExtraItem(item, numbers); });
}

void CommandListener::HeroLayerRemove(std::string hero, int layer) {
    ChangeLook(hero, "HeroLayerRemove", [&](BookHeroState& state) { state.RemoveExtraItemsOnLayer(layer); });
}

void CommandListener::HeroDeleteLayer(std::string hero, std::string, std::string item) {
    ChangeLook(hero, "HeroLayerRemove", [&](BookHeroState& state) { state.RemoveExtraItemsByName(item); });
}

}  // namespace Quenvel
