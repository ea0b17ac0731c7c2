#include "engine/view/stage.h"

namespace Quenvel {

namespace {
Node* NewRoot() {
    auto root = std::make_unique<Node>("stage");
    Node* const node = root.get();
    Scene::Get().SetRoot(std::move(root));
    return node;
}
}  // namespace

Stage::Stage(Screen& shownOn) : root(NewRoot()), input(*root), screen(shownOn) {
    FrameLoop::Get().During(Phase::Layout).Connect(this, [this](double) {
        screen.FollowWindow();
        LayOut();
    });
    FrameLoop::Get().During(Phase::Draw).Connect(this, &Stage::Draw);
    FrameLoop::Get().FocusChanged.Connect(this, [this](bool hasFocus) {
        if (!hasFocus) input.PointerCancel();
    });
}

void Stage::PostponeDrawing() {
    constexpr double maxWait = 0.2;  // seconds; new windows ignore taps for longer than that
    isDrawingPostponed = !wasDrawingPostponed;
    pictureDeadline = FrameLoop::Get().RealTime() + maxWait;
}

void Stage::Draw(double) {
    wasDrawingPostponed = std::exchange(isDrawingPostponed, false);
    if (wasDrawingPostponed) return;
    Painter& painter = screen.BeginFrame();
    for (const Canvas& canvas : CanvasesOf(*root)) {
        int entered = 0;
        const Vec origin = canvas.node->EnterParents(painter, entered);
        canvas.node->Draw({painter}, origin, true);
        while (entered-- > 0) painter.Pop();
    }
    screen.EndFrame(FrameLoop::Get().RealTime() < pictureDeadline);
}

}  // namespace Quenvel
