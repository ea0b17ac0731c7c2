#include "engine/view/stage.h"

namespace Quenvel {

Stage::Stage(Screen& shownOn, Vec stageSize) : screen(shownOn), size(stageSize) {
    auto node = std::make_unique<Node>("stage");
    root = node.get();
    Scene::Get().SetRoot(std::move(node));
    FrameLoop::Get().During(Phase::Layout).Connect(this, [this](double) { LayOut(); });
    FrameLoop::Get().During(Phase::Draw).Connect(this, &Stage::Draw);
    if (Theme* const theme = Theme::Find()) theme->Changed.Connect(this, &Stage::Refresh);
}

void Stage::SetSize(Vec newSize) {
    size = newSize;
    Refresh();
}

void Stage::LayOut() { root->Arrange(size); }

// Parents come before what is in them, so a stable sort leaves equal orders as they stand in the tree.
void Stage::CollectCanvases(Node& node, std::vector<Canvas>& found) {
    if (!node.IsActive() || !node.IsVisible() || node.GetPose().opacity <= 0) return;
    if (node.Order()) found.push_back({&node, *node.Order()});
    for (Node* const inner : node.Nodes()) CollectCanvases(*inner, found);
}

void Stage::Draw(double) {
    canvases.assign({{root, 0}});
    for (Node* const node : root->Nodes()) CollectCanvases(*node, canvases);
    std::ranges::stable_sort(canvases, {}, &Canvas::order);

    Painter& painter = screen.BeginFrame();
    for (const Canvas& canvas : canvases) {
        int entered = 0;
        const Vec origin = canvas.node->EnterParents(painter, entered);
        canvas.node->Draw({painter}, origin, true);
        while (entered-- > 0) painter.Pop();
    }
    screen.EndFrame();
}

}  // namespace Quenvel
