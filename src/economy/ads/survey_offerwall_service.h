#pragma once

#include <string>

#include "core/services/game_services.h"
#include "engine/current.h"

namespace Quenvel {

// Offers surveys that are rewarded with diamonds, to players in the configured segments.
class SurveyOfferwallService : public GameService, public Current<SurveyOfferwallService> {
  public:
    static bool FeatureEnabled();

    bool OfferwallReady() const;
    void ShowOfferwall(const std::string& fromPlace);
    Signal<> OfferwallStatusChanged;

  private:
    Task<bool> Start() override;
    void Configure();
    void SetAvailable(bool isAvailable);
    void OnOpened() const;
    void GiveRewards(const std::vector<int>& amounts) const;

    bool isConfigured = false;
    bool isAvailable = false;
    std::string place;  // where the surveys were last opened
};

}  // namespace Quenvel
