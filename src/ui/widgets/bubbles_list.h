#pragma once

#include <map>
#include <string>

#include "engine/text/json.h"
#include "engine/view/node.h"

namespace Quenvel {

// Remote configuration: the order of the bubbles and how many can be visible.
struct BubblesListDataContainer {
    std::map<std::string, int> Order;
    int MaxBubbles = std::numeric_limits<int>::max();
};
BOOST_DESCRIBE_STRUCT(BubblesListDataContainer, (), (Order, MaxBubbles))

// A list of small round offer buttons, called bubbles. Each child is a bubble, identified by its name.
//     Row { bubbles = true, Round { "spin" }, Round { "offers", hasTimer = true } }
// Bubbles appear in the configured order, those with a timer last. If too many are active, those with the lowest order
// are deactivated. Only their owners activate them again.
class BubblesList : public Component {
  public:
    void Arrange();  // call this after adding or activating a bubble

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
