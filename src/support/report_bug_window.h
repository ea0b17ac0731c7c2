#pragma once

#include <array>

#include "engine/view/text_field.h"
#include "engine/view/toggle.h"
#include "support/bug_report.h"
#include "support/contact_form.h"
#include "ui/localization/text_localize_component.h"
#include "ui/windows/foremost_window.h"

namespace Quenvel {

// What is wrong: to tick, or in the player's own words. Stays while the scene behind it changes, as when a loading that
// hung goes on after all.
class ReportBugWindow : public DefaultAnimatedWindow,
                        public IOverlayWindow,
                        public IPersistentWindow,
                        public IForemostWindow {
  public:
    ReportBugWindow() : DefaultAnimatedWindow("ReportBugWindow") {}
    // The pages of the next scene open behind it.
    bool StaysInFrontOf(DefaultWindow& opened) const override { return !dynamic_cast<IOverlayWindow*>(&opened); }

  private:
    void OnCreated() override;
    void ToogleValueChanged(bool isOn, ReportBugProblemType type);
    void ValidateInput();
    std::vector<Issue> Issues();
    void Submit();
    static Task<> Send(Ref<ReportBugWindow> window, BugReport report, std::vector<Issue> issues);
    void ShowSending(bool isSending);
    void ShowThanks(bool isEnough);

    Element<Node> problemSender{this, "problemSender"};
    Element<Node> sendAnimation{this, "sendAnimation"};
    Element<Button> leaveButton{this, "leave"};  // when it takes long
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
    std::vector<ReportBugProblemType> activeProblems;  // as they were ticked
};

// Thanks for a report. The parameter says whether it was one too many and was not sent.
class ReportBugInfoWindow : public DefaultAnimatedWindow, public IParametrizedWindow<bool>, public IOverlayWindow {
  public:
    ReportBugInfoWindow() : DefaultAnimatedWindow("ReportBugInfoWindow") {}
    void HandleParameters() override;

  private:
    Element<TextLocalizeComponent> infoLabel{this, "infoLabel"};
    Element<Button> okayButton{this, "okayButton"};
};

// What layouts say:
//     reportBug = true      a tap opens the report; without the feature the button is not there
//     reportAfter = 30      and only once its window has been shown for so many seconds
void RegisterReportAttributes();

}  // namespace Quenvel
