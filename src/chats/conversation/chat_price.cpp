#include "chats/conversation/chat_price.h"

#include "analytics/screen_path.h"
#include "core/game.h"
#include "economy/memberships/subscription_service.h"
#include "engine/text/strings.h"
#include "ui/localization/localization.h"
#include "ui/windows/windows_manager.h"
#include "userdata/sections/currency_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {
struct ChatPayments : Singleton<ChatPayments> {
    Signal<> made;  // all price tags update then, because the last free answer may be used up
};
}  // namespace

void ChatPrice::OnCreated() {
    ChatPayments::Get().made.Connect(this, &ChatPrice::Refresh);
    WindowsManager::Get().WindowClosed.Connect(this, [this](const std::string&) { Refresh(); });
    SubscriptionService::Get().AccessChanged.Connect(this, [this](AccessKind, bool) { Refresh(); });
}

void ChatPrice::Show(int diamonds, bool inCapitals) {
    amount = diamonds;
    isUpperCase = inCapitals;
    Refresh();
}

void ChatPrice::Refresh() {
    using FreeChoices::Stock;
    if (amount < 1) return;
    stock.reset();
    isFree = FreeChoices::AreAllChoicesFree();
    for (const Stock one : {Stock::Vip2Tiers, Stock::ExpensiveVip})
        if (!isFree && FreeChoices::HasAny(one)) {
            isFree = true;
            stock = one;
        }
    priceIcon->SetActive(!isFree);
    price->SetText(isFree ? FreeLabel() : std::to_string(amount));
}

// "Free 3/5", in two lines if it is too wide for the price tag.
std::string ChatPrice::FreeLabel() {
    constexpr float maxWidth = 184;
    const std::string free = Localization::Translate("TXT_FREE");
    std::string label = isUpperCase ? ToUpper(free) : free;
    const FreeChoices::Count count = stock ? FreeChoices::Shown(*stock) : FreeChoices::Count();
    if (count.of > 0 && !count.isUnlimited) label += fmt::format(" {}/{}", count.left, count.of);
    price->ChangeRules().max.x = maxWidth;
    price->ChangeStyle().align = TextAlign::Center;
    return label;
}

bool ChatPrice::Pay(const std::string& itemName, const std::string& text, const std::string& wanted) {
    const bool isPaid = stock    ? FreeChoices::TryUse(*stock, text)
                        : isFree ? FreeChoices::AreAllChoicesFree()
                                 : UserData::Get().currencyData.TrySpendDiamonds(
                                       amount, {GetScreenPath(), itemName, itemName, "chat", wanted});
    if (isPaid) {
        amount = 0;  // keeps the label as it is while the button disappears
        ChatPayments::Get().made.Raise();
    } else {
        Refresh();
    }
    return isPaid;
}

}  // namespace Quenvel
