#pragma once

#include "userdata/stored.h"

namespace Quenvel {

enum class AchievementKindV2 {
    None = -1,
    SocialNetwork,
    SelectChoice,
    ChoosePremiumOutfit,
    ChoosePremiumChoice,
    PurchaseDiamonds,
    PurchaseTickets,
    FinishBook,
    CollectAllCardsMMY,
    CollectAllCardsIAF,
    UserResearch,
    Christmas
};
BOOST_DESCRIBE_ENUM(AchievementKindV2, None, SocialNetwork, SelectChoice, ChoosePremiumOutfit, ChoosePremiumChoice,
                    PurchaseDiamonds, PurchaseTickets, FinishBook, CollectAllCardsMMY, CollectAllCardsIAF, UserResearch,
                    Christmas)

struct AchievementsDataV2Progress {
    int progress = 0;
    int lastCollectedIndex = 0;
};
BOOST_DESCRIBE_STRUCT(AchievementsDataV2Progress, (), (progress, lastCollectedIndex))

// Achievements whose progress the server counts. The game follows it where a player's record has this node; its own
// achievements read their counts elsewhere.
class AchievementsDataV2 : public Section {
  public:
    using Section::Section;

    FollowedMap<AchievementKindV2, AchievementsDataV2Progress, AsJsonText> achievements{this, "Achievements"};
};

}  // namespace Quenvel
