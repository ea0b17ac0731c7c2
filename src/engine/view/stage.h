#pragma once

#include "engine/motion/tween.h"
#include "engine/render/screen.h"
#include "engine/view/input.h"
#include "engine/view/node.h"

namespace Quenvel {

// All that is on the screen: a tree of nodes below one root, which becomes the scene's. Laid out and drawn in their
// phases of the frame, where something changed.
class Stage : public Current<Stage>, public Owner {
  private:
    Node* const root;

  public:
    explicit Stage(Screen& shownOn);
    ~Stage() { Scene::Get().Clear(); }  // while what it uses is still there

    Node& Root() { return *root; }
    Motions motions;
    Input input;

    // Something changed that shows.
    void Refresh() { isCurrent = false; }
    // Right now, for whoever needs to know where things are.
    void LayOut() { root->Arrange({Screen::width, Screen::height}); }

  private:
    void Draw(double seconds);

    Screen& screen;
    bool isCurrent = false;
};

}  // namespace Quenvel
