#pragma once

namespace Quenvel {

// What layouts say where terms and consents are concerned:
//     legal = "terms"       a tap shows that document: also "privacy", "subscription" and "notice". The button of the
//                           notice is there only where the law asks for it. `quiet = true`: no report of the tap
//     legalFooter = true    gives a text the words on how a membership renews and ends. `legalKey` and `defaultKey` are
//                           the keys of its wording with the legal footers and without
//     links = true          <a privacy>, <a terms> and <a https://…> in the text lead there
void RegisterLegalAttributes();

// What the law of some countries asks for, switched from outside. Without the switches all are off.
namespace AndroidLegalUIDataHub {
bool SubscriptionFooters();
bool ShopDiamondsPerSubPeriod();  // the shop says how many diamonds a membership brings in each period
bool SubscriptionManagement();    // memberships can be changed and ended in the game
}  // namespace AndroidLegalUIDataHub

}  // namespace Quenvel
