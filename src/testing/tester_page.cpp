#include "testing/tester_page.h"

#include "engine/render/text_block.h"
#include "testing/auto_disappear_message.h"

namespace Quenvel {

using Kind = TesterRow::Kind;

void TesterRowView::OnCreated() {
    toggle->Changed.Connect(this, [this](bool isOn) { Set(isOn ? "1" : "0"); });
    inputField->FocusChanged.Connect(this, [this](bool hasFocus) {
        if (!hasFocus) Set(inputField->GetText());
    });
    inputField->Submitted.Connect(this, &TesterRowView::Set);
    choiceButton->Tapped.Connect(this, &TesterRowView::ChooseNext);
    runButton->Tapped.Connect(this, &TesterRowView::RunAction);
}

void TesterRowView::Setup(const TesterRow& shown) {
    row = shown;
    label->SetText(EscapeMarkup(row.name));
    runButton->SetText("Run");
    toggle->SetActive(row.kind == Kind::Switch);
    enableText->SetActive(row.kind == Kind::Switch);
    inputField->SetActive(row.kind == Kind::Text);
    choiceButton->SetActive(row.kind == Kind::Choice);
    runButton->SetActive(row.kind == Kind::Button);
    Refresh();
}

void TesterRowView::Refresh() {
    const std::string value = row.get ? row.get() : "";
    toggle->SetOn(value == "1");
    enableText->SetText(value == "1" ? "on" : "off");
    if (inputField->GetText() != value) inputField->SetText(value);
    choiceButton->SetText(EscapeMarkup(value));
}

void TesterRowView::Set(const std::string& value) {
    if (!row.set || row.get() == value) return;
    row.set(value);
    Used.Raise();
}

void TesterRowView::ChooseNext() {
    const auto current = std::ranges::find(row.choices, row.get());
    if (row.choices.empty()) return;
    Set(current == row.choices.end() || current + 1 == row.choices.end() ? row.choices.front() : *(current + 1));
}

// Shows the error message if the action fails.
void TesterRowView::RunAction() {
    const Ref<TesterRowView> self(this);
    const TesterRow taken = row;
    try {
        if (taken.run) taken.run();
    } catch (const std::exception& error) {
        AutoDisappearMessage::ShowError(error.what(), 3);
    }
    if (self) Used.Raise();
}

void TesterGroup::Setup(const std::string& name, const std::vector<TesterRow>& all) {
    title->SetText(EscapeMarkup(name));
    rows.Show(all, [this](TesterRowView& view, const TesterRow& row) {
        view.Setup(row);
        view.Used.DisconnectAll();
        view.Used.Connect(this, [this] { Used.Raise(); });
    });
}

void TesterGroup::Refresh() {
    for (std::size_t i = 0; i < rows.Count(); ++i) rows[i].Refresh();
}

void TesterPage::Setup(const std::vector<std::string>& names) {
    const auto& all = TesterRows::Get().Groups();
    groups.Show(names, [&](TesterGroup& group, const std::string& name) {
        std::vector<TesterRow> available;
        if (const auto rows = all.find(name); rows != all.end())
            std::ranges::copy_if(rows->second, std::back_inserter(available),
                                 [](const TesterRow& row) { return !row.isThere || row.isThere(); });
        group.Setup(name, available);
        group.Root().SetActive(!available.empty());
        group.Used.DisconnectAll();
        group.Used.Connect(this, [this] {  // one option may change others
            for (std::size_t i = 0; i < groups.Count(); ++i) groups[i].Refresh();
        });
    });
}

}  // namespace Quenvel
