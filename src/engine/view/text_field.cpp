#include "engine/view/text_field.h"

#include <SDL2/SDL.h>
#include <glib.h>

#include "engine/text/strings.h"
#include "engine/view/attributes.h"
#include "engine/view/clipboard.h"
#include "engine/view/scroll.h"
#include "engine/view/stage.h"

namespace Quenvel {

namespace {

// Returns the next text field that the player can use in the same window. After the last one comes the first.
TextField& NextField(TextField& from, bool isBackwards) {
    Node* window = &from;
    while (!window->Order() && window->ParentNode()) window = window->ParentNode();
    std::vector<TextField*> fields;
    const auto collect = [&fields](const auto& again, Node& node) -> void {
        if (IsGone(node)) return;
        if (auto* const field = dynamic_cast<TextField*>(&node); field && field->IsInteractive())
            fields.push_back(field);
        for (const auto& inner : node.Nodes())
            if (!inner->Order()) again(again, *inner);
    };
    collect(collect, *window);
    const auto own = std::ranges::find(fields, &from);
    if (own == fields.end()) return from;
    const std::size_t steps = isBackwards ? fields.size() - 1 : 1;
    return *fields[(static_cast<std::size_t>(own - fields.begin()) + steps) % fields.size()];
}

void ShowKeyboard(bool isShown) {
    if (SDL_WasInit(SDL_INIT_VIDEO)) isShown ? SDL_StartTextInput() : SDL_StopTextInput();
}

void MoveFocusTo(TextField& field) {
    for (Node* node = field.ParentNode(); node; node = node->ParentNode())
        if (Scroll* const scroll = dynamic_cast<Scroll*>(node)) scroll->GoTo(field);
    if (Stage* const stage = Stage::Find()) stage->input.SetFocus(&field);
}

}  // namespace

TextField::~TextField() {
    if (isFocused) ShowKeyboard(false);
}

void TextField::SetText(std::string_view plain) {
    written = WithoutInvalidBytes(plain);
    Show();
    caret = anchor = Count();
    isSuggestion = false;
}

void TextField::Suggest(std::string_view plain) {
    SetText(plain);
    SelectAll();
    isSuggestion = true;
}

void TextField::SelectAll() {
    anchor = 0;
    MoveCaret(Count(), true);
}

void TextField::Show() {
    if (Text* const text = FirstOf<Text>()) {
        if (!text->Style().isEditable) text->ChangeStyle().isEditable = true;
        text->SetText(EscapeMarkup(written));
    }
    if (Node* const hint = FindNode("hint")) hint->SetVisible(written.empty());
}

int TextField::Count() {
    Text* const text = FirstOf<Text>();
    return text ? text->Letters() : 0;
}

int TextField::LetterAt(Vec onStage) {
    Text* const text = FirstOf<Text>();
    if (!text) return 0;
    const Rect rect = text->OnStage();
    return text->LetterAt({onStage.x - rect.x, onStage.y - rect.y});
}

std::string TextField::Selected() {
    Text* const text = FirstOf<Text>();
    if (!text || caret == anchor) return {};
    const std::size_t from = text->ByteOf(std::min(caret, anchor));
    return written.substr(from, text->ByteOf(std::max(caret, anchor)) - from);
}

void TextField::Replace(int from, int to, std::string_view typed) {
    Text* const text = FirstOf<Text>();
    if (!text) return;
    const std::size_t start = text->ByteOf(from);
    const std::size_t end = text->ByteOf(to);
    const std::string before = written;
    const std::string valid = WithoutInvalidBytes(typed);
    std::string accepted;
    for (std::string_view rest = valid; !rest.empty();) {
        const std::string_view letter = Characters(rest, 0, 1);
        rest.remove_prefix(letter.size());
        const char32_t code = g_utf8_get_char(letter.data());
        const bool isPrintable = code >= 0x20 && code != 0x7f && letter != "\uFFFD";
        if ((isPrintable || (hasLines && code == '\n')) && (!accepts || accepts(code))) accepted += letter;
    }
    // If the text gets too long, letters are removed from the end of the new part.
    const int lettersAfter = Count() - to;
    for (;;) {
        written = before.substr(0, start) + accepted + before.substr(end);
        Show();
        if (maxLength <= 0 || accepted.empty() || Count() <= maxLength) break;
        const std::size_t fitting = text->ByteOf(std::max(from, maxLength - lettersAfter)) - start;
        accepted.resize(fitting < accepted.size() ? fitting : 0);
    }
    for (caret = from; caret < Count() && text->ByteOf(caret) < start + accepted.size();) ++caret;
    anchor = caret;
    column.reset();
    isSuggestion = false;
    if (written != before) Changed.Raise(written);
}

void TextField::MoveCaret(int letter, bool keepsSelection) {
    caret = std::clamp(letter, 0, Count());
    if (!keepsSelection) anchor = caret;
    column.reset();
}

// Up from the first line leads to the beginning of the text, and down from the last line to its end.
void TextField::MoveLine(int lines, bool keepsSelection) {
    Text* const text = FirstOf<Text>();
    if (!text) return;
    const Rect at = text->CaretBefore(caret);
    const float x = column.value_or(at.x);
    const float y = at.Middle().y + static_cast<float>(lines) * at.h;
    if (y < text->CaretBefore(0).y)
        MoveCaret(0, keepsSelection);
    else if (const Rect last = text->CaretBefore(Count()); y > last.y + last.h)
        MoveCaret(Count(), keepsSelection);
    else
        MoveCaret(text->LetterAt({x, y}), keepsSelection);
    column = x;
}

void TextField::OnPress(const Touch& touch) {
    if (Stage* const stage = Stage::Find()) stage->input.SetFocus(this);
    if (std::exchange(isSuggestion, false))
        SelectAll();
    else
        MoveCaret(LetterAt(touch.at), false);
    Node::OnPress(touch);
}

void TextField::OnDrag(const Touch& touch) { MoveCaret(LetterAt(touch.at), true); }

void TextField::OnTyped(std::string_view typed) { Replace(std::min(caret, anchor), std::max(caret, anchor), typed); }

void TextField::OnKey(KeyPress& press) {
    if (!isFocused || press.isTaken) return;
    press.isTaken = Edit(press);
}

bool TextField::Edit(const KeyPress& press) {
    const int from = std::min(caret, anchor);
    const int to = std::max(caret, anchor);
    switch (press.key) {
        case Key::Left: MoveCaret(from < to && !press.shift ? from : caret - 1, press.shift); return true;
        case Key::Right: MoveCaret(from < to && !press.shift ? to : caret + 1, press.shift); return true;
        case Key::Up:
        case Key::Down:
            if (hasLines) MoveLine(press.key == Key::Up ? -1 : 1, press.shift);
            return hasLines;
        case Key::Home: MoveCaret(0, press.shift); return true;
        case Key::End: MoveCaret(Count(), press.shift); return true;
        case Key::Backspace: Replace(from < to ? from : std::max(0, from - 1), to, {}); return true;
        case Key::Delete: Replace(from, from < to ? to : std::min(Count(), to + 1), {}); return true;
        case Key::Space: return true;  // handled by `OnTyped`
        case Key::Tab: MoveFocusTo(NextField(*this, press.shift)); return true;
        case Key::Enter:
            if (hasLines)
                Replace(from, to, "\n");
            else
                Submitted.Raise(written);
            return hasLines || Submitted.HasHandlers();
        case Key::Escape:
            if (Stage* const stage = Stage::Find()) stage->input.SetFocus(nullptr);
            return true;
        default: break;
    }
    if (!press.control) return false;
    switch (press.key) {
        case Key::A: SelectAll(); return true;
        case Key::C:
        case Key::X:
            if (from < to) CopyToClipboard(Selected());
            if (press.key == Key::X) Replace(from, to, {});
            return true;
        case Key::V: Replace(from, to, ClipboardText()); return true;
        default: return false;
    }
}

void TextField::OnFocus(bool hasFocus) {
    isFocused = hasFocus;
    if (!hasFocus) anchor = caret;
    ShowKeyboard(hasFocus);
    ShowState(isFocused ? "focused" : "idle");
    FocusChanged.Raise(hasFocus);
}

void TextField::DrawChildren(const DrawPass& pass, const Rect& rect) {
    Text* const text = FirstOf<Text>();
    if (!text) return;
    // A text that doesn't fit into the field is moved so that the caret stays visible.
    const Rect place = text->Place();
    const Vec space{rect.w - Rules().left - Rules().right, rect.h - Rules().top - Rules().bottom};
    const Rect at = text->CaretBefore(caret);
    Vec shift;
    if (isFocused && hasLines)
        shift.y = std::max(
            {std::min(0.f, space.y - place.h), -at.y, std::min(text->GetPose().offset.y, space.y - at.y - at.h)});
    else if (isFocused)
        shift.x = std::min(0.f, space.x - 8 - at.x);
    if (text->GetPose().offset != shift) text->ChangePose().offset = shift;

    pass.painter.PushClip({rect.x + Rules().left / 2, rect.y, rect.w - (Rules().left + Rules().right) / 2, rect.h}, 0);
    const Vec textAt{rect.x + place.x + shift.x, rect.y + place.y + shift.y};
    if (isFocused && caret != anchor) {
        const auto mark = [&](int layer, float left, float top, float right, float bottom) {
            pass.painter.Box(DrawingId(layer), {textAt.x + left, textAt.y + top, right - left, bottom - top},
                             {.fill = selectionColor.Get(), .radius = 4});
        };
        const Rect from = text->CaretBefore(std::min(caret, anchor));
        const Rect to = text->CaretBefore(std::max(caret, anchor));
        if (from.y == to.y) {
            mark(3, from.x, from.y, to.x, to.y + to.h);
        } else {  // the rest of the first line, whole lines, the beginning of the last one
            mark(3, from.x, from.y, place.w, from.y + from.h);
            mark(5, 0, from.y + from.h, place.w, to.y);
            mark(6, 0, to.y, to.x, to.y + to.h);
        }
    }
    Node::DrawChildren(pass, rect);
    if (isFocused)
        pass.painter.Box(DrawingId(4), {textAt.x + at.x - 2, textAt.y + at.y, 5, at.h},
                         {.fill = caretColor.Get(), .radius = 2});
    pass.painter.Pop();
}

const AttributeTable& TextField::Attributes() const {
    static const AttributeTable attributes = Extend<TextField>(
        Node::Attributes(),
        {{"max_length", [](TextField& f, const auto& v) { f.maxLength = static_cast<int>(Attribute::Number(v)); }},
         {"multiline", [](TextField& f, const auto& v) { f.hasLines = v.as_bool(); }},
         {"text", [](TextField& f, const auto& v) { f.SetText(Attribute::Text(v)); }}});
    return attributes;
}

}  // namespace Quenvel
