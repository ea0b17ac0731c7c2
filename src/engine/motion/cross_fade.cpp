#include "engine/motion/cross_fade.h"

#include "engine/motion/tween.h"

namespace Quenvel {

namespace {

constexpr double maxWait = 1.5;

struct Blend {
    Ref<Pic> pic;
    PicturePtr next;
    TweenHandle blending;

    ~Blend() {
        blending.Stop();
        if (!pic) return;
        PictureLook& look = pic->ChangeAppearance();
        if (look.other && look.other != next) return;  // a later fade has begun
        look.effect = PictureEffect::None;
        look.other = nullptr;
        if (!next->HasFailed()) pic->SetPicture(next);
    }
};

}  // namespace

Task<> WaitUntilReady(PicturePtr picture, Vec size) {
    picture->Prepare(size);
    const double end = FrameLoop::Get().RealTime() + maxWait;
    const auto isReady = [picture, end] {
        return picture->IsReady() || picture->HasFailed() || FrameLoop::Get().RealTime() > end;
    };
    co_await Until(isReady);
}

Task<> CrossFade(Ref<Pic> pic, PicturePtr next, float seconds) {
    Blend blend{pic, next, {}};
    if (!pic->Shown()) co_return;
    co_await WaitUntilReady(next, {pic->Place().w, pic->Place().h});
    if (!pic || next->HasFailed()) co_return;
    PictureLook& look = pic->ChangeAppearance();
    look.effect = PictureEffect::CrossFade;
    look.other = next;
    blend.blending = Animate(*pic, {Property::Strength, 0.f, 1, seconds, Ease::Linear});
    co_await blend.blending;
}

}  // namespace Quenvel
