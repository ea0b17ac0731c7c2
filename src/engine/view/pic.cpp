#include "engine/view/pic.h"

#include "engine/view/attributes.h"

namespace Quenvel {

void Pic::SetPicture(const std::string& names) { SetPicture(names.empty() ? nullptr : LoadPicture(names)); }

void Pic::SetPicture(PicturePtr newPicture) {
    picture = std::move(newPicture);
    darkPicture.reset();
}

const PicturePtr& Pic::Shown() const {
    const Theme* const theme = Theme::Find();
    return darkPicture && theme && theme->IsDark() ? darkPicture : picture;
}

PictureLook& Pic::ChangeAppearance() { return appearance; }

void Pic::SetMainColor(Paint color) { tint = color; }

Vec Pic::MeasureContent(Vec given, Vec space) {
    const float width = given.x >= 0 ? given.x : given.y >= 0 ? given.y : space.x;
    return {width, width};
}

void Pic::DrawContent(const DrawPass& pass, const Rect& rect) {
    if (!Shown()) return;
    PictureLook shown = appearance;
    shown.radius = GetLook().radius;
    shown.tint = tint.Get();
    pass.painter.Picture(DrawingId(2), rect, Shown(), shown);
}

const AttributeTable& Pic::Attributes() const {
    static const AttributeTable attributes = Extend<Pic>(
        Node::Attributes(),
        {{"src", [](Pic& p, const auto& v) { p.SetPicture(Attribute::Text(v)); }},
         {"dark_src", [](Pic& p, const auto& v) { p.darkPicture = LoadPicture(Attribute::Text(v)); }},
         {"fit",
          [](Pic& p, const auto& v) {
              p.ChangeAppearance().fit = Attribute::OneOf<PictureFit>(
                  v,
                  {{"cover", PictureFit::Cover}, {"contain", PictureFit::Contain}, {"stretch", PictureFit::Stretch}});
          }},
         {"fx", [](Pic& p, const auto& v) { p.ChangeAppearance().focus.x = Attribute::Number(v); }},
         {"fy", [](Pic& p, const auto& v) { p.ChangeAppearance().focus.y = Attribute::Number(v); }},
         {"view",
          [](Pic& p, const auto& v) {
              const std::vector<float> numbers = Attribute::Numbers(v, 4);
              p.ChangeAppearance().view = {numbers[0], numbers[1], numbers[2], numbers[3]};
          }},
         {"tint", [](Pic& p, const auto& v) { p.tint = Attribute::ColorOf(v); }},
         {"filled", [](Pic& p, const auto& v) { p.ChangeAppearance().filledPart = Attribute::Number(v); }},
         {"fills_upwards", [](Pic& p, const auto& v) { p.ChangeAppearance().fillsUpwards = v.as_bool(); }},
         {"strength", [](Pic& p, const auto& v) { p.ChangeAppearance().strength = Attribute::Number(v); }},
         {"effect", [](Pic& p, const auto& v) {
              p.ChangeAppearance().effect =
                  Attribute::OneOf<PictureEffect>(v, {{"blur", PictureEffect::Blur},
                                                      {"darken", PictureEffect::Darken},
                                                      {"tint", PictureEffect::Tint},
                                                      {"cross_fade", PictureEffect::CrossFade}});
          }}});
    return attributes;
}

}  // namespace Quenvel
