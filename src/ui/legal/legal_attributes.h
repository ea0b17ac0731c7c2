#pragma once

namespace Quenvel {

// Layout attributes for legal documents:
//     legal = "terms"       a tap opens the document; also "privacy", "subscription" and "notice". The button for
//                           "notice" is hidden where the law doesn't require it. With `quiet = true`, the tap isn't
//                           reported, and with `inSettings = true` under a name of its own
//     legalFooter = true    sets a text that explains how a membership renews and ends. Its key is `legalKey` if
//                           `SubscriptionFooters` is on, else `defaultKey`
//     links = true          makes the links <a privacy>, <a terms> and <a https://…> in the text work
void RegisterLegalAttributes();

// Features that the law of some countries requires, switched on by the remote configuration. Off by default.
namespace AndroidLegalUIDataHub {
bool SubscriptionFooters();
bool ShopDiamondsPerSubPeriod();  // the shop says how many diamonds a membership brings in each period
bool SubscriptionManagement();    // memberships can be changed and ended in the game
}  // namespace AndroidLegalUIDataHub

}  // namespace Quenvel
