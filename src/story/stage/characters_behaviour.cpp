#include "story/stage/characters_behaviour.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/content.h"
#include "books/story_texts.h"
#include "library/game_book.h"
#include "story/chapter/game_controller.h"
#include "story/dialogue/dialog_system.h"
#include "story/stage/custom_stage.h"

namespace Quenvel {

namespace {

// Finds a hero by any of the names that scripts use.
BookHeroStatePtr FindHero(const std::string& heroId) { return CurrentBook().FindHeroByKey(heroId); }

}  // namespace

Task<> CharactersBehaviour::SelectAndShow(std::string heroId, std::string emotion, DialogSide side) {
    CustomCharacter* character = Find(heroId);
    if (!character) character = CreateNewCharacter(heroId);
    if (current.Get() != character) DialogSystem::Get().HideCharacters();  // with their text
    current = character;
    if (!character) co_return;

    const ChapterHeroBody* const body = character->Hero()->Body();
    if (!body || (!body->emotions.empty() && !FindEmotion(*body, emotion)))
        AnalyticsSender::SendEvent(events::ContentError("The hero " + heroId + " has no emotion " + emotion));
    co_await character->Show(std::move(emotion), side);
    if (current) PrepareNextSpeakers();
}

// Draws the next speakers while the player is reading.
void CharactersBehaviour::PrepareNextSpeakers() {
    constexpr std::ptrdiff_t lines = 2;
    const std::vector<ScriptBlock>& blocks = GameController::Get().Script().Blocks();
    const auto currentBlock = std::ranges::find(blocks, CurrentBook().Saves().CurrentProgress(), &ScriptBlock::name);
    std::vector<PicturePtr> next;
    for (auto block = currentBlock; block != blocks.end() && block - currentBlock <= lines; ++block)
        for (const ScriptCall& call : block->calls) {
            const bool isSpoken = block != currentBlock && call.command == "ShowDialog" && call.texts.size() > 3;
            if (!isSpoken || call.texts[0].starts_with(StoryTexts::phoneMarker)) continue;
            const BookHeroStatePtr hero = FindHero(call.texts[1]);
            if (!hero) continue;
            DialogSide side = DialogSide::None;
            boost::describe::enum_from_string(call.texts[3].c_str(), side);
            const bool isOnStage = hero == current->Hero();  // others enter with their usual face
            next.push_back(current->Prepare(*hero, isOnStage ? call.texts[2] : "", side));
        }
    nextPictures = std::move(next);
}

void CharactersBehaviour::Hide() {
    if (current) current->Hide();
    current = nullptr;
}

CustomCharacter* CharactersBehaviour::Find(const std::string& heroId) const {
    const BookHeroStatePtr hero = FindHero(heroId);
    const auto found = std::ranges::find_if(characters, [&](const Ref<CustomCharacter>& character) {
        return hero && character && character->Hero() == hero;
    });
    return found == characters.end() ? nullptr : found->Get();
}

CustomCharacter* CharactersBehaviour::CreateNewCharacter(const std::string& heroId) {
    const BookHeroStatePtr hero = FindHero(heroId);
    if (!hero) {
        AnalyticsSender::SendEvent(events::ContentError(
            "Hero with " + heroId + " doesn't exist. Error: the chapter has no such hero. CreateNewCharacter"));
        return nullptr;
    }
    if (const BookHeroStatePtr parent = CurrentBook().FindHeroById(hero->Wardrobe().parentId))
        hero->MatchRaceOf(*parent);
    // The body of a hero is final once the player has seen it. The player is no longer asked to choose one.
    if (const ChapterHeroBody* const body = hero->Body()) hero->SelectBody(body->Name());
    CustomCharacter& character = CustomStage::Get().AddCharacter();
    character.SetHero(hero);
    characters.emplace_back(character);
    return &character;
}

bool CharactersBehaviour::ContainsCharacter(const std::string& heroId) const { return Find(heroId) != nullptr; }

void CharactersBehaviour::RemoveHero(const std::string& heroId) {
    CustomCharacter* const character = Find(heroId);
    if (!character) return;
    std::erase(characters, Ref<CustomCharacter>(character));
    character->Destroy();
}

}  // namespace Quenvel
