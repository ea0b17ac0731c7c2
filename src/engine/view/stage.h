#pragma once

#include <vector>

#include "engine/render/screen.h"
#include "engine/view/node.h"

namespace Quenvel {

// All that is on the screen: the tree of nodes below one root, laid out and drawn in their phases of the frame, and
// only when something changed.
class Stage : public Current<Stage>, public Owner {
  public:
    // Takes over the scene's root.
    explicit Stage(Screen& screen, Vec size = {1080, 1920});

    Node& Root() { return *root; }
    Vec Size() const { return size; }
    void SetSize(Vec newSize);

    // Something changed that shows.
    void Refresh() { isCurrent = false; }
    // Right now, for whoever needs to know where things are.
    void LayOut();

  private:
    void Draw(double seconds);

    struct Canvas {
        Node* node;
        int order;
    };
    static void CollectCanvases(Node& node, std::vector<Canvas>& canvases);

    Screen& screen;
    Node* root;
    Vec size;
    bool isCurrent = false;
    std::vector<Canvas> canvases;
};

}  // namespace Quenvel
