#include "onboarding/librarian.h"

#include "core/config/remote_config_provider.h"
#include "engine/view/stage.h"

namespace Quenvel {

void OnboardingViewHuman::OnCreated() {
    isAlternative = RemoteConfigProvider::IsEnabled(keys::EnableAlternativeLibrarian);
    alternative->SetActive(isAlternative);
    image->SetActive(!isAlternative);
}

void OnboardingViewHuman::SetPose(bool isTalking) {
    if (!customPicture) image->SetPicture(isTalking ? talking : choosing);
}

void OnboardingViewHuman::SetPicture(PicturePtr picture) {
    customPicture = std::move(picture);
    image->SetPicture(customPicture);
    image->SetActive(true);
    alternative->SetActive(false);
}

TweenHandle OnboardingViewHuman::MoveIn() {
    Stage::Get().LayOut();  // determines the picture's size
    choosing->Prepare({image->Place().w, image->Place().h});
    Root().ChangePose().offset.x = -1000;
    return MoveTo(0);
}

TweenHandle OnboardingViewHuman::MoveAside(bool isAside) { return MoveTo(isAside ? -560.f : 0.f); }

TweenHandle OnboardingViewHuman::MoveTo(float x) {
    return Animate(Root(), {Property::OffsetX, {}, x, 0.5f, Ease::Linear});
}

}  // namespace Quenvel
