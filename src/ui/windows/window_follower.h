#pragma once

#include <boost/json.hpp>
#include <string>
#include <vector>

#include "ui/windows/windows_manager.h"

namespace Quenvel {

// Something outside the windows that follows them, as its layout says:
//     follow = { rule = "aboveListed", windows = { "SmartphoneWindow" } }
// It acts at the next change of the foremost window; `windows` are names of classes.
//     above            right above the foremost window, at 0 without one
//     aboveListed      the same while that window is listed, else at its own order
//     shownOverListed  the same, and gone under any other window but those of `seenUnder`; under these too while one of
//                      `unlessOpen` is open anywhere
//     frontOfListed    as aboveListed, and without input under any other window
//     staysInFront     above each window that opens, and stays there
//     hiddenWhileOpen  neither seen nor touched while a listed window is open anywhere
//     onlyUnder        active only while the foremost window is listed
// `goneUnder = { "ChapterFinishedWindow" }` hides it below these, whatever the rule. With a `motion` it comes and goes.
class WindowFollower : public Component {
  public:
    explicit WindowFollower(const boost::json::value& settings);

  private:
    void OnCreated() override;
    void Follow(DefaultWindow* top);
    bool IsListed(const DefaultWindow& window) const;
    void Show(bool isShown);

    using Rule = void (WindowFollower::*)(DefaultWindow* top, int front);
    void Above(DefaultWindow* top, int front);
    void AboveListed(DefaultWindow* top, int front);
    void ShownOverListed(DefaultWindow* top, int front);
    void FrontOfListed(DefaultWindow* top, int front);
    void StaysInFront(DefaultWindow* top, int front);
    void HiddenWhileOpen(DefaultWindow* top, int front);
    void OnlyUnder(DefaultWindow* top, int front);

    Node& Self() const { return static_cast<Node&>(Object()); }
    Rule rule;
    std::vector<std::string> windows;
    std::vector<std::string> goneUnder;
    std::vector<std::string> seenUnder;
    std::vector<std::string> unlessOpen;
    bool isShown = true;
    std::optional<int> ownOrder;
};

}  // namespace Quenvel
