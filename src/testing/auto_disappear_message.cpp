#include "testing/auto_disappear_message.h"

#include "engine/motion/tween.h"
#include "engine/render/text_block.h"
#include "engine/view/stage.h"

namespace Quenvel {

void AutoDisappearMessage::Show(const std::string& text, float seconds) {
    auto& message = Open<AutoDisappearMessage>(Stage::Get().Root());
    message.label->SetText(EscapeMarkup(text));
    message.FadeOutAfter(seconds);
}

void AutoDisappearMessage::ShowError(const std::string& text, float seconds) {
    auto& message = Open<AutoDisappearMessage>(Stage::Get().Root());
    message.label->SetText(EscapeMarkup(text));
    message.label->SetMainColor(Paint{"red_text"});
    message.icon->SetPicture("interface/warning");
    message.FadeOutAfter(seconds);
}

void AutoDisappearMessage::FadeOutAfter(float seconds) {
    constexpr float fadeSeconds = 0.5f;
    Sequence(this).Wait(seconds).Append(Root(), {Property::Opacity, {}, 0, fadeSeconds}).Play([this] { Destroy(); });
}

}  // namespace Quenvel
