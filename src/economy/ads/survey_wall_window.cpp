#include "economy/ads/survey_wall_window.h"

#include "analytics/screen_path.h"
#include "economy/ads/survey_offerwall_service.h"
#include "ui/localization/localization.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

Task<bool> SurveyWallWindow::Ask() {
    SurveyWallWindow& window = WindowsManager::OpenWindow<SurveyWallWindow>(GetScreenPath());
    const Promise<bool> answered = window.answered;
    window.onClosed = [answered] { answered.Set(false); };
    co_return co_await answered;
}

void SurveyWallWindow::OnCreated() {
    const auto show = [this](Button& answer, const char* key) {
        answer.SetText(Localization::Translate(key));
        answer.Tapped.Connect(this, [this] {
            answered.Set(true);
            Close();
        });
    };
    answers.Show(std::vector{"TXT_SURVEY_READ_IN_BED", "TXT_SURVEY_READ_ON_TRAIN", "TXT_SURVEY_READ_ANYWHERE"}, show);
}

// --- Button of the shop ----------------------------------------------------------------------------------------------

bool OfferwallButtonController::IsOffered() {
    const SurveyOfferwallService& surveys = SurveyOfferwallService::Get();
    return SurveyOfferwallService::FeatureEnabled() && surveys.OfferwallReady();
}

void OfferwallButtonController::OnCreated() {
    title->SetText(Localization::Translate("TXT_YOUR_OPINION"));
    note->SetText(Localization::Translate("TXT_YOUR_OPINION_PAYS"));
    SurveyOfferwallService& surveys = SurveyOfferwallService::Get();
    offerwallButton->Tapped.Connect(this, [&surveys] { surveys.ShowOfferwall("Shop"); });
    surveys.OfferwallStatusChanged.Connect(this, [this] {
        if (!IsOffered()) Root().SetActive(false);
    });
}

}  // namespace Quenvel
