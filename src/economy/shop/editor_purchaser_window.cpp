#include "economy/shop/editor_purchaser_window.h"

#include "core/game_config.h"
#include "economy/memberships/subscription_service.h"
#include "economy/rewards/reward_kinds.h"
#include "economy/rewards/shop_service.h"
#include "engine/motion/tween.h"
#include "engine/view/stage.h"
#include "ui/localization/localization.h"
#include "ui/sound/sound_manager.h"
#include "ui/windows/loading_overlay.h"
#include "ui/windows/windows_manager.h"
#include "userdata/sections/purchasing_data.h"

namespace Quenvel {

// The loading overlay blocks all touches, so it is hidden while the dialog is open.
Task<std::optional<StoreFailure>> EditorPurchaserWindow::Ask(PaymentRequest question) {
    const bool wasOverlayShown = LoadingOverlay::IsShown();
    LoadingOverlay::Hide();
    EditorPurchaserWindow& dialog =
        WindowsManager::OpenWindow<EditorPurchaserWindow>(std::move(question), WindowsManager::GetTopWindowPath());
    ShopService::Get().storeDialog = dialog;
    const auto result = dialog.result;
    const std::optional<StoreFailure> failure = co_await result;
    if (wasOverlayShown) LoadingOverlay::Show();
    co_return failure;
}

void EditorPurchaserWindow::OnCreated() {
    applyButton->Tapped.Connect(this, &EditorPurchaserWindow::Pay);
    responseDropdown->SetActive(Config<StartConfig>().ShowCheats);
}

void EditorPurchaserWindow::HandleParameters() {
    onClosed = [result = result] { result.Set(StoreFailure::UserCancelled); };
    productPriceText->SetText(parameters.price);
    if (parameters.membership)
        ShowMembership(*parameters.membership);
    else
        ShowPack();
    KeepBuyButtonFromFinger();
}

void EditorPurchaserWindow::ShowPack() {
    const Order* const order = UserData::Get().purchasingData.orders.Find(parameters.product);
    if (!order || order->rewards.empty()) return productNameText->SetText(parameters.product);
    std::vector<std::string> names;
    for (const Reward& reward : order->rewards) names.push_back(KindOf(reward.type).name(reward.amount));
    productNameText->SetText(fmt::format("{}", fmt::join(names, "\n")));
    icon->SetPicture(KindOf(order->rewards.back().type).picture(order->rewards.back().amount));
}

void EditorPurchaserWindow::ShowMembership(const MembershipPackage& package) {
    icon->SetPicture("interface/crown");
    productNameText->SetText(NameOf(package));
    terms->SetText(Localization::Translate("TXT_RENEWS", {PriceSentence(SubscriptionPackageInfo::For(package, true))}));
}

// Players who tap the same spot once more must not buy by mistake. The offer that they tapped can lie anywhere, so the
// dialog moves up if its button would appear there.
void EditorPurchaserWindow::KeepBuyButtonFromFinger() {
    constexpr float distance = 60;
    Stage::Get().LayOut();
    const Rect button = applyButton->OnStage().Grown(distance);
    if (button.Contains(Stage::Get().input.LastTapPosition())) ticket->ChangeRules().shift.y -= button.h;
}

// Tears off the part with the price like the stub of a ticket.
void EditorPurchaserWindow::Pay() {
    Root().SetInteractive(false);
    std::optional<StoreFailure> failure;
    if (responseDropdown->IsActive() && !paid->IsOn())
        failure = owned->IsOn() ? StoreFailure::DuplicateTransaction : StoreFailure::Unknown;
    SoundManager::Get().Player.PlaySfx("ticket_tear");
    Sequence(this)
        .Append(*stub, {Property::OffsetX, 0, 40, 0.3f})
        .Join(*stub, {Property::Turn, 0, 6, 0.3f})
        .Join(*stub, {Property::Opacity, 1, 0, 0.3f, Ease::In})
        .Play([this, failure] {
            result.Set(failure);
            Close();
        });
}

}  // namespace Quenvel
