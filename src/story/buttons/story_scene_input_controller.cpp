#include "story/buttons/story_scene_input_controller.h"

#include "core/config/remote_config_provider.h"
#include "core/config/remote_keys.h"
#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "economy/memberships/vip2_tiers_window.h"
#include "economy/offers/top_up_liveops.h"
#include "engagement/challenges/challenge_texts.h"
#include "engagement/challenges/challenges_service.h"
#include "library/game_book.h"
#include "story/buttons/go_back_float_button.h"
#include "story/buttons/prem_floating_button.h"
#include "story/buttons/top_up_liveops_floating_button.h"
#include "story/buttons/vip2_tiers_bubble.h"
#include "story/challenges/onboarding_challenges_floating_button.h"
#include "story/chapter/game_controller.h"
#include "story/dialogue/go_back_window.h"
#include "story/phone/smartphone_choice_rules.h"
#include "story/script/line_text.h"
#include "story/stage/custom_stage.h"
#include "ui/windows/windows_manager.h"
#include "userdata/books/books_save_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

constexpr int maxLinesWithGoBack = 5;
constexpr std::string_view goBack = "GoBack";
constexpr std::string_view premium = "Premium";
constexpr std::string_view topUp = "TopUp";
constexpr std::string_view challenges = "Challenges";

// `make` returns nullptr if the button has nothing to offer at the moment.
struct ButtonKind {
    std::string_view name;
    FloatingButton* (*make)(SceneObject& parent);
};
constexpr ButtonKind buttonKinds[] = {
    {goBack,
     [](SceneObject& parent) -> FloatingButton* {
         GoBackFloatButton& button = Open<GoBackFloatButton>(parent);
         button.Root().SetActive(false);
         return &button;
     }},
    {premium,
     [](SceneObject& parent) -> FloatingButton* {
         return PremFloatingButton::IsDue() ? &Open<PremFloatingButton>(parent) : nullptr;
     }},
    {challenges,
     [](SceneObject& parent) -> FloatingButton* {
         ChallengesService::Get().RefreshChallenges();
         return ChallengeTexts::AreOnboardingChallengesActive() ? &Open<OnboardingChallengesFloatingButton>(parent)
                                                                : nullptr;
     }},
    {"Vip",
     [](SceneObject& parent) -> FloatingButton* {
         return Vip2TiersRule().CanShow() ? &Open<Vip2TiersBubble>(parent) : nullptr;
     }},
    {topUp,
     [](SceneObject& parent) -> FloatingButton* {
         return TopUpLiveops::IsAdvertised() ? &Open<TopUpLiveopsFloatingButton>(parent) : nullptr;
     }},
};

}  // namespace

void StorySceneInputController::OnCreated() {
    EventsManager::Get().Subscribe<DialogLineShownEvent>(this, &StorySceneInputController::OnLineShown);
}

void StorySceneInputController::CreateFloatingButtons() {
    auto order = RemoteConfigProvider::GetOrDefault<std::vector<std::string>>(keys::StorySceneBubblesSortingOrder);
    order.emplace_back(topUp);  // created even if it isn't listed, because it has a switch of its own
    for (const std::string& name : order)
        for (const ButtonKind& kind : buttonKinds)
            if (kind.name == name && !Find(name)) {
                FloatingButton* const button = kind.make(Root());
                if (button) button->Root().name = name;
                buttons[name] = button;
            }
}

FloatingButton* StorySceneInputController::Find(std::string_view name) const {
    const auto found = buttons.find(name);
    return found == buttons.end() ? nullptr : found->second.Get();
}

void StorySceneInputController::HideFloatingButtons() {
    for (const auto& [name, button] : buttons) {
        if (!button || !button->Root().IsActive() || name == challenges) continue;
        button->Hide();
        if (name == goBack) EventsManager::Get().Publish(GoBackButtonVisibilityEvent{false});
    }
}

void StorySceneInputController::ShowPremiumButton() {
    if (FloatingButton* const button = Find(premium)) button->Show();
}
void StorySceneInputController::HidePremiumButton() {
    if (FloatingButton* const button = Find(premium); button && button->Root().IsActive()) button->Hide();
}

// --- Going back to a missed choice -----------------------------------------------------------------------------------

void StorySceneInputController::OnFreeChosenOverPaid(MissedChoice choice) {
    auto* const button = static_cast<GoBackFloatButton*>(Find(goBack));
    if (!button || !RemoteConfigProvider::IsEnabled(keys::EnableGoBackFeature)) return;
    missedChoice = std::move(choice);
    button->AddOnClickListener([this] { OpenGoBackWindow(); });
    button->Root().SetActive(true);
    button->Show();
    EventsManager::Get().Publish(GoBackButtonVisibilityEvent{true});
    // The window opens by itself once per book.
    if (UserData::Get().booksSaves.backData.AddIfMissing(CurrentBook().Id())) OpenGoBackWindow();
}

void StorySceneInputController::OpenGoBackWindow() {
    GameBook& book = CurrentBook();
    const std::string heroKey = SmartphoneChoiceRules::GetChapterHero(book);
    const BookHeroStatePtr hero = book.FindHeroByKey(heroKey);
    if (!hero) return;
    const CustomStage* const stage = CustomStage::Find();
    WindowsManager::OpenWindow<GoBackWindow>({.chapterHero = hero,
                                              .playerName = SpeakerName(heroKey, book.Saves()),
                                              .background = stage ? stage->BackgroundSprite() : nullptr,
                                              .choice = missedChoice},
                                             GameController::Get().Place());
}

void StorySceneInputController::OnLineShown() {
    if (!missedChoice.position.empty() && ++linesSinceGoBack > maxLinesWithGoBack) RemoveGoBackButton();
}

void StorySceneInputController::RemoveGoBackButton() {
    CurrentBook().Saves().previousMotivationText.Set("");
    missedChoice = {};
    linesSinceGoBack = 0;
    Find(goBack)->Root().SetActive(false);
    EventsManager::Get().Publish(GoBackButtonVisibilityEvent{false});
}

}  // namespace Quenvel
