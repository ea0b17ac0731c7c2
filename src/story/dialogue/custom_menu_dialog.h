#pragma once

#include <functional>

#include "story/dialogue/answer_places.h"
#include "story/dialogue/timing_choice_timer.h"

namespace Quenvel {

// The answers below a line. The reader takes one, or the time does; then the story goes on with its block.
class CustomMenuDialog : public AnswerPlaces {
  public:
    // With `seconds` above 0 the answer for the late is taken when they are over.
    void Show(std::vector<AnswerOption> answers, int seconds);
    // The offer to support the makers; `taken` follows whatever the reader says.
    void ShowSupportUs(ScriptClosure taken);
    void Hide();
    bool IsOpen() const { return !options.empty(); }

    void ChooseOption(const AnswerOption& answer);

    Signal<> Left;  // the answers have gone; until `Hide` they hold their place

  private:
    using Take = std::function<void(const AnswerOption&)>;
    void OnCreated() override;
    void Present(std::vector<AnswerOption> answers, const Take& take);
    void TakePremiumAnswer(const AnswerOption& answer);
    void TakeRewardVideoAnswer(const AnswerOption& answer);
    void FinishAnswer(const AnswerOption& answer);
    void Leave(const AnswerOption& answer);
    void OnTimerEnd();

    Element<TimingChoiceTimer> timer{this, "timer"};
    bool hasPremiumOption = false;
    TweenHandle leaving;
    int menus = 0;  // so far: what belongs to an earlier one comes too late
};

}  // namespace Quenvel
