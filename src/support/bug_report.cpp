#include "support/bug_report.h"

#include <SDL2/SDL_platform.h>

#include "analytics/analytics_context.h"
#include "analytics/analytics_sender.h"
#include "analytics/events/messages.h"
#include "core/config/remote_config_provider.h"
#include "core/version.h"
#include "engine/storage/device_settings.h"
#include "engine/text/strings.h"
#include "library/books_service.h"
#include "library/localized_pick.h"
#include "platform/cloud_accounts.h"
#include "support/support_requests.h"
#include "ui/localization/localization.h"
#include "userdata/cloud/cloud_platform_service.h"
#include "userdata/local_settings.h"
#include "userdata/sections/small_sections.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

constexpr int maxReportsPerRun = 5;
constexpr const char* feedbackKey = "unsent_feedback";

std::string Address() { return RemoteConfigProvider::GetOrDefault<std::string>(keys::BugReportData); }

// The line and its answers, which follow each other without a separator.
std::string FormatDialogText(const std::string& line, const std::vector<std::string>& answers) {
    std::string text = line + "; ";
    for (std::size_t i = 0; i < answers.size(); ++i) text += fmt::format("choice{}: {}", i + 1, answers[i]);
    return text;
}

std::string NameOf(ReportBugProblemType type) { return std::string(WriteValue(type).as_string()); }

std::vector<json::object> StoredFeedback() {
    const std::string text = DeviceSettings::Get().GetText(feedbackKey, "[]");
    return TryFromJson<std::vector<json::object>>(text, "unsent feedback").value_or(std::vector<json::object>());
}

}  // namespace

BugReport::BugReport() {
    const BooksService* const books = BooksService::Find();
    const GameBook* const book = books ? books->SelectedBook() : nullptr;
    const OpenBook open = book ? AnalyticsContext::Get().openBook().value_or(OpenBook()) : OpenBook{.progress = 0};
    const bool isTranslated = book && book->IsAvailableInCurrentLanguage();
    bookPath = open.path;
    bookTitle = book ? GetLocalizedName(book->record) : "";
    const Screen& screen = Screen::Get();
    const std::string line = book ? screen.line() : "";
    const std::vector<std::string> answers = book ? screen.answers() : std::vector<std::string>();
    textOnScreen = answers.empty() ? line : fmt::format("{} ({})", line, fmt::join(answers, " / "));
    context = {{"book", open.id},
               {"chapter", book ? book->ChapterProgress() + 1 : 0},
               {"dialogue", open.progress},
               {"bucket", CloudPlatformService::ContentVersion()},
               {"app_version", applicationVersion},
               {"platform", SDL_GetPlatform()},
               {"dialog_text", book ? FormatDialogText(line, answers) : ""},
               {"localization", !book          ? ""
                                : isTranslated ? Localization::Current().code
                                               : "en"},
               {"luaFileName", open.script}};
}

std::vector<std::pair<std::string, std::string>> BugReport::SentAlong() const {
    const auto text = [this](const char* key) { return std::string(context.at(key).as_string()); };
    std::vector<std::pair<std::string, std::string>> lines;
    const bool isAtStart = context.at("dialogue").as_int64() < 0;
    if (!bookTitle.empty())
        lines.emplace_back(
            "TXT_SENT_PLACE",
            Localization::Translate(isAtStart ? "TXT_CHAPTER_IN_BOOK" : "TXT_PLACE_IN_BOOK",
                                    {bookTitle, ToJson(context.at("chapter")), ToJson(context.at("dialogue"))}));
    if (!textOnScreen.empty()) lines.emplace_back("TXT_SENT_SCREEN", textOnScreen);
    lines.emplace_back("TXT_SENT_NUMBER", CloudAccounts::Get().UserId());
    if (const Language* const language = Localization::Find(text("localization")))
        lines.emplace_back("TXT_SENT_LANGUAGE", language->ownName);
    lines.emplace_back("TXT_SENT_GAME",
                       fmt::format("Quenvel {}, {}, {}", text("app_version"), text("bucket"), text("platform")));
    if (!text("luaFileName").empty()) lines.emplace_back("TXT_SENT_SCRIPT", text("luaFileName"));
    return lines;
}

bool BugReport::StaysOnDevice() { return SupportRequests::StaysOnDevice(Address()); }
bool BugReport::IsLimitReached() { return LocalSettings::ThisRun().reportForSessionCount >= maxReportsPerRun; }

json::object BugReport::Compose(const std::vector<Issue>& issues) const {
    json::array list;
    for (const Issue& issue : issues) {
        json::object entry{{"type", NameOf(issue.type)}};
        if (issue.type == ReportBugProblemType::Other) entry["value"] = issue.value;
        list.push_back(std::move(entry));
    }
    json::object report{{"cloud_id", CloudAccounts::Get().UserId()}, {"issues", std::move(list)}};
    for (const auto& [key, value] : context) report[key] = value;
    return report;
}

Task<bool> BugReport::Send(std::vector<Issue> issues) const {
    if (IsLimitReached()) co_return true;
    const std::string address = Address();
    if (SupportRequests::IsAllowed(address))  // otherwise no report is sent
        for (const Issue& issue : issues) {
            const std::size_t length = CountCharacters(issue.value);
            AnalyticsSender::SendEvent(
                events::BugReport2(NameOf(issue.type), length > 0 ? std::to_string(length) : "", bookPath));
        }
    constexpr const char* failure = "Network error has occured: ";  // analytics expect this spelling
    const HttpResponse response = co_await SupportRequests::Post(address, Compose(issues), {}, failure);
    if (response.IsSuccess()) ++LocalSettings::ThisRun().reportForSessionCount;
    co_return response.IsSuccess();
}

void BugReport::SendFeedback(const std::string& text) const {
    json::object report = Compose({{ReportBugProblemType::Other, text}});
    // In the library, no book is selected, and players are asked about the one that they read last.
    if (bookTitle.empty()) report["book"] = *UserData::Get().progressionData.lastBookID;
    std::vector<json::object> unsent = StoredFeedback();
    unsent.push_back(std::move(report));
    DeviceSettings::Get().Set(feedbackKey, ToJson(unsent));
    Spawn(SendStoredFeedback());
}

Task<> BugReport::SendStoredFeedback() {
    for (const json::object& report : StoredFeedback()) {
        const HttpResponse response = co_await SupportRequests::Post(Address(), report);
        if (!response.IsSuccess()) continue;
        std::vector<json::object> unsent = StoredFeedback();  // the player may have written more in the meantime
        std::erase(unsent, report);
        DeviceSettings::Get().Set(feedbackKey, ToJson(unsent));
    }
}

}  // namespace Quenvel
