#pragma once

#include "engine/motion/tween.h"
#include "engine/render/screen.h"
#include "engine/view/input.h"
#include "engine/view/node.h"

namespace Quenvel {

// Everything on the screen: a tree of nodes, whose root is also the root of the scene. Only changed nodes are laid out
// again, and only changed parts of the screen are redrawn.
class Stage : public Current<Stage>, public Owner {
  private:
    Node* const root;  // declared first, because `input` is initialized with it

  public:
    explicit Stage(Screen& shownOn);
    ~Stage() { Scene::Get().Clear(); }  // while the members that the nodes use still exist

    Node& Root() { return *root; }
    Motions motions;
    Input input;

    // Postpones drawing to the next frame, because this one had to create many nodes. Never skips two frames in a row,
    // except for a moment while the pictures of the new nodes are loading, so that they don't appear one by one.
    void PostponeDrawing();
    // Updates the layout immediately, for callers that need the current positions.
    void LayOut() { root->Arrange(screen.Size()); }

  private:
    void Draw(double seconds);

    Screen& screen;
    bool isDrawingPostponed = false;
    bool wasDrawingPostponed = false;
    double pictureDeadline = 0;  // in real time; drawing doesn't wait for pictures after it
};

}  // namespace Quenvel
