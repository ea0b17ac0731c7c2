#pragma once

#include "engine/view/text.h"

namespace Quenvel {

// A text that the player writes. Its layout gives the looks `focused`, `idle` and `wrong`; the first text in it shows
// what is written, an element "hint" shows while nothing is.
class TextField : public Node {
  public:
    using Node::Node;

    void SetText(std::string_view plain) override;  // says nothing to those who listen
    const std::string& Written() const { return written; }
    void SetMaxLength(int letters) { maxLength = letters; }
    void SetWrong(bool isWrong);
    // Which letters it takes; all without.
    std::function<bool(char32_t)> accepts;

    Signal<const std::string&> Changed;
    Signal<const std::string&> Submitted;  // by the Enter key
    Signal<bool> FocusChanged;

    bool TakesTouches() const override { return true; }
    bool ClaimsDrag(Vec direction) const override { return direction.x != 0; }  // up and down its page moves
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
    void Show();
    bool Edit(const KeyPress& press);

    std::string written;
    int caret = 0;
    int anchor = 0;               // the selection's other end
    std::optional<float> column;  // where it comes from, line by line
    int maxLength = 0;
    bool isFocused = false;
    bool isWrong = false;
    bool hasLines = false;
    Paint caretColor{"teal"};
};

}  // namespace Quenvel
