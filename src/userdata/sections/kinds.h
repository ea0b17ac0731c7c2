#pragma once

#include <string>

#include "engine/text/json.h"

// What both the player's data and the events about them name.
namespace Quenvel {

enum class Currency { Diamonds, Tickets };

// What a spending is for, as reports tell it.
struct SpendingReason {
    std::string source;  // path of the screen
    std::string itemName;
    std::string itemDetail;
    std::string kind;  // the feature that spends; the story and the hero's looks leave it empty
    // Not for reports: what the player tapped, for offers to name it. It may hold a name that the player chose.
    std::string wanted;
};

// The four things that stories reward.
enum class EmotionsType { NAUGHTY, HOT, ROMANTIC, WEALTHY };
BOOST_DESCRIBE_ENUM(EmotionsType, NAUGHTY, HOT, ROMANTIC, WEALTHY)

// Both the kind of a challenge and the player's action that counts for it.
enum class ChallengeType {
    None,
    MakePremiumChoice,
    MakeFreeChoice,
    CompleteChapter,
    ChangeOutfit,
    ChangeHairstyle,
    ComeBackToTheGame,
    Milestone,
    WatchRewardedAd,
    PushNotificationAllowed,
    ReadMinutes,
    LoginForDays,
    ReadChapterInBooks,
};
BOOST_DESCRIBE_ENUM(ChallengeType, None, MakePremiumChoice, MakeFreeChoice, CompleteChapter, ChangeOutfit,
                    ChangeHairstyle, ComeBackToTheGame, Milestone, WatchRewardedAd, PushNotificationAllowed,
                    ReadMinutes, LoginForDays, ReadChapterInBooks)
template <>
inline constexpr bool isWrittenAsNumber<ChallengeType> = true;

}  // namespace Quenvel
