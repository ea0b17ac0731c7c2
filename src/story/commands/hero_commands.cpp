#include <stdexcept>

#include "analytics/analytics_sender.h"
#include "analytics/events/chapters.h"
#include "analytics/events/content.h"
#include "books/story_texts.h"
#include "core/utils/string_extension.h"
#include "library/game_book.h"
#include "story/commands/command_listener.h"
#include "story/customization/story_purchase.h"
#include "story/dialogue/choice_rules.h"
#include "story/dialogue/dialog_system.h"

namespace Quenvel {

// --- Choices of the player -------------------------------------------------------------------------------------------

Task<> CommandListener::ChangeHeroName(std::string hero) {
    return HideAllAndOpen([this, hero](Done done) { controller.OpenChangeNameWindow(hero, std::move(done)); });
}

Task<> CommandListener::ShowHeroSelection(std::string hero, std::vector<int> hairs, std::vector<int> clothes,
                                          int background, ScriptClosure free, ScriptClosure paid, bool whole) {
    AnalyticsSender::SendEvent(events::ShowHeroSelection(hero, hairs, clothes, background));
    return OpenWardrobe([=, this](Done) {
        controller.OpenHeroSelection(hero, free, paid, [&](ICustomizationWindow& window, auto finished) {
            if (whole)
                window.SelectBodyAndHair(std::move(finished));
            else
                window.SelectHairAndClothes(hairs, clothes, std::move(finished));
        });
    });
}

Task<> CommandListener::HeroBasicSelection(std::string hero, std::string clothes) {
    if (DialogSystem::Get().HasCharacter(hero)) co_return;
    if (!clothes.empty()) HeroClothChange(hero, clothes);
    co_await ShowHeroSelection(hero, {}, {}, 0, {}, {}, true);
}

Task<> CommandListener::HeroClothSelection(std::string hero, std::vector<std::string> clothes, ScriptClosure free,
                                           ScriptClosure paid) {
    if (SkipsFirstClothes()) {
        controller.RunClosure(free);
        return ShowNothing();
    }
    return OpenWardrobe([=, this](Done) {
        controller.OpenHeroSelection(hero, free, paid, [&](ICustomizationWindow& window, auto finished) {
            window.SelectClothesByNames(clothes, std::move(finished));
        });
    });
}

// If the hero was dressed before the book began, the first selection of clothes is skipped.
bool CommandListener::SkipsFirstClothes() {
    if (book.ChapterProgress() != 0 || ToIntProgress(save.CurrentProgress()) != 1) return false;
    const BookHeroStatePtr hero = book.FindHeroByKey(StoryTexts::mainHero);
    const ChapterHeroSavedData* const look = hero ? save.heroSavedDatas.Find(hero->Id()) : nullptr;
    if (!look || !look->NeedSkipFirstClothesSelection) return false;
    ChapterHeroSavedData updated = *look;
    updated.NeedSkipFirstClothesSelection = false;
    save.heroSavedDatas.Put(hero->Id(), std::move(updated));
    return true;
}

Task<> CommandListener::SelectBranch(std::string hero, std::vector<LookOffer> offers, OfferLooks offer) {
    return OpenWardrobe([=, this](Done) {
        controller.OpenHeroSelection(
            hero, [&](ICustomizationWindow& window, auto chosen) { (window.*offer)(offers, std::move(chosen)); });
    });
}

Task<> CommandListener::HeroHairSelection(std::string hero, ScriptRecord offers) {
    return SelectBranch(std::move(hero), ToLookOffers(offers), &ICustomizationWindow::SelectHair);
}

Task<> CommandListener::HeroLayerSelection(std::string hero, int layer, ScriptRecord offers) {
    return SelectBranch(std::move(hero), ToLookOffers(offers, layer), &ICustomizationWindow::SelectExtraItems);
}

Task<> CommandListener::HeroClothBranch(std::string hero, ScriptRecord offers) {
    return SelectBranch(std::move(hero), ToLookOffers(offers), &ICustomizationWindow::SelectClothes);
}

Task<> CommandListener::ShowItemSelection(ScriptRecord items) { return SelectItem(ToChapterItems(items)); }

Task<> CommandListener::ShowItemSelectionWithDesc(ScriptRecord items) {
    return SelectItem(ToChapterItemsWithDescriptions(items));
}

Task<> CommandListener::SelectItem(std::vector<ItemOffer> items) {
    if (items.empty()) {  // the story can continue without an item
        AnalyticsSender::SendEvent(
            events::ContentError("Error with chapter items. Error:there is nothing to choose. ShowItemSelection"));
        co_return;
    }
    DialogSystem& dialogs = DialogSystem::Get();
    dialogs.HideCharacters();
    dialogs.CloseTelephone();
    dialogs.HidePremiumButton();
    for (std::size_t i = 0; i < items.size(); ++i)  // items that were bought here before are free
        if (WasBought(book, PaidChoiceKind::Item, static_cast<int>(i))) items[i].price = 0;

    co_await OpenAndWait([this, items](Done done) {
        const auto onChosen = controller.WhileReading([this, done](const ItemOffer* chosen) {
            if (chosen) {
                if (!chosen->rem.empty()) book.AddRemData(chosen->rem);
                controller.RunClosure(chosen->nextBlock);
            }
            done();
        });
        CustomizationWindowsOpener::OpenItemSelectionWindow(items, controller.Place(), onChosen);
        // The first price that a player sees is explained and comes with the starting diamonds, as with paid answers.
        if (items.size() > 1 && std::ranges::any_of(items, [](const ItemOffer& item) { return item.price > 0; }))
            ChoiceRules::TryShowFirstChoiceTutor();
    });
    dialogs.ShowPremiumButton();
}

// --- Changes by the story --------------------------------------------------------------------------------------------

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
