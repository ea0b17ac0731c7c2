#include "onboarding/steps/onboarding_step_with_choices.h"

#include "core/game_manager.h"
#include "library/books_service.h"
#include "userdata/sections/common_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

Task<bool> OnboardingStepWithChoices::Ask(std::string question) {
    const Promise<bool> answer;
    std::vector<Connection> taps;
    taps.push_back(confirmButton->Tapped.Connect([answer] { answer.Set(true); }));
    for (Element<Button>* const button : {&menuButton, &backButton, &closeButton})
        taps.push_back((*button)->Tapped.Connect([answer] { answer.Set(false); }));
    taps.push_back(cancelButton->Tapped.Connect([this, answer] {
        if (menuButton.Exists())
            ShowMenuButton(true);
        else
            answer.Set(false);
    }));
    ShowMenuButton(false);
    if (bookView.Exists()) ShowRecommendedBook();
    Show(question);
    const bool isYes = co_await answer;
    for (const Connection& tap : taps) tap.Disconnect();
    Hide();
    co_return isYes;
}

void OnboardingStepWithChoices::ShowMenuButton(bool isShown) {
    for (Element<Button>* const button : {&confirmButton, &cancelButton}) (*button)->SetActive(!isShown);
    menuButton->SetActive(isShown);
    goToMenuText->SetActive(isShown);
}

// Shows the recommended book once, after the player's first book.
void OnboardingStepWithChoices::ShowRecommendedBook() {
    Stored<std::string>& recommended = UserData::Get().commonData.recommendationBookAfterFR;
    GameBook* const book = BooksService::Get().TryGetBook(*recommended);
    recommended.Set("");
    bookView->Root().SetActive(book != nullptr);
    if (!book) return;
    bookView->Show(*book);
    bookView->readButton->Tapped.Connect(
        this, [id = book->Id()] { GameManager::Get().BookPreviewRequested.Raise(id, "", "Onboarding"); });
}

}  // namespace Quenvel
