#include "onboarding/steps/onboarding_steps.h"

#include <algorithm>

#include "core/utils/random.h"
#include "engine/motion/motion.h"
#include "engine/render/text_block.h"
#include "engine/text/strings.h"
#include "engine/view/stage.h"
#include "library/book_list_helper.h"
#include "library/localized_pick.h"

namespace Quenvel {

namespace {

// Waits for the next tap on the button.
Task<> WaitForTap(Button& button) {
    const Promise<bool> tapped;
    const Connection waiting = button.Tapped.Connect([tapped] { tapped.Set(true); });
    co_await tapped;
    waiting.Disconnect();
}

}  // namespace

void OnboardingStepView::Show(const std::string& line) {
    Hide();  // restarts the animations
    text->SetText(EscapeMarkup(line));
    Root().SetActive(true);
}

Task<> OnboardingStepWithSkip::Say(std::string line) {
    Show(line);
    return WaitForTap(*skipButton);
}

// --- Questions -------------------------------------------------------------------------------------------------------

Task<std::vector<std::string>> OnboardingQuestionStep::Ask(SubOnboardingDataNode question, Changed changed) {
    ClearOptions();
    limit = question.Limit();
    onChanged = std::move(changed);
    ShowOptions(question.Options(), question.randomize);
    Show(question.Header());
    co_await WaitForConfirmation();
    onChanged = nullptr;
    co_return chosen;
}

void OnboardingQuestionStep::ClearOptions() {
    toggles.clear();
    chosen.clear();
    SetConfirmVisible(false);
}

Task<> OnboardingQuestionStep::WaitForConfirmation() { return WaitForTap(*confirmButton); }

// The button can be tapped once it has faded in completely.
void OnboardingQuestionStep::SetConfirmVisible(bool isVisible) {
    if (std::exchange(isConfirmVisible, isVisible) == isVisible) return;
    Motion& fading = *confirmButton->Find<Motion>();
    confirmButton->SetInteractive(false);
    if (!isVisible) return fading.PlayReverse([this] { confirmButton->SetActive(false); });
    HideTerms();
    confirmButton->SetActive(true);
    fading.Play([this] { confirmButton->SetInteractive(true); });
}

void OnboardingQuestionStep::AddOption(Toggle& toggle, const OnboardingOption& option) {
    toggles.emplace_back(toggle);
    toggle.SetText(EscapeMarkup(option.text));
    toggle.SetOn(false);
    toggle.SetEnabled(true);
    toggle.ShowState("off");
    toggle.Changed.DisconnectAll();
    toggle.Changed.Connect(this, [this, &toggle, key = option.key](bool isOn) { OnToggled(toggle, key, isOn); });
}

void OnboardingQuestionStep::OnToggled(Toggle& toggle, const std::string& key, bool isOn) {
    if (isOn)
        chosen.push_back(key);
    else
        std::erase(chosen, key);
    RefreshLimit(isOn && locksLastPicked ? &toggle : nullptr);
    SetConfirmVisible(!chosen.empty());
    OnSelectionChanged();
    if (onChanged) onChanged(chosen);
}

void OnboardingQuestionStep::RefreshLimit(const Toggle* picked) {
    const bool isFull = static_cast<int>(chosen.size()) >= limit;
    for (const Ref<Toggle>& toggle : toggles) {
        const bool isDisabled = isFull && !toggle->IsOn();
        toggle->SetEnabled(!isDisabled && !(isFull && toggle.Get() == picked));
        toggle->ShowState(isDisabled ? "unusable" : toggle->IsOn() ? "on" : "off");
    }
}

void OnboardingStepWithSelection::ShowOptions(std::vector<OnboardingOption> shown, bool) {
    openResponse->SetActive(false);
    options.Show(shown, [this](Toggle& toggle, const OnboardingOption& option) { AddOption(toggle, option); });
}

Task<std::string> OnboardingStepWithSelection::AskOpen(std::string question) {
    ClearOptions();
    options.Clear();
    openResponse->SetActive(true);
    inputField->SetText("");
    const Connection writing =
        inputField->Changed.Connect([this](const std::string& written) { SetConfirmVisible(!Trim(written).empty()); });
    Show(question);
    Stage::Get().input.SetFocus(&*inputField);
    co_await WaitForConfirmation();
    writing.Disconnect();
    openResponse->SetActive(false);
    co_return std::string(Trim(inputField->GetText()));
}

// --- Tags ------------------------------------------------------------------------------------------------------------

void OnboardingStepWithMultiselect::OnCreated() {
    scrollView->Scrolled.Connect(this, [this](float offset) {
        const bool isNowAtTop = offset <= 0.02f * scrollView->Limit();
        if (std::exchange(isAtTop, isNowAtTop) != isNowAtTop) Scrolled.Raise(!isNowAtTop);
    });
}

void OnboardingStepWithMultiselect::ShowOptions(std::vector<OnboardingOption> options, bool areShuffled) {
    constexpr std::size_t maxCharacters = 38;  // in a row
    constexpr float width = 984;
    constexpr float gap = 18;
    if (areShuffled) Random::Shuffle(options);
    rows.Clear();
    std::size_t used = maxCharacters;
    float filled = width;
    for (const OnboardingOption& option : options) {
        const std::size_t length = CountCharacters(option.text);
        Toggle* tag = nullptr;
        if (used + length <= maxCharacters) {
            tag = &rows[rows.Count() - 1].tags.Add();
            tag->SetText(EscapeMarkup(option.text));
            if (filled + gap + tag->NaturalSize().x > width) {
                tag->Destroy();
                tag = nullptr;
            }
        }
        if (!tag) {
            tag = &rows.Add().tags.Add();
            tag->SetText(EscapeMarkup(option.text));
            used = 0;
            filled = -gap;
        }
        used += length;
        filled += gap + tag->NaturalSize().x;
        AddOption(*tag, option);
    }
    scrollView->SetOffset(0);
    OnSelectionChanged();
}

void OnboardingStepWithMultiselect::OnSelectionChanged() {
    selectedText->SetText(
        Localization::Translate("TXT_CHOICES_SELECTED", {std::to_string(chosen.size()), std::to_string(limit)}));
}

// --- Books -----------------------------------------------------------------------------------------------------------

void OnboardingBookPreview::Show(GameBook& book) {
    bookNameLabel->SetText(EscapeMarkup(GetLocalizedName(book.record)));
    genresLabel->SetText(EscapeMarkup(BookListHelper::GenreLine(book)));
    descriptionLabel->SetText(EscapeMarkup(GetLocalizedDescription(book.record.chaptersData.front())));
    cover.Disconnect();
    cover = book.cover.Request(this, [this](const PicturePtr& picture) { image->SetPicture(picture); });
}

Task<GameBook*> OnboardingStepWithSelectBook::Offer(std::string line, BookList books) {
    const Promise<GameBook*> selected;
    std::vector<Connection> taps;
    std::size_t next = 0;
    for (OnboardingBookPreview* const card : {&*first, &*second, &*third}) {
        GameBook* const book = next < books.size() ? books[next++] : nullptr;
        card->Root().SetActive(book != nullptr);
        if (!book) continue;
        card->Show(*book);
        taps.push_back(card->readButton->Tapped.Connect([selected, book] { selected.Set(book); }));
    }
    Show(line);
    GameBook* const chosen = co_await selected;
    for (const Connection& tap : taps) tap.Disconnect();
    co_return chosen;
}

}  // namespace Quenvel
