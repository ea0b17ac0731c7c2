#pragma once

#include <string>
#include <vector>

#include "engine/view/panel.h"
#include "library/book_list_helper.h"
#include "library/game_book.h"
#include "onboarding/questions.h"

// What the librarian says and asks, a panel each. A panel shows itself while it waits for the player; `Hide` makes room
// for the next one.
namespace Quenvel {

class OnboardingStepView : public Panel {
  public:
    void Hide() { Root().SetActive(false); }
    void SetSpeaker(const std::string& name) { speaker->SetText(name); }

  protected:
    void Show(const std::string& says);

  private:
    Element<Text> text{this, "text"};
    Element<Node> speaker{this, "speaker"};
};

// A line; a tap anywhere goes on.
class OnboardingStepWithSkip : public OnboardingStepView {
  public:
    Task<> Say(std::string line);

  private:
    Element<Button> skipButton{this, "skipButton"};
};

// A question with options, of which some can be chosen.
class OnboardingQuestionStep : public OnboardingStepView {
  public:
    using Changed = std::function<void(const std::vector<std::string>& keys)>;
    // Yields the keys in the order of choosing, at least one. `changed` hears of every change before.
    Task<std::vector<std::string>> Ask(SubOnboardingDataNode question, Changed changed);

  protected:
    virtual void ShowOptions(std::vector<OnboardingOption> options, bool areShuffled) = 0;
    virtual void OnChosen() {}
    void Take(Toggle& toggle, const OnboardingOption& option);
    void ForgetOptions();
    Task<> Confirmed();
    void SetConfirmVisible(bool isVisible);

    std::vector<std::string> chosen;
    int limit = 1;
    bool keepsPicked = false;  // a picked option can be given back only once another one was picked

  private:
    void OnToggled(Toggle& toggle, const std::string& key, bool isOn);
    void RefreshLimit(const Toggle* picked);

    Changed onChanged;
    std::vector<Ref<Toggle>> toggles;
    Element<Button> confirmButton{this, "confirmButton"};
    Element<Node> policyBlock{this, "policyBlock"};
};

class OnboardingStepWithSelection : public OnboardingQuestionStep {
  public:
    OnboardingStepWithSelection() { keepsPicked = true; }
    // Yields what the player wrote; never nothing.
    Task<std::string> AskOpen(std::string question);

  private:
    void ShowOptions(std::vector<OnboardingOption> options, bool areShuffled) override;

    Copies<Toggle> options{this, "option"};
    Element<Node> openResponse{this, "openResponse"};
    Element<TextField> inputField{this, "inputField"};
};

// A cloud of tags.
class OnboardingStepWithMultiselect : public OnboardingQuestionStep {
  public:
    Signal<bool> Scrolled;  // away from its top, and back

  private:
    struct TagRow : Panel {
        Copies<Toggle> tags{this, "tag"};
    };
    void OnCreated() override;
    void ShowOptions(std::vector<OnboardingOption> options, bool areShuffled) override;
    void OnChosen() override;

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
    // As many as there are cards.
    Task<GameBook*> Offer(std::string line, BookList books);

  private:
    Element<OnboardingBookPreview> first{this, "1"};
    Element<OnboardingBookPreview> second{this, "2"};
    Element<OnboardingBookPreview> third{this, "3"};
};

}  // namespace Quenvel
