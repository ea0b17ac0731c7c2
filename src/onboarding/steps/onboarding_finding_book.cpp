#include "onboarding/steps/onboarding_finding_book.h"

#include <algorithm>

#include "engine/motion/tween.h"
#include "ui/localization/localization.h"

namespace Quenvel {

Task<> OnboardingFindingPoint::Search() {
    constexpr float turn = 0.75f;
    const Tween turning{Property::Turn, 0, 360, turn, Ease::Linear};
    co_await Sequence(this).Append(*spinner, turning).Append(*spinner, turning).Play();
    text->SetOpacity(1);
    spinner->SetActive(false);
    iconFinal->SetActive(true);
    Sequence growing(this);
    for (const auto& [node, size] : {std::pair{&*iconFinal, 1.1f}, {&*text, 1.05f}})
        growing.Append(*node, {Property::Scale, 1, size, 0.2f}).Append(*node, {Property::Scale, size, 1, 0.1f});
    co_await growing.Play();
}

Task<> OnboardingFindingBook::Search() {
    constexpr double duration = 7.5;  // seconds
    Root().SetActive(true);
    Run(ShowPoints());
    const double start = FrameLoop::Get().Time();
    for (double share = 0; share < 1; co_await NextFrame()) {
        share = std::min(1.0, (FrameLoop::Get().Time() - start) / duration);
        heartLoadingBar->SetFilled(static_cast<float>(share));
        const int percent = static_cast<int>(share * 100);
        heartPercentText->SetText(Localization::Translate("TXT_PERCENT", {std::to_string(percent)}));
    }
}

Task<> OnboardingFindingBook::ShowPoints() {
    for (OnboardingFindingPoint* const point : {&*firstFindingPoint, &*secondFindingPoint, &*thirdFindingPoint}) {
        co_await point->Search();
    }
}

}  // namespace Quenvel
