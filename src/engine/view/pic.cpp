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

Vec Pic::MeasureContent(Vec given, Vec room) {
    const float width = given.x >= 0 ? given.x : given.y >= 0 ? given.y : room.x;
    return {width, width};
}

void Pic::DrawContent(const DrawPass& pass, const Rect& rect) {
    if (!Shown()) return;
    PictureLook shown = appearance;
    shown.radius = GetLook().radius;
    shown.tint = tint.Get();
    pass.painter.Picture(DrawingId(2), rect, Shown(), shown);
}

bool Pic::Apply(std::string_view key, const boost::json::value& value) {
    if (key == "src")
        SetPicture(Attribute::Text(value));
    else if (key == "dark_src")
        darkPicture = LoadPicture(Attribute::Text(value));
    else if (key == "fit")
        ChangeAppearance().fit = Attribute::OneOf<PictureFit>(
            value, {{"cover", PictureFit::Cover}, {"contain", PictureFit::Contain}, {"stretch", PictureFit::Stretch}});
    else if (key == "fx")
        ChangeAppearance().focus.x = Attribute::Number(value);
    else if (key == "fy")
        ChangeAppearance().focus.y = Attribute::Number(value);
    else if (key == "view") {
        const std::vector<float> numbers = Attribute::Numbers(value, 4);
        ChangeAppearance().view = {numbers[0], numbers[1], numbers[2], numbers[3]};
    } else if (key == "tint")
        tint = Attribute::Colour(value);
    else if (key == "filled")
        ChangeAppearance().filledPart = Attribute::Number(value);
    else if (key == "fills_upwards")
        ChangeAppearance().fillsUpwards = value.as_bool();
    else if (key == "strength")
        ChangeAppearance().strength = Attribute::Number(value);
    else if (key == "effect")
        ChangeAppearance().effect = Attribute::OneOf<PictureEffect>(value, {{"blur", PictureEffect::Blur},
                                                                            {"darken", PictureEffect::Darken},
                                                                            {"tint", PictureEffect::Tint},
                                                                            {"cross_fade", PictureEffect::CrossFade}});
    else
        return Node::Apply(key, value);
    return true;
}

}  // namespace Quenvel
