#include "ui/localization/language_windows.h"

#include <algorithm>

#include "analytics/analytics_context.h"
#include "analytics/analytics_sender.h"
#include "analytics/events/messages.h"
#include "analytics/events/settings.h"
#include "engine/storage/device_settings.h"
#include "ui/localization/text_localize_component.h"
#include "ui/windows/windows_manager.h"
#include "userdata/local_settings.h"

namespace Quenvel {

namespace {

constexpr const char* analyticId = "BookLocalizationChoice";
constexpr const char* analyticText = "Choose your language";

bool Has(const std::vector<std::string>& codes, const Language& language) {
    return std::ranges::find(codes, language.code) != codes.end();
}

}  // namespace

void ChooseLanguageWindow::OnCreated() { applyButton->Tapped.Connect(this, &ChooseLanguageWindow::OnApplyClick); }

void ChooseLanguageWindow::HandleParameters() {
    InitializeUI();
    source += "/" + parameters.bookId;
    AnalyticsSender::SendEvent(events::MessageShown(analyticText, analyticName, source, analyticId));
}

void ChooseLanguageWindow::InitializeUI() {
    options.Show(Localization::Offered(), [this](LanguageOption& option, const Language* language) {
        const bool isBase = language->code == "en";
        const int chapters = static_cast<int>(parameters.chapters.size());
        const auto isIn = [language](const std::vector<std::string>& codes) { return Has(codes, *language); };
        option.Show(
            *language,
            {.translated = isBase ? chapters : static_cast<int>(std::ranges::count_if(parameters.chapters, isIn)),
             .chapters = chapters,
             .isOn = chosen ? language == chosen : language == &Localization::Current(),
             .isOffered = isBase || isIn(parameters.locales),
             .wasUpvoted = DeviceSettings::Get().GetInt(GetUpvotePrefsKey(*language)) != 0});
        option.Chosen.DisconnectAll();
        option.Chosen.Connect(this, [this](const Language& picked) { chosen = &picked; });
        option.Upvoted.DisconnectAll();
        option.Upvoted.Connect(this, &ChooseLanguageWindow::Upvote);
    });
}

std::string ChooseLanguageWindow::GetUpvotePrefsKey(const Language& language) const {
    return fmt::format("UPVOTE_CLICKED_{}_{}", parameters.bookId, language.code);
}

void ChooseLanguageWindow::Upvote(const Language& language) {
    DeviceSettings::Get().Set(GetUpvotePrefsKey(language), 1);
    AnalyticsSender::SendEvent(
        events::QuestionnaireAction(analyticId, parameters.bookId, analyticText, language.code, source));
    InitializeUI();
}

void ChooseLanguageWindow::OnApplyClick() {
    Close();
    if (!chosen) return;
    AnalyticsSender::SendEvent(events::SettingChanged(analyticName, chosen->code, source));
    Localization::SetLanguage(chosen->code);
}

void LanguageOption::OnCreated() {
    toggle->Changed.Connect(this, [this](bool isOn) {
        if (isOn) Chosen.Raise(*shown);
    });
    upvoteButton->Tapped.Connect(this, [this] { Upvoted.Raise(*shown); });
    Root().Tapped.Connect(this, [this] {
        if (toggle->IsActive()) toggle->Tap();
    });
}

void LanguageOption::Show(const Language& language, const State& state) {
    shown = &language;
    flag->SetPicture(language.Flag());
    name->SetText(language.ownName);
    chaptersStatusText->SetText(Localization::Translate(
        "TXT_CHAPTERS_TRANSLATED", {std::to_string(state.translated), std::to_string(state.chapters)}));
    toggle->SetActive(state.isOffered);
    toggle->SetOn(state.isOn && state.isOffered);
    upvoteButton->SetActive(!state.isOffered);
    upvoteButton->SetEnabled(!state.wasUpvoted);
    upvoteButton->SetText(Localization::Translate(state.wasUpvoted ? "TXT_UPVOTED" : "TXT_UPVOTE"));
}

void LocalizationPopUpWindow::OnCreated() {
    continueButton->Tapped.Connect(this, [this] { Close(); });
}

void LocalizationPopUpWindow::OnStarted() {
    AnalyticsSender::SendEvent(events::MessageShown(description->GetText(), analyticName, source, "language"));
}

bool LocalizationPopUpWindowChecker::Check() {
    const std::string_view current = Localization::Current().code;
    return current != "en" && LocalSettings::lastSelectedLanguage.Get() != current;
}

void LocalizationPopUpWindowChecker::Show(std::function<void()> callbackOnClose) {
    WindowsManager::OpenWindow<LocalizationPopUpWindow>(AnalyticsContext::Get().currentPlace,
                                                        std::move(callbackOnClose));
    LocalSettings::lastSelectedLanguage.Set(std::string(Localization::Current().code));
}

}  // namespace Quenvel
