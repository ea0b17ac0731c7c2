#pragma once

#include "engine/view/node.h"

namespace Quenvel {

// Shows a picture, which may have several layers. It is cropped or fitted to the size of the node.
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
    Vec MeasureContent(Vec given, Vec space) override;
    void DrawContent(const DrawPass& pass, const Rect& rect) override;

  private:
    PicturePtr picture;
    PicturePtr darkPicture;  // for the dark theme; may be nullptr
    PictureLook appearance;
    Paint tint{Color{}};
};

}  // namespace Quenvel
