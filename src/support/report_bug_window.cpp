#include "support/report_bug_window.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/messages.h"
#include "core/config/remote_config_provider.h"
#include "core/utils/useful_coroutines.h"
#include "engine/storage/device_settings.h"
#include "engine/view/attributes.h"
#include "ui/widgets/destination_note.h"

namespace Quenvel {

namespace {
constexpr const char* draftKey = "bug_report_words";  // keeps the player's text until it has been sent
constexpr double minSendingTime = 3;                  // seconds for which the animation is visible
constexpr double leaveButtonDelay = 9;                // seconds
}  // namespace

void ReportBugWindow::OnCreated() {
    for (Problem& problem : problemsWithoutOther)
        problem.toggle->Changed.Connect(this,
                                        [this, type = problem.type](bool isOn) { ToggleValueChanged(isOn, type); });
    otherProblem->Changed.Connect(this, [this](bool isOn) { ToggleValueChanged(isOn, ReportBugProblemType::Other); });
    messageInput->SetText(DeviceSettings::Get().GetText(draftKey));
    messageInput->Changed.Connect(this, [this](const std::string& words) {
        DeviceSettings::Get().Set(draftKey, words);
        ValidateInput();
    });
    submitButton->Tapped.Connect(this, &ReportBugWindow::Submit);
    leaveButton->Tapped.Connect(this, [this] { Close(); });
    sentAlong->Show(report.SentAlong());
    ShowDestinationNote(Root(), BugReport::StaysOnDevice());
    ValidateInput();
}

// `Other` replaces all other problems, because the player describes the problem in the text field.
void ReportBugWindow::ToggleValueChanged(bool isOn, ReportBugProblemType type) {
    if (type == ReportBugProblemType::Other) {
        activeProblems.clear();
        messageInput->SetActive(isOn);
        for (Problem& problem : problemsWithoutOther) {
            problem.toggle->SetOn(false);
            problem.toggle->SetActive(!isOn);
        }
    } else if (isOn) {
        activeProblems.push_back(type);
    } else {
        std::erase(activeProblems, type);
    }
    ValidateInput();
}

void ReportBugWindow::ValidateInput() { submitButton->SetEnabled(!Issues().empty()); }

std::vector<Issue> ReportBugWindow::Issues() {
    std::vector<Issue> issues;
    if (otherProblem->IsOn() && !messageInput->GetText().empty())
        issues.push_back({ReportBugProblemType::Other, messageInput->GetText()});
    for (const ReportBugProblemType type : activeProblems) issues.push_back({type, ""});
    return issues;
}

void ReportBugWindow::Submit() {
    ValidateInput();
    if (!submitButton->IsEnabled() || !problemSender->IsActive()) return;
    ShowSending(true);
    Spawn(Send(this, report, Issues()));
}

// The form is hidden until there is a response. The stored description is removed once it is delivered, even if the
// player has closed the window, unless the player has changed it since.
Task<> ReportBugWindow::Send(Ref<ReportBugWindow> window, BugReport report, std::vector<Issue> issues) {
    const bool isLimitReached = BugReport::IsLimitReached();
    const std::string description = issues.front().value;
    const double end = FrameLoop::Get().Time() + minSendingTime;
    const bool isSent = co_await report.Send(std::move(issues));
    if (isSent && !isLimitReached && DeviceSettings::Get().GetText(draftKey) == description)
        DeviceSettings::Get().Remove(draftKey);
    co_await Seconds(end - FrameLoop::Get().Time());
    if (!window) co_return;
    if (isSent) {
        window->ShowThanks(isLimitReached);
        co_return;
    }
    window->ShowSending(false);
    const auto sendAgain = [window] {
        if (window) window->Submit();
    };
    WindowsManager::OpenWindow<RequestSubmittedPopup>({false, sendAgain}, window->GetWindowPath());
}

void ReportBugWindow::ShowSending(bool isSending) {
    problemSender->SetActive(!isSending);
    sendAnimation->SetActive(isSending);
    leaveButton->SetActive(false);
    if (isSending)
        Run(UsefulCoroutines::DoAfterDelay(leaveButtonDelay,
                                           [this] { leaveButton->SetActive(sendAnimation->IsActive()); }));
}

// Passes `onClosed` on to the next window, so that it is called when the player closes that one.
void ReportBugWindow::ShowThanks(bool isLimitReached) {
    WindowsManager::OpenWindow<ReportBugInfoWindow>(isLimitReached, "Books", std::exchange(onClosed, {}));
    closeWithoutAnimation = true;
    Close();
}

void ReportBugInfoWindow::HandleParameters() {
    infoLabel->SetTextId(parameters ? "TXT_FIVE_ARE_ENOUGH" : "TXT_ISSUE_2_2");
    okayButton->Tapped.Connect(this, [this] { Close(); });
}

namespace {

// Shows a button in the loading window after some seconds, because loading is then probably stuck.
class EternalLoadingChecker : public Component {
  public:
    explicit EternalLoadingChecker(const boost::json::value& after) : seconds(Attribute::Number(after)) {}

  private:
    void OnEnabled() override {
        Node& button = static_cast<Node&>(Object());
        button.SetVisible(false);
        Run(UsefulCoroutines::DoAfterDelay(seconds, [&button] { button.SetVisible(true); }));
    }
    const double seconds;
};

class ReportBugSceneButton : public Component {
    void OnCreated() override {
        if (!IsInLoadingWindow() && !RemoteConfigProvider::IsEnabled(keys::EnableBugReport))
            return Object().SetActive(false);
        static_cast<Node&>(Object()).Tapped.Connect(this, &ReportBugSceneButton::OpenReportBugWindow);
    }
    bool IsInLoadingWindow() { return static_cast<Node&>(Object()).Part()->attributes.contains("reportAfter"); }
    void OpenReportBugWindow() {
        if (WindowsManager::IsWindowOpen<ReportBugWindow>()) return;
        const bool isLoading = IsInLoadingWindow();
        if (isLoading)
            AnalyticsSender::SendEvent(events::MessageShown("contact_support", "loading_issue", "", "feedback"));
        WindowsManager::OpenWindow<ReportBugWindow>(isLoading ? "Loading" : "Books");
    }
};

}  // namespace

void RegisterReportAttributes() {
    RegisterFlagAttribute<ReportBugSceneButton>("reportBug");
    RegisterAttribute<EternalLoadingChecker>("reportAfter");
}

}  // namespace Quenvel
