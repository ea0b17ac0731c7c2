#pragma once

#include "engagement/challenges/challenge_views.h"
#include "ui/windows/default_window.h"

namespace Quenvel {

// The running challenges and their rewards. A page of the menu, or a window over a chapter.
class NewChallengesWindow : public DefaultWindow {
  public:
    NewChallengesWindow();

  private:
    void OnCreated() override;
    void OnStarted() override;
    void OnBackKey() override { Close(); }
    void BuildViews();
    void RefreshViews();
    void Collect(ChallengeRef ref, const Node& from);

    Element<Text> titleText{this, "titleText", Optional};
    Element<Node> viewport{this, "viewport"};
    std::vector<Ref<ChallengesV2CategoryView>> views;
};

// The same with a block for each category.
class ChallengesV2Window : public NewChallengesWindow {};

}  // namespace Quenvel
