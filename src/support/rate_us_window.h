#pragma once

#include "economy/rewards/reward_service.h"
#include "support/rate_us.h"
#include "ui/popups/pop_up_queue.h"
#include "ui/rating/star_row.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

// Asks for stars. Few of them bring thanks and a way to tell why, many the store's own request for a review, and where
// that is allowed a present for it.
class RateUsWindow : public DefaultAnimatedWindow,
                     public IParametrizedWindow<RateUsWindowParams>,
                     public IOverlayWindow {
  public:
    RateUsWindow() : DefaultAnimatedWindow("RateUsNewWindow") {}
    void HandleParameters() override;
    void Close() override;

    // The store's request, without knowing what the player did there. Fails silently.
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
    std::vector<Reward> Present() const;
    RewardAnalyticsData ForReports() const;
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

    RateUsWindowParams config;  // what remote configuration says, whatever opened the window
    bool claimStarted = false;
    bool nativeReviewRequested = false;
    bool isSceneClosing = false;
};

// In the menu: after 3, 5 and 9 chapters, then after every fifth; at most once a day, and never again after an answer.
class RateUsChecker : public IPopUp {
    bool Check() override;
    void Show(std::function<void()> callbackOnClose) override;
};

// Within a book, after some chapters: once in each session.
class RateUsWindowInBookChecker : public IPopUp {
    bool Check() override;
    void Show(std::function<void()> callbackOnClose) override;
};

}  // namespace Quenvel
