#pragma once

#include <string>

#include "engine/text/json.h"

// Types that both the player's data and the events about it use.
namespace Quenvel {

enum class Currency { Diamonds, Tickets };

// What the player spends diamonds or tickets on, for analytics.
struct SpendingReason {
    std::string source;  // path of the screen
    std::string itemName;
    std::string itemDetail;
    std::string kind;  // the feature; empty for the story and the hero's looks
    // Not for analytics: the text that the player tapped, as markup, to be shown in offers. It may contain a name that
    // the player has chosen.
    std::string wanted;
};

// The player's motivations. Choices in stories give points for them.
enum class EmotionsType { NAUGHTY, HOT, ROMANTIC, WEALTHY };
BOOST_DESCRIBE_ENUM(EmotionsType, NAUGHTY, HOT, ROMANTIC, WEALTHY)

// The type of a challenge, and also the player's action that advances it.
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
