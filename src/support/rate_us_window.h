#pragma once

#include "economy/rewards/reward_service.h"
#include "support/rate_us.h"
#include "ui/popups/pop_up_queue.h"
#include "ui/rating/rate_us_star_selector.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

// Asks for a star rating. After a low rating, it thanks the player and asks for the reason. After a high rating, it
// shows the store's review dialog and, where that is allowed, offers a reward for a review.
class RateUsWindow : public DefaultAnimatedWindow,
                     public IParametrizedWindow<RateUsWindowParams>,
                     public IOverlayWindow {
  public:
    RateUsWindow() : DefaultAnimatedWindow("RateUsNewWindow") {}
    void HandleParameters() override;
    void Close() override;

    // Shows the store's review dialog. Errors are only logged. The game can't find out whether the player wrote a
    // review.
    static Task<> RunNativeReview();

  private:
    void OnCreated() override;
    void OnStarted() override;
    void OnDecline();
    void OnStarsSelected(int stars);
    Task<> RunRatingFlow(int stars);
    Task<> RequestReviewIfEnabled();
    void ShowPanel(Node& panel);
    bool HasIncentive(int stars) const;
    std::vector<Reward> Incentive() const;
    RewardAnalyticsData AnalyticsData() const;
    void OnIncentivePressed();
    void SendShownEvent();

    Element<Node> ratePopup{this, "ratePopup"};
    Element<Node> sorryPopup{this, "sorryPopup"};
    Element<Node> incentivePopup{this, "incentivePopup"};
    Element<RateUsStarSelector> starSelector{this, "starSelector"};
    Element<Button> noButton{this, "noButton"};
    Element<Button> incentiveButton{this, "incentiveButton"};
    Element<Text> incentiveButtonText{this, "incentiveButtonText"};
    Element<Text> counterText{this, "counterText"};

    RateUsWindowParams config;  // from the remote configuration; `parameters` can differ
    bool claimStarted = false;
    bool nativeReviewRequested = false;
    bool isSceneClosing = false;
};

// Asks in the menu after 3, 5 and 9 chapters, then after every fifth one. Asks at most once a day, and never again
// after the player has given a rating.
class RateUsChecker : public IPopUp {
    bool Check() override;
    void Show(std::function<void()> callbackOnClose) override;
};

// Asks within a book after certain chapters, at most once per session.
class RateUsWindowInBookChecker : public IPopUp {
    bool Check() override;
    void Show(std::function<void()> callbackOnClose) override;
};

}  // namespace Quenvel
