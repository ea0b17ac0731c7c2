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

// Achievements whose progress is counted by the server, for players whose data has this node. The game's own
// achievements are counted elsewhere.
class AchievementsDataV2 : public Section {
  public:
    using Section::Section;

    FollowedMap<AchievementKindV2, AchievementsDataV2Progress, AsJsonText> achievements{this, "Achievements"};
};

}  // namespace Quenvel
