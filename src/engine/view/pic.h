#pragma once

#include "engine/view/node.h"

namespace Quenvel {

// A picture, or several laid over each other, cut or fitted into its place.
class Pic : public Node {
  public:
    using Node::Node;

    void SetPicture(const std::string& names) override;
    void SetPicture(PicturePtr newPicture);
    const PicturePtr& Shown() const;
    const PictureLook& Appearance() const { return appearance; }
    PictureLook& ChangeAppearance();
    Paint MainColor() const override { return tint; }
    void SetMainColor(Paint color) override;
    float Filled() const override { return appearance.filledPart; }
    void SetFilled(float part) override { ChangeAppearance().filledPart = part; }

    const AttributeTable& Attributes() const override;

  protected:
    Vec MeasureContent(Vec given, Vec room) override;
    void DrawContent(const DrawPass& pass, const Rect& rect) override;

  private:
    PicturePtr picture;
    PicturePtr darkPicture;  // in the dark variant, where it differs
    PictureLook appearance;
    Paint tint{Color{}};
};

}  // namespace Quenvel
