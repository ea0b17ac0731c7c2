#pragma once

#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "core/game.h"
#include "engine/loop/task.h"
#include "engine/text/json.h"

namespace Quenvel {

enum class ReportBugProblemType { None, Sound, Background, Text, Other };
BOOST_DESCRIBE_ENUM(ReportBugProblemType, None, Sound, Background, Text, Other)

struct Issue {
    ReportBugProblemType type = ReportBugProblemType::None;
    std::string value;  // only for `Other`: the player's description
};

// A player's report of a problem to the support team. It includes the place in the game where the player noticed it.
class BugReport {
  public:
    // Captures the current place in the game. Later changes don't affect the report.
    BugReport();
    // The data that is sent along, for the player to see: pairs of a label's text key and a value.
    std::vector<std::pair<std::string, std::string>> SentAlong() const;

    // True while there is no server to receive reports.
    static bool StaysOnDevice();

    // After five reports in one run of the game, `Send` drops further ones and returns true.
    static bool IsLimitReached();
    Task<bool> Send(std::vector<Issue> issues) const;

    // Sends feedback on the book, without a limit. The player has no form in which to try again, so the text is stored
    // on this device until it is delivered.
    void SendFeedback(const std::string& text) const;
    // Sends the feedback that hasn't been delivered yet. Called at each start.
    static Task<> SendStoredFeedback();

    // The text on the player's screen. Set by the story: BugReport::Screen::Get().line = …
    struct Screen : Singleton<Screen> {
        std::function<std::string()> line;
        std::function<std::vector<std::string>()> answers;
    };

  private:
    json::object Compose(const std::vector<Issue>& issues) const;

    json::object context;
    std::string bookPath;
    std::string bookTitle;
    std::string textOnScreen;
};

}  // namespace Quenvel
