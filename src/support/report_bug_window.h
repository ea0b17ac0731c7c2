#pragma once

#include <array>

#include "engine/view/text_field.h"
#include "engine/view/toggle.h"
#include "support/bug_report.h"
#include "support/contact_form.h"
#include "ui/localization/text_localize_component.h"
#include "ui/windows/default_window.h"

namespace Quenvel {

// A form for reporting a problem, with check boxes and a text field. It stays open when the scene changes, for example
// when a chapter that seemed stuck finishes loading.
class ReportBugWindow : public DefaultAnimatedWindow,
                        public IOverlayWindow,
                        public IPersistentWindow,
                        public IForemostWindow {
  public:
    ReportBugWindow() : DefaultAnimatedWindow("ReportBugWindow") {}
    // The full-screen windows of the next scene open behind it.
    bool StaysInFrontOf(DefaultWindow& opened) const override { return !dynamic_cast<IOverlayWindow*>(&opened); }

  private:
    void OnCreated() override;
    void ToggleValueChanged(bool isOn, ReportBugProblemType type);
    void ValidateInput();
    std::vector<Issue> Issues();
    void Submit();
    static Task<> Send(Ref<ReportBugWindow> window, BugReport report, std::vector<Issue> issues);
    void ShowSending(bool isSending);
    void ShowThanks(bool isLimitReached);

    Element<Node> problemSender{this, "problemSender"};
    Element<Node> sendAnimation{this, "sendAnimation"};
    Element<Button> leaveButton{this, "leave"};  // shown if sending takes long
    struct Problem {
        Element<Toggle> toggle;
        ReportBugProblemType type;
    };
    std::array<Problem, 3> problemsWithoutOther{{{{this, "sound"}, ReportBugProblemType::Sound},
                                                 {{this, "background"}, ReportBugProblemType::Background},
                                                 {{this, "text"}, ReportBugProblemType::Text}}};
    Element<Toggle> otherProblem{this, "other"};
    Element<TextField> messageInput{this, "messageInput"};
    Element<Button> submitButton{this, "submitButton"};
    Element<SentAlong> sentAlong{this, "sentAlong"};

    const BugReport report;
    std::vector<ReportBugProblemType> activeProblems;  // in the order in which they were ticked
};

// Thanks the player for a report. The parameter is true if the report was dropped because of the limit.
class ReportBugInfoWindow : public DefaultAnimatedWindow, public IParametrizedWindow<bool>, public IOverlayWindow {
  public:
    ReportBugInfoWindow() : DefaultAnimatedWindow("ReportBugInfoWindow") {}
    void HandleParameters() override;

  private:
    Element<TextLocalizeComponent> infoLabel{this, "infoLabel"};
    Element<Button> okayButton{this, "okayButton"};
};

// Registers these layout attributes:
//     reportBug = true      a tap opens the report form; the element is hidden if the feature is off
//     reportAfter = 30      shows the element only after this many seconds, even if the feature is off
void RegisterReportAttributes();

}  // namespace Quenvel
