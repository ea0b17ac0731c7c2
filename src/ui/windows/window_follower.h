#pragma once

#include <boost/json.hpp>
#include <string>
#include <vector>

#include "ui/windows/windows_manager.h"

namespace Quenvel {

// Moves, shows or hides an element outside the windows whenever the foremost window changes. The layout sets the rule:
//     follow = { rule = "aboveListed", windows = { "SmartphoneWindow" } }
// `windows` lists the names of window classes. The rules are:
//     above            directly above the foremost window; at order 0 if there is none
//     aboveListed      directly above the foremost window if it is listed, else at the element's own order
//     shownOverListed  directly above the foremost window if it is listed, else below it and hidden. Below the windows
//                      in `seenUnder` it stays visible, unless one of `unlessOpen` is open
//     frontOfListed    like `aboveListed`, but ignores input while the foremost window isn't listed
//     staysInFront     above each window that opens; stays there when the window closes
//     hiddenWhileOpen  hidden and without input while a listed window is open anywhere in the stack
//     onlyUnder        active only while the foremost window is listed
// `goneUnder = { "ChapterFinishedWindow" }` hides the element below these windows, whatever the rule. If the element
// has a `motion`, `shownOverListed` plays it when the element appears again.
class WindowFollower : public Component {
  public:
    explicit WindowFollower(const boost::json::value& settings);

  private:
    void OnCreated() override;
    void ApplyRule(DefaultWindow* top);
    bool IsListed(const DefaultWindow& window) const;
    void Show(bool shouldShow);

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
