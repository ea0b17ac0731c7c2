#pragma once

#include <string>
#include <vector>

#include "engine/view/panel.h"
#include "library/book_list_helper.h"
#include "library/game_book.h"
#include "onboarding/questions.h"

// The steps of the onboarding. Each step is a panel that appears by itself; call `Hide` before the next one.
namespace Quenvel {

class OnboardingStepView : public Panel {
  public:
    void Hide() { Root().SetActive(false); }
    void SetSpeaker(const std::string& name) { speaker->SetText(name); }

  protected:
    void Show(const std::string& line);

  private:
    Element<Text> text{this, "text"};
    Element<Node> speaker{this, "speaker"};
};

// A line of the librarian. A tap anywhere continues.
class OnboardingStepWithSkip : public OnboardingStepView {
  public:
    Task<> Say(std::string line);

  private:
    Element<Button> skipButton{this, "skipButton"};
};

// A question with options. The player can choose up to a limit.
class OnboardingQuestionStep : public OnboardingStepView {
  public:
    using Changed = std::function<void(const std::vector<std::string>& keys)>;
    // Returns the chosen keys in the order of choosing, at least one. `changed` is called for every change before that.
    Task<std::vector<std::string>> Ask(SubOnboardingDataNode question, Changed changed);
    void HideTerms() { policyBlock->SetActive(false); }  // for good: the player has accepted them by a first choice

  protected:
    virtual void ShowOptions(std::vector<OnboardingOption> options, bool areShuffled) = 0;
    virtual void OnSelectionChanged() {}
    void AddOption(Toggle& toggle, const OnboardingOption& option);
    void ClearOptions();
    Task<> WaitForConfirmation();
    void SetConfirmVisible(bool isVisible);

    std::vector<std::string> chosen;
    int limit = 1;
    bool locksLastPicked = false;  // once the limit is reached, the option that was picked last can't be deselected

  private:
    void OnToggled(Toggle& toggle, const std::string& key, bool isOn);
    void RefreshLimit(const Toggle* picked);

    Changed onChanged;
    bool isConfirmVisible = false;
    std::vector<Ref<Toggle>> toggles;
    Element<Button> confirmButton{this, "confirmButton"};
    Element<Node> policyBlock{this, "policyBlock"};
};

class OnboardingStepWithSelection : public OnboardingQuestionStep {
  public:
    OnboardingStepWithSelection() { locksLastPicked = true; }
    // Returns the text that the player has written. It is never empty.
    Task<std::string> AskOpen(std::string question);

  private:
    void ShowOptions(std::vector<OnboardingOption> options, bool areShuffled) override;

    Copies<Toggle> options{this, "option"};
    Element<Node> openResponse{this, "openResponse"};
    Element<TextField> inputField{this, "inputField"};
};

// A question with many options, shown as rows of tags.
class OnboardingStepWithMultiselect : public OnboardingQuestionStep {
  public:
    Signal<bool> Scrolled;  // true: away from the top, false: back at the top

  private:
    struct TagRow : Panel {
        Copies<Toggle> tags{this, "tag"};
    };
    void OnCreated() override;
    void ShowOptions(std::vector<OnboardingOption> options, bool areShuffled) override;
    void OnSelectionChanged() override;

    Element<Scroll> scrollView{this, "scrollView"};
    Element<Text> selectedText{this, "selectedText"};
    Copies<TagRow> rows{this, "holder"};
    bool isAtTop = true;
};

// One offered book; the whole card is the button.
class OnboardingBookPreview : public Panel {
  public:
    void Show(GameBook& book);
    Element<Button> readButton{this, "readButton"};

  private:
    Element<Pic> image{this, "image"};
    Element<Text> bookNameLabel{this, "bookNameLabel"};
    Element<Text> genresLabel{this, "genresLabel"};
    Element<Text> descriptionLabel{this, "descriptionLabel"};
    Connection cover;
};

class OnboardingStepWithSelectBook : public OnboardingStepView {
  public:
    // Shows the first books, one on each card, and returns the one that the player chooses.
    Task<GameBook*> Offer(std::string line, BookList books);

  private:
    Element<OnboardingBookPreview> first{this, "1"};
    Element<OnboardingBookPreview> second{this, "2"};
    Element<OnboardingBookPreview> third{this, "3"};
};

}  // namespace Quenvel
