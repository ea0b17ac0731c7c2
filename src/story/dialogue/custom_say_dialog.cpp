#include "story/dialogue/custom_say_dialog.h"

#include "engine/render/text_block.h"
#include "engine/view/stage.h"
#include "library/game_book.h"
#include "story/chapter/game_controller.h"
#include "story/script/line_text.h"

namespace Quenvel {

constexpr float fadeSeconds = 0.18f;

// --- One box ---------------------------------------------------------------------------------------------------------

void DialogView::SetContent(const std::string& name, std::string_view markup, bool isChoice) {
    Root().ShowState(isChoice ? "choice" : "line");
    text->SetText(markup);
    Animate(*text, {Property::Opacity, 0.f, 1, fadeSeconds});
    speaker->SetText(EscapeMarkup(name));
    speaker->SetActive(!name.empty());
    next->SetVisible(false);
}

TweenHandle DialogView::Type(float lettersPerSecond) {
    Stage::Get().LayOut();
    const int letters = text->Letters();
    return Animate(*text, {.property = Property::Letters,
                           .from = 0.f,
                           .to = static_cast<float>(letters),
                           .seconds = static_cast<float>(letters) / lettersPerSecond,
                           .ease = Ease::Linear});
}

// --- The line --------------------------------------------------------------------------------------------------------

Task<> CustomSayDialog::Say(DialogLine line, DialogCustomInput& input) {
    const bool isThought = line.TakeThoughtMarker();
    DialogView& view = isThought ? *thought : *speech;
    const std::string name = SpeakerName(line.speakerId, CurrentBook().Saves());
    return Write(view, name, std::move(line.text), line.IsChoice(), input);
}

Task<> CustomSayDialog::SayMiddle(std::string line, DialogCustomInput& input) {
    return Write(*narrator, "", std::move(line), false, input);
}

Task<> CustomSayDialog::Write(DialogView& view, std::string name, std::string line, bool isChoice,
                              DialogCustomInput& input) {
    currentText = line;
    view.SetContent(name, ToMarkup(line), isChoice);
    Show(view);
    const TweenHandle typing = view.Type(lettersPerSecond);
    Task<> tap = input.WaitForTap();
    co_await Until([&] { return !typing.IsPlaying() || tap.IsDone(); });
    typing.Finish();
    view.next->SetVisible(true);
    if (tap.IsDone()) tap = input.WaitForTap();
    co_await tap;
    view.next->SetVisible(false);
}

void CustomSayDialog::Show(DialogView& view) {
    if (!std::exchange(isHidden, false) && shown == &view) return;
    if (shown) shown->Root().SetActive(false);  // it may still be fading out
    shown = &view;
    view.Root().SetActive(true);
    view.Root().SetVisible(true);
    Animate(view.Root(), {Property::Opacity, 0.f, 1, fadeSeconds});
    Animate(view.Root(), {Property::OffsetY, 24.f, 0, fadeSeconds});
}

// The hidden box keeps its space until the next line, so that the badges above it don't jump down and up again.
void CustomSayDialog::Hide() {
    if (!shown || std::exchange(isHidden, true)) return;
    Node& box = shown->Root();
    Animate(box, {Property::Opacity, {}, 0, 0.1f, Ease::In}, [&box] { box.SetVisible(false); });
}

}  // namespace Quenvel
