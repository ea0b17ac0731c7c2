#pragma once

#include "engine/motion/tween.h"
#include "engine/render/screen.h"
#include "engine/view/input.h"
#include "engine/view/node.h"

namespace Quenvel {

// All that is on the screen: a tree of nodes below one root, which becomes the scene's. Layout runs where something
// changed, and the screen draws only what looks different.
class Stage : public Current<Stage>, public Owner {
  private:
    Node* const root;

  public:
    explicit Stage(Screen& shownOn);
    ~Stage() { Scene::Get().Clear(); }  // while what it uses is still there

    Node& Root() { return *root; }
    Motions motions;
    Input input;

    // The theme or the window changed: every text is laid out anew.
    void Refresh();
    // Much was made in this frame: the screen stays as it is, and the next one shows it. Never twice in a row.
    void PutOffDrawing() { isPutOff = !wasPutOff; }
    // Right now, for whoever needs to know where things are.
    void LayOut() { root->Arrange(screen.Size()); }

  private:
    void Draw(double seconds);

    Screen& screen;
    bool isPutOff = false;
    bool wasPutOff = false;
};

}  // namespace Quenvel
