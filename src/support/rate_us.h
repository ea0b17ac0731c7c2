#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/text/json.h"

// The rules for when players are asked for a rating.
namespace Quenvel {

struct RateUsWindowParams {
    bool ShowNextWindow = false;
    bool ShowNativePopup = false;  // the store's review dialog may be shown
    std::string CampaignId;
    bool IncentiveEnabled = false;  // diamonds for a review
    int IncentiveReward = 0;
    bool AlternativeFlowEnabled = false;  // first the review, then the store's page
};
BOOST_DESCRIBE_STRUCT(RateUsWindowParams, (),
                      (ShowNextWindow, ShowNativePopup, CampaignId, IncentiveEnabled, IncentiveReward,
                       AlternativeFlowEnabled))

struct RateUsConfig {
    std::vector<int> Chapters;  // chapter numbers, from 1, after which the player may be asked
    RateUsWindowParams WindowParams;
};
BOOST_DESCRIBE_STRUCT(RateUsConfig, (), (Chapters, WindowParams))

// Returns nullopt until the player has read `due` chapters. Then returns whether to ask for a rating now, and the
// number of read chapters at which the next request is due.
struct RateUsStep {
    int next = 0;
    bool isShown = false;
};
std::optional<RateUsStep> AdvanceRateUs(int due, int chaptersRead);

}  // namespace Quenvel
