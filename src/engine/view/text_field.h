#pragma once

#include "engine/view/text.h"

namespace Quenvel {

// A text field. Its layout defines the looks `focused` and `idle`. The first text in it shows the content, and an
// element called "hint" is visible while the field is empty.
class TextField : public Node {
  public:
    using Node::Node;
    ~TextField() override;

    void SetText(std::string_view plain) override;  // doesn't raise `Changed`
    const std::string& GetText() const { return written; }
    // Sets a text that the player replaces by typing, even after a tap into the field. A second tap places the caret.
    void Suggest(std::string_view plain);
    // Returns true for letters that may be entered. If it is empty, all of them may.
    std::function<bool(char32_t)> accepts;

    Signal<const std::string&> Changed;
    Signal<const std::string&> Submitted;  // when the Enter key is pressed
    Signal<bool> FocusChanged;

    bool TakesTouches() const override { return true; }
    bool ClaimsDrag(Vec direction) const override { return direction.x != 0; }  // a vertical drag scrolls the page
    void OnPress(const Touch& touch) override;
    void OnDrag(const Touch& touch) override;
    void OnKey(KeyPress& press) override;
    void OnTyped(std::string_view text) override;
    void OnFocus(bool hasFocus) override;
    const AttributeTable& Attributes() const override;

  protected:
    void DrawChildren(const DrawPass& pass, const Rect& rect) override;

  private:
    int LetterAt(Vec onStage);
    int Count();
    std::string Selected();
    void Replace(int from, int to, std::string_view text);
    void MoveCaret(int letter, bool keepsSelection);
    void MoveLine(int lines, bool keepsSelection);
    void SelectAll();
    void Show();
    bool Edit(const KeyPress& press);

    std::string written;
    int caret = 0;
    int anchor = 0;               // the other end of the selection
    std::optional<float> column;  // the x position that the caret keeps while it moves up or down
    int maxLength = 0;
    bool isFocused = false;
    bool isSuggestion = false;  // the player hasn't edited or tapped the suggested text yet
    bool hasLines = false;
    Paint caretColor{"teal"};
    Paint selectionColor{"teal 0.3"};
};

}  // namespace Quenvel
