#pragma once

#include <map>
#include <string>

#include "engine/text/json.h"
#include "engine/view/node.h"

namespace Quenvel {

// Remote: where each bubble stands and how many may show.
struct BubblesListDataContainer {
    std::map<std::string, int> Order;
    int MaxBubbles = std::numeric_limits<int>::max();
};
BOOST_DESCRIBE_STRUCT(BubblesListDataContainer, (), (Order, MaxBubbles))

// The small round offers of a screen: every element of it is a bubble, known by its name.
//     Row { bubbles = true, Round { "spin" }, Round { "offers", hasTimer = true } }
// They stand in the order of the configuration, those with a timer last. When too many are active, those that come
// first in the order are switched off; only their owners switch them on again.
class BubblesList : public Component {
  public:
    void Arrange();  // for whoever has added a bubble or switched one on

  private:
    void OnCreated() override;
    void OnEnabled() override;
    void ArrangeBubbles();
    void HideExtraBubbles();
    int OrderOf(const Node& bubble) const;
    Node& Self() const { return static_cast<Node&>(Object()); }

    BubblesListDataContainer data;
};

}  // namespace Quenvel
