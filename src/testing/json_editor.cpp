#include "testing/json_editor.h"

#include "engine/render/text_block.h"
#include "engine/text/json.h"
#include "engine/text/strings.h"
#include "engine/view/clipboard.h"
#include "engine/view/stage.h"

namespace Quenvel {

namespace {

std::optional<json::value> Parse(const std::string& text) {
    json::error_code failure;
    json::value value = json::parse(text, failure);
    return failure ? std::nullopt : std::optional(std::move(value));
}

std::string Indented(const json::value& value, const std::string& margin = "\n") {
    const std::string inner = margin + "    ";
    std::vector<std::string> lines;
    if (const json::object* const object = value.if_object()) {
        if (object->empty()) return "{}";
        for (const auto& [key, member] : *object)
            lines.push_back(fmt::format("{}{}: {}", inner, ToJson(json::value(key)), Indented(member, inner)));
        return fmt::format("{{{}{}}}", fmt::join(lines, ","), margin);
    }
    const json::array* const array = value.if_array();
    if (!array) return ToJson(value);
    const bool isOneLine = std::ranges::none_of(*array, &json::value::is_structured);
    for (const json::value& member : *array) lines.push_back((isOneLine ? "" : inner) + Indented(member, inner));
    return fmt::format("[{}{}]", fmt::join(lines, ","), isOneLine ? "" : margin);
}

}  // namespace

JsonEditor* JsonEditor::OpenUnlessOpen() {
    bool isOpen = false;
    Stage::Get().Root().ForEachInChildren<JsonEditor>([&](JsonEditor&) { isOpen = true; });
    return isOpen ? nullptr : &Open<JsonEditor>(Stage::Get().Root());
}

void JsonEditor::Edit(const std::string& name, const std::string& text, Applied applied) {
    JsonEditor* const editor = OpenUnlessOpen();
    if (!editor) return;
    editor->name->SetText(EscapeMarkup(name));
    editor->onApplied = std::move(applied);
    editor->Format(text);
    editor->original = editor->inputField->GetText();
}

void JsonEditor::Show(const std::string& name, const std::string& text) {
    JsonEditor* const viewer = OpenUnlessOpen();
    if (!viewer) return;
    viewer->name->SetText(EscapeMarkup(name));
    viewer->kind->SetActive(false);
    viewer->pasteButton->SetActive(false);
    viewer->closeButton->SetText("Close");
    viewer->verdict->SetVisible(false);
    viewer->inputField->SetActive(false);
    viewer->readOnly->SetActive(true);
    // As a single text, a chapter's script would be too tall to be drawn.
    viewer->readOnlyLines.Show(Split(text, '\n'),
                               [](Text& shown, const std::string& line) { shown.SetText(EscapeMarkup(line)); });
    viewer->formatted = text;
}

void JsonEditor::OnCreated() {
    inputField->Changed.Connect(this, &JsonEditor::Validate);
    copyButton->Tapped.Connect(this, [this] { CopyToClipboard(formatted); });
    pasteButton->Tapped.Connect(this, [this] {
        if (const std::string text = ClipboardText(); !text.empty()) Format(text);
    });
    closeButton->Tapped.Connect(this, &JsonEditor::Close);
}

void JsonEditor::Format(const std::string& text) {
    const std::optional<json::value> value = Parse(text);
    if (value) formatted = Indented(*value);
    inputField->SetText(value ? formatted : text);
    Validate(inputField->GetText());
}

void JsonEditor::Validate(const std::string& text) {
    const bool isValid = Parse(text).has_value();
    const auto lines = std::ranges::count(text, '\n') + 1;
    verdict->ShowState(isValid ? "inOrder" : "faulty");
    verdictText->SetText(isValid ? fmt::format("Valid JSON, {} lines", lines)
                                 : "Not valid JSON: it will be saved as plain text");
}

void JsonEditor::Close() {
    const std::string& written = inputField->GetText();
    if (const auto applied = std::exchange(onApplied, {}); applied && !written.empty() && written != original) {
        const std::optional<json::value> value = Parse(written);
        applied(value ? ToJson(*value) : written);
    }
    Destroy();
}

}  // namespace Quenvel
