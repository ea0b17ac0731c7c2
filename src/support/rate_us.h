#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/text/json.h"

// When players are asked for stars.
namespace Quenvel {

struct RateUsWindowParams {
    bool ShowNextWindow = false;
    bool ShowNativePopup = false;  // the store may ask for a review
    std::string CampaignId;
    bool IncentiveEnabled = false;  // diamonds for a review
    int IncentiveReward = 0;
    bool AlternativeFlowEnabled = false;  // first the review, then the store's page
};
BOOST_DESCRIBE_STRUCT(RateUsWindowParams, (),
                      (ShowNextWindow, ShowNativePopup, CampaignId, IncentiveEnabled, IncentiveReward,
                       AlternativeFlowEnabled))

struct RateUsConfig {
    std::vector<int> Chapters;  // after which a reader may be asked, from 1
    RateUsWindowParams WindowParams;
};
BOOST_DESCRIBE_STRUCT(RateUsConfig, (), (Chapters, WindowParams))

// After how many chapters the next request is due when this one was due after `due`, and whether this one is shown.
// None: it is not due yet.
struct RateUsStep {
    int next = 0;
    bool isShown = false;
};
std::optional<RateUsStep> AdvanceRateUs(int due, int chaptersRead);

}  // namespace Quenvel
