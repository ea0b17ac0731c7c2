#include "story/dialogue/show_price.h"

#include "engine/view/pic.h"
#include "engine/view/text.h"

namespace Quenvel {

void ShowPrice(Node& ticket, int diamonds, const std::optional<FreeChoices::Count>& forMember) {
    if (Pic* const icon = ticket.FindNode<Pic>("priceIcon"))
        icon->SetPicture(forMember ? "interface/crown_stub" : "interface/diamond");
    Text* const label = ticket.FindNode<Text>("price");
    if (!label) return;
    label->SetText(!forMember               ? std::to_string(diamonds)
                   : forMember->isUnlimited ? ""
                                            : fmt::format("{}/{}", forMember->left, forMember->of));
}

}  // namespace Quenvel
