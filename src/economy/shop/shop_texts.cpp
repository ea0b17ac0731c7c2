#include "economy/shop/shop_texts.h"

#include "ui/localization/localization.h"

namespace Quenvel {

std::string AmountText(int amount) {
    const std::string rest = fmt::format("{:03}", amount % 1000);
    return amount < 1000 ? std::to_string(amount)
                         : Localization::Translate("TXT_THOUSANDS", {std::to_string(amount / 1000), rest});
}

}  // namespace Quenvel
