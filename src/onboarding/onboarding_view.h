#pragma once

#include "onboarding/librarian.h"
#include "onboarding/steps/onboarding_finding_book.h"
#include "onboarding/steps/onboarding_steps.h"

namespace Quenvel {

// The onboarding of a new player, from the librarian's greeting to the first page of a book. On errors, opens the
// library.
class OnboardingView : public Panel {
  public:
    // For testers: ends the onboarding at once.
    void SkipOnboarding();

  private:
    void OnStarted() override;
    Task<> Start();
    Task<> RunSteps();
    bool LeaveIfAlreadyPassed();
    Task<> Greet();
    Task<> Say(std::size_t line);  // one of the librarian's three lines, from 0

    Task<> AskQuestions();
    Task<std::vector<std::string>> Ask(SubOnboardingDataNode question);
    void SaveGenres();

    Task<> SearchBook();
    Task<> ChooseBook();
    Task<GameBook*> Offer(BookList books);
    Task<> StartBook(std::string bookId);
    void OpenBook(const std::string& id);
    bool OpenCampaignBook();  // returns false if the player didn't come through a campaign for a book
    Task<> LoadBooks(bool refresh, PicturePtr picture = nullptr);
    Task<> Skip();

    std::vector<OnboardingStepView*> Steps();
    void HideSteps();
    void BlockInput(double seconds);
    Task<> AllowInputAfter(double seconds);
    bool IsCreative() const;
    void ReportShown(const std::string& step, const std::string& text) const;

    Element<Pic> background{this, "background"};
    Element<OnboardingViewHuman> human{this, "humanContainer"};
    Element<Node> steps{this, "steps"};
    Element<OnboardingStepWithSkip> stepWithSkip{this, "stepWithSkip"};
    Element<OnboardingStepWithSelection> stepWithSelection{this, "stepWithSelection"};
    Element<OnboardingStepWithMultiselect> stepWithSelectionInterests{this, "stepWithSelectionInterests"};
    Element<OnboardingFindingBook> findingBook{this, "findingBook"};
    Element<OnboardingStepWithSelectBook> stepWithSelectBook{this, "stepWithSelectBook"};

    std::string place;  // for analytics
    std::vector<OnboardingAnswer> answers;
    int blocks = 0;  // number of active calls of BlockInput
};

std::unique_ptr<SceneObject> MakeOnboardingScene();
// Opens the onboarding behind the splash screen and loads the library in the background.
void StartOnboarding();
// Ends the onboarding and opens the chats. This also works while the library can't be loaded.
void FinishOnboardingInChats();

}  // namespace Quenvel
