#pragma once

#include "engine/view/node.h"

namespace Quenvel {

// A text with markup. Its size is known before it is drawn, and letters can be hidden without moving the others.
class Text : public Node {
  public:
    using Node::Node;

    void SetText(std::string_view markup) override;
    const std::string& GetText() const { return text; }
    const TextStyle& Style() const { return style; }
    TextStyle& ChangeStyle();
    Paint MainColor() const override { return GetLook().color; }
    void SetMainColor(Paint color) override { ChangeLook().color = color; }

    // Sets the number of visible letters; -1: all.
    void SetLetters(int count) { letters = count; }
    int VisibleLetters() const { return letters; }
    int Letters();
    int Lines();
    // For text fields: see `TextBlock`, in units of this node.
    Rect CaretBefore(int letter);
    int LetterAt(Vec point);
    std::string LinkAt(Vec point);
    std::size_t ByteOf(int letter) { return LaidOut(Size().x).ByteOf(letter); }

    const AttributeTable& Attributes() const override;

  protected:
    Vec MeasureContent(Vec given, Vec space) override;
    void DrawContent(const DrawPass& pass, const Rect& rect) override;
    const TextBlock& LaidOut(float width);

  private:
    std::string text;
    TextStyle style;
    int letters = -1;
    bool wraps = true;
    TextBlockPtr block;
    float blockWidth = 0;
};

}  // namespace Quenvel
