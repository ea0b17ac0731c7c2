#include "ui/widgets/bubbles_list.h"

#include "core/config/remote_config_provider.h"
#include "core/utils/useful_coroutines.h"
#include "engine/view/layouts.h"

namespace Quenvel {

namespace {
bool HasTimer(const Node& bubble) { return bubble.Part() && bubble.Part()->attributes.contains("hasTimer"); }
}  // namespace

void BubblesList::OnCreated() {
    data = RemoteConfigProvider::GetOrDefault<BubblesListDataContainer>(keys::BubblesListData);
    ArrangeBubbles();
}

void BubblesList::OnEnabled() {
    Run(UsefulCoroutines::DoRepeat(
        1, [this] { HideExtraBubbles(); }, false));
}

void BubblesList::Arrange() {
    ArrangeBubbles();
    HideExtraBubbles();
}

int BubblesList::OrderOf(const Node& bubble) const {
    const auto found = data.Order.find(bubble.name);
    return found == data.Order.end() ? std::numeric_limits<int>::min() : found->second;
}

void BubblesList::ArrangeBubbles() {
    std::vector<Node*> bubbles = Self().Nodes();
    std::ranges::stable_sort(bubbles, {},
                             [this](const Node* bubble) { return std::pair(HasTimer(*bubble), OrderOf(*bubble)); });
    for (Node* const bubble : bubbles) bubble->MoveTo(Self());
}

void BubblesList::HideExtraBubbles() {
    std::vector<Node*> shown = Self().Nodes();
    std::erase_if(shown, [](const Node* bubble) { return !bubble->IsActive(); });
    std::ranges::stable_sort(shown, {}, [this](const Node* bubble) { return OrderOf(*bubble); });
    const int extra = static_cast<int>(shown.size()) - std::max(0, data.MaxBubbles);
    for (int i = 0; i < extra; ++i) shown[static_cast<std::size_t>(i)]->SetActive(false);
}

}  // namespace Quenvel
