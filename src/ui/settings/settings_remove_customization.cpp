#include "ui/settings/settings_remove_customization.h"

#include <algorithm>

#include "analytics/analytics_sender.h"
#include "analytics/events/settings.h"
#include "analytics/screen_path.h"
#include "userdata/sections/common_data.h"

namespace Quenvel {

void SettingsRemoveCustomization::OnCreated() {
    UserData* const data = UserData::Find();
    if (!data) return Root().SetActive(false);
    CommonData& looks = data->commonData;
    BindToggle(*defaultCustomization, "default_customization", {&looks.defaultCustomization});
    BindToggle(*christmasCustomization, "christmas_customization",
               {&looks.firstDialogCustomization, &looks.secondDialogCustomization});
    BindToggle(*loveSeasonCustomization, "love_season_customization", {&looks.loveSeasonCustomization});
    BindToggle(*everAfterCustomization, "ever_after_customization", {&looks.everAfterCustomization});
    christmasCustomization->SetEnabled(looks.firstDialogCustomization && looks.secondDialogCustomization);
    everAfterCustomization->SetEnabled(looks.valentineCustomizationPurchased);
    Root().SetActive(looks.valentineCustomizationPurchased || christmasCustomization->IsOn() ||
                     loveSeasonCustomization->IsOn() || everAfterCustomization->IsOn());
}

void SettingsRemoveCustomization::BindToggle(Toggle& toggle, const char* setting, const Flags& flags) {
    toggle.SetOn(std::ranges::any_of(flags, [](const Stored<bool>* flag) { return **flag; }));
    toggle.Changed.Connect(this, [setting, flags](bool isOn) {
        for (Stored<bool>* const flag : flags) flag->Set(isOn);
        if (!isOn) return;
        if (std::string_view(setting).starts_with("love"))
            AnalyticsSender::SendEvent(events::FreeCustCollected("love_season"));
        AnalyticsSender::SendEvent(events::SettingChangedShort(setting, "on", GetScreenPath()));
    });
}

}  // namespace Quenvel
