#pragma once

#include <functional>

#include "story/dialogue/answer_list.h"
#include "story/dialogue/timing_choice_timer.h"

namespace Quenvel {

// The answers below a line. The story continues with the block of the answer that the player takes, or of the one that
// is taken when the time runs out.
class CustomMenuDialog : public AnswerList {
  public:
    // Shows how much time there will be, while the player still reads the line.
    void AnnounceTimer(int seconds);
    // If `seconds` is above 0, the choice is timed.
    void Show(std::vector<AnswerOption> answers, int seconds);
    // Offers to support the authors. `next` follows whatever the player answers.
    void ShowSupportUs(ScriptClosure next);
    void Hide();
    bool IsOpen() const { return !options.empty(); }

    void ChooseOption(const AnswerOption& answer);

    Signal<> Left;  // the answers have disappeared; they keep their space until `Hide`

  private:
    using AnswerCallback = std::function<void(const AnswerOption&)>;
    void OnCreated() override;
    void Present(std::vector<AnswerOption> answers, const AnswerCallback& takeAnswer);
    void TakePremiumAnswer(const AnswerOption& answer);
    void TakeRewardVideoAnswer(const AnswerOption& answer);
    void FinishAnswer(const AnswerOption& answer);
    void Leave(const AnswerOption& answer);
    void OnTimerEnd();

    Element<TimingChoiceTimer> timer{this, "timer"};
    bool hasPremiumOption = false;
    TweenHandle leaving;
    int menuCount = 0;  // number of menus so far; results for an earlier one are ignored
};

}  // namespace Quenvel
