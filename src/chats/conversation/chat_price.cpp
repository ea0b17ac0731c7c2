#include "chats/conversation/chat_price.h"

#include "analytics/screen_path.h"
#include "core/game.h"
#include "engine/text/strings.h"
#include "ui/localization/localization.h"
#include "ui/windows/windows_manager.h"
#include "userdata/sections/currency_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {
struct ChatPayments {
    Signal<> made;  // the next one may cost something
};
}  // namespace

void ChatPrice::OnCreated() {
    Game::The<ChatPayments>().made.Connect(this, &ChatPrice::Refresh);
    WindowsManager::Get().WindowClosed.Connect(this, [this](const std::string&) { Refresh(); });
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
    isFree = FreeChoices::AreAllFree();
    for (const Stock one : {Stock::ExpensiveVip, Stock::Vip2Tiers})
        if (!isFree && FreeChoices::HasAny(one)) {
            isFree = true;
            stock = one;
        }
    priceIcon->SetActive(!isFree);
    price->SetText(isFree ? FreeLabel() : std::to_string(amount));
}

// "Free 3/5", in two lines where it is too long for the stub.
std::string ChatPrice::FreeLabel() {
    constexpr float widest = 184;
    const std::string free = Localization::Translate("TXT_FREE");
    std::string label = isUpperCase ? ToUpper(free) : free;
    const FreeChoices::Count count = stock ? FreeChoices::Shown(*stock) : FreeChoices::Count();
    if (count.of > 0 && !count.isUnlimited) label += fmt::format(" {}/{}", count.left, count.of);
    price->ChangeRules().max.x = widest;
    price->ChangeStyle().align = TextAlign::Center;
    return label;
}

bool ChatPrice::Pay(const std::string& what, const std::string& text, const std::string& wanted) {
    const bool isPaid =
        stock    ? FreeChoices::TryUse(*stock, text)
        : isFree ? FreeChoices::AreAllFree()
                 : UserData::Get().currencyData.TrySpendDiamonds(amount, {GetScreenPath(), what, what, "chat", wanted});
    if (isPaid) {
        amount = 0;  // what it said stays while it leaves
        Game::The<ChatPayments>().made.Raise();
    } else {
        Refresh();
    }
    return isPaid;
}

}  // namespace Quenvel
