#pragma once

#include "onboarding/librarian.h"
#include "onboarding/steps/book_search.h"
#include "onboarding/steps/onboarding_steps.h"

namespace Quenvel {

// The first run of a new player, from the librarian's greeting to the first page of a book. Whatever goes wrong in it
// leads to the library.
class OnboardingView : public Panel {
  public:
    // Ends it at once, for testers.
    void SkipOnboarding();

  private:
    void OnStarted() override;
    Task<> Start();
    Task<> Welcome();
    bool LeaveIfKnown();
    Task<> Greet();
    Task<> Say(std::size_t line);  // of the three that the librarian has

    Task<> AskQuestions();
    Task<std::vector<std::string>> Ask(SubOnboardingDataNode question);
    void KeepGenres();

    Task<> SearchBook();
    Task<> ChooseBook();
    Task<GameBook*> Offer(BookList books);
    Task<> Begin(std::string bookId);
    void OpenBook(const std::string& id);
    bool OpenPromisedBook();  // by a campaign that became known meanwhile
    Task<> LoadBooks(bool refresh);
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

    std::string place;  // in reports
    std::vector<OnboardingAnswer> answers;
    int blocks = 0;  // that hold the input at this moment
};

std::unique_ptr<SceneObject> MakeOnboardingScene();
// Shows it behind the splash, while the library is fetched.
void StartOnboarding();
// Somebody to write to waits there in place of a book, also while the library doesn't come.
void LeaveForChats();

}  // namespace Quenvel
