#include "story/customization/name_windows.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/looks.h"
#include "core/utils/random.h"
#include "engine/motion/motion.h"
#include "engine/text/strings.h"
#include "engine/view/stage.h"

namespace Quenvel {

namespace {

void ReportShown(const std::string& name, const std::string& source) {
    AnalyticsSender::SendEvent(events::CustomizationItemShown2("name", name, true, source, 0));
    AnalyticsSender::SendEvent(events::WardrobeItemShown2("name", name, true, source));
}

// The button is enabled while there is a name, and Enter taps it. While the field has the focus, its box moves up to
// make space for the on-screen keyboard.
void ConnectNameField(Owner* owner, TextField& field, Node& box, Button& confirm) {
    field.FocusChanged.Connect(owner, [box = Ref<Node>(box)](bool hasFocus) {
        Motion* const rising = box ? box->Find<Motion>() : nullptr;
        if (rising) hasFocus ? rising->Play() : rising->PlayReverse();
    });
    field.Changed.Connect(owner, [&confirm](const std::string& name) { confirm.SetEnabled(!Trim(name).empty()); });
    field.Submitted.Connect(owner, [&confirm](const std::string&) { confirm.Tap(); });
}

}  // namespace

void NameInputWindowV2::OnCreated() {
    if (!potentialNames->empty()) suggestedName = Random::Pick(*potentialNames);
    ConnectNameField(this, *inputField, *modal, *confirmButton);
    confirmButton->Tapped.Connect(this, &NameInputWindowV2::Confirm);
}

void NameInputWindowV2::HandleParameters() { hero->ShowHero(*parameters); }

void NameInputWindowV2::OnStarted() {
    ReportShown(suggestedName, source);
    confirmButton->SetEnabled(!suggestedName.empty());
    Stage::Get().input.SetFocus(&*inputField);
    inputField->Suggest(suggestedName);
}

void NameInputWindowV2::Confirm() {
    if (inputField->GetText().empty()) return;
    Named.Call(inputField->GetText());
    Close();
}

void NameInputWindowV2::Close() {
    Named.Call(suggestedName);  // the story can't continue without a name
    DefaultAnimatedWindow::Close();
}

void ChangeNameInputWindow::OnCreated() {
    ConnectNameField(this, *inputField, *modal, *confirmButton);
    confirmButton->SetEnabled(false);
    confirmButton->Tapped.Connect(this, &ChangeNameInputWindow::Confirm);
}

void ChangeNameInputWindow::HandleParameters() {
    if (parameters.hero) hero->ShowHero(*parameters.hero);
}

void ChangeNameInputWindow::OnStarted() {
    ReportShown(parameters.heroKey, source);
    Stage::Get().input.SetFocus(&*inputField);
}

void ChangeNameInputWindow::Confirm() {
    if (const auto named = std::exchange(parameters.onNameEntered, {}))
        named(parameters.heroKey, inputField->GetText());
    Close();
}

}  // namespace Quenvel
