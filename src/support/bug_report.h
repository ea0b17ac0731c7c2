#pragma once

#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "engine/loop/task.h"
#include "engine/text/json.h"

namespace Quenvel {

enum class ReportBugProblemType { None, Sound, Background, Text, Other };
BOOST_DESCRIBE_ENUM(ReportBugProblemType, None, Sound, Background, Text, Other)

struct Issue {
    ReportBugProblemType type = ReportBugProblemType::None;
    std::string value;  // of `Other`: the player's own words
};

// What goes to the makers when a player says that something is wrong: the problems, and where the player is.
class BugReport {
  public:
    // As it stands now; what happens later doesn't change it.
    BugReport();
    std::vector<std::pair<std::string, std::string>> SentAlong() const;  // for the player, by the keys of the labels

    static bool StaysOnDevice();  // nobody reads at the other end yet

    // Five in a run are enough: then nothing more is posted.
    static bool IsEnough();
    Task<bool> Send(std::vector<Issue> issues) const;

    // What the reader has before the eyes, which the story knows: Game::The<BugReport::Screen>().text = …
    struct Screen {
        std::function<std::string()> line;
        std::function<std::vector<std::string>()> answers;
    };

  private:
    json::object place;
    std::string bookPath;
    std::string bookTitle;
    std::string textOnScreen;
};

}  // namespace Quenvel
