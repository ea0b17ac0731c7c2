#include "ui/windows/default_window.h"

#include "engine/motion/motion.h"
#include "engine/view/input.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

DefaultWindow::DefaultWindow(std::string name) : analyticName(std::move(name)) {}
DefaultWindow::~DefaultWindow() = default;

void DefaultWindow::Prepare() {
    if (analyticName.empty()) analyticName = ShortTypeName(typeid(*this));
    Root().SetBlocksInput(true);
    closeButton->Tapped.Connect(this, [this] { Close(); });
    Root().KeyPressed.Connect(this, [this](KeyPress& press) {
        if (press.key != Key::Escape || press.isTaken) return;
        press.isTaken = true;  // so that windows below don't handle the key as well
        OnBackKey();
    });
}

void DefaultWindow::Close() {
    const Ref<DefaultWindow> self(this);
    if (IOfferWindow* const offer = dynamic_cast<IOfferWindow*>(this); offer && !offer->PurchaseMade())
        offer->SendOfferClosed();
    if (const auto closed = std::exchange(onClosed, {})) closed();
    if (self) WindowsManager::CloseWindow(*this);
}

// The window is visible immediately but ignores input until `appearSeconds` have passed.
void DefaultWindow::Appear() {
    Root().SetInteractive(false);
    inputDelay.Stop();
    inputDelay = Sequence(this).Wait(appearSeconds).Play([this] { Root().SetInteractive(true); });
}

void DefaultAnimatedWindow::Appear() {
    DefaultWindow::Appear();
    if (openWithoutAnimation) {
        state = State::Shown;
        Root().SetOpacity(1);  // a cached window may have been faded out when it closed
        for (Node* const part : Root().Nodes()) part->ChangePose().offset = {};
        return;
    }
    state = State::Appearing;
    PlayTransition(false, [this] {
        state = State::Shown;
        WindowsManager::UpdateCanvases();
    });
}

void DefaultAnimatedWindow::Close() {
    if (state == State::Closing) return;
    state = State::Closing;
    if (closeWithoutAnimation) return DefaultWindow::Close();
    inputDelay.Stop();
    Root().SetInteractive(false);
    WindowsManager::UpdateCanvases();
    PlayTransition(true, [this] { DefaultWindow::Close(); });
}

void DefaultAnimatedWindow::PlayTransition(bool isClosing, std::function<void()> done) {
    if (Motion* const own = Root().Find<Motion>())
        return isClosing ? own->PlayReverse(std::move(done)) : own->Play(std::move(done));
    const auto tween = [isClosing](Property property, float away, float here, Ease ease) {
        constexpr float seconds = 0.2f;
        return isClosing ? Tween{property, {}, away, seconds, ease} : Tween{property, away, here, seconds, ease};
    };
    if (dynamic_cast<IOverlayWindow*>(this))
        for (Node* const part : Root().Nodes())
            Animate(*part, tween(Property::OffsetY, 64, 0, isClosing ? Ease::In : Ease::Out));
    Animate(Root(), tween(Property::Opacity, 0, 1, Ease::Linear), std::move(done));
}

}  // namespace Quenvel
