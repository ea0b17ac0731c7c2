#include "ui/rating/rate_us_star_selector.h"

#include "engine/motion/motion.h"

namespace Quenvel {

void RateUsStarSelector::OnCreated() {
    for (std::size_t i = 0; i < stars.size(); ++i)
        stars[i]->Tapped.Connect(this, [this, i] { Choose(static_cast<int>(i) + 1); });
}

void RateUsStarSelector::Choose(int count) {
    chosen = count;
    CancelTasks();
    Run(Fill());
    Chosen.Raise(count);
}

Task<> RateUsStarSelector::Fill() {
    int place = 0;
    for (Element<Button>& star : stars) {
        Node* const filled = star->FindNode("starSelect");
        const bool isChosen = ++place <= chosen;
        if (!filled || filled->IsActive() == isChosen) continue;
        filled->SetActive(isChosen);
        if (!isChosen) continue;
        if (Motion* const motion = filled->Find<Motion>()) motion->Play();
        co_await Seconds(pause);
    }
}

}  // namespace Quenvel
