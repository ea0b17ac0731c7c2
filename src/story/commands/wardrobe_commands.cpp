#include <stdexcept>

#include "analytics/analytics_sender.h"
#include "analytics/events/chapters.h"
#include "analytics/events/content.h"
#include "analytics/events/looks.h"
#include "books/story_texts.h"
#include "library/game_book.h"
#include "story/commands/command_listener.h"
#include "story/customization/story_purchase.h"
#include "story/dialogue/choice_rules.h"
#include "story/dialogue/dialog_system.h"
#include "ui/loading/loading_window.h"
#include "ui/loading/splash_window.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

// --- Names -----------------------------------------------------------------------------------------------------------

// The name comes last: a hero who has one is complete.
Task<> CommandListener::CreateHero() {
    const BookHeroStatePtr hero = book.FindHeroByKey(StoryTexts::mainHero);
    if (!hero) {
        AnalyticsSender::SendEvent(events::ContentError("The book has no main hero"));
        co_return;
    }
    // An offer after a purchase, or a question on leaving, may still be open.
    const auto canOpenWindow = [] {
        const DefaultWindow* const top = WindowsManager::GetTopWindow();
        return !top || dynamic_cast<const LoadingWindow*>(top) || dynamic_cast<const SplashWindow*>(top) ||
               dynamic_cast<const ICustomizationWindow*>(top);
    };
    co_await Until(canOpenWindow);
    const Promise<bool> dressed;
    CustomizationWindowsOpener::OpenCustomizationWindow(hero, controller.Place())
        .SelectBodyAndHair([dressed](bool paid) { dressed.Set(paid); });
    co_await dressed;
    co_await Until(canOpenWindow);
    const Promise<std::string> named;
    CustomizationWindowsOpener::OpenNameInputWindow(hero, controller.Place(),
                                                    [named](std::string name) { named.Set(name); });
    const std::string name = co_await named;
    RenameHero(std::string(StoryTexts::mainHero), name);
}

Task<> CommandListener::ChangeHeroName(std::string hero) {
    return HideAllAndOpen([this, hero](Done done) {
        const auto named = [this](const std::string& key, const std::string& name) { RenameHero(key, name); };
        CustomizationWindowsOpener::OpenChangeNameWindow(hero, book.FindHeroByKey(hero), controller.Place(),
                                                         controller.WhileReading(named), std::move(done));
    });
}

void CommandListener::RenameHero(const std::string& hero, const std::string& name) {
    if (hero != StoryTexts::mainHero) {
        save.changedNamesSavedDatas.Put(hero, name);
        return;
    }
    save.playerName.Set(name);
    // Analytics must not contain the name itself.
    AnalyticsSender::SendEvent(events::CustomizationItemSelected2("name", "given", true, controller.Place(), 0));
    AnalyticsSender::SendEvent(events::WardrobeItemChosen2("name", "given", true, controller.Place()));
}

// --- Looks -----------------------------------------------------------------------------------------------------------

void CommandListener::ContinueAfterSelection(const ScriptClosure& next) {
    controller.OnHeroDressed();
    controller.RunClosure(next);
    StopWait();
}

Task<> CommandListener::SelectLook(std::string hero, ScriptClosure free, ScriptClosure paid, StartSelection start) {
    return OpenWardrobe([=, this](Done) {
        const BookHeroStatePtr state = book.FindHeroByKey(hero);
        if (!state) return ContinueAfterSelection(free);
        start(CustomizationWindowsOpener::OpenCustomizationWindow(state, controller.Place()),
              controller.WhileReading([=, this](bool isPaid) { ContinueAfterSelection(isPaid ? paid : free); }));
    });
}

Task<> CommandListener::ShowHeroSelection(std::string hero, std::vector<int> hairs, std::vector<int> clothes,
                                          int background, ScriptClosure free, ScriptClosure paid, bool whole) {
    AnalyticsSender::SendEvent(events::ShowHeroSelection(hero, hairs, clothes, background));
    return SelectLook(hero, free, paid, [=](ICustomizationWindow& window, auto finished) {
        if (whole)
            window.SelectBodyAndHair(std::move(finished));
        else
            window.SelectHairAndClothes(hairs, clothes, std::move(finished));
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
    return SelectLook(hero, free, paid, [clothes](ICustomizationWindow& window, auto finished) {
        window.SelectClothesByNames(clothes, std::move(finished));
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
        const BookHeroStatePtr state = book.FindHeroByKey(hero);
        if (!state) throw std::runtime_error("no hero " + hero);
        ICustomizationWindow& window = CustomizationWindowsOpener::OpenCustomizationWindow(state, controller.Place());
        (window.*offer)(offers,
                        controller.WhileReading([this](const ScriptClosure& next) { ContinueAfterSelection(next); }));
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

// --- Items -----------------------------------------------------------------------------------------------------------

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

}  // namespace Quenvel
