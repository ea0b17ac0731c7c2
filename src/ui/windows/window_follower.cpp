#include "ui/windows/window_follower.h"

#include <algorithm>

#include "engine/motion/motion.h"
#include "engine/view/attributes.h"

namespace Quenvel {

namespace {
std::vector<std::string> Names(const boost::json::value& settings, std::string_view key) {
    const boost::json::value* const names = settings.as_object().if_contains(key);
    return names ? boost::json::value_to<std::vector<std::string>>(*names) : std::vector<std::string>();
}
bool Has(const std::vector<std::string>& names, const DefaultWindow& window) {
    return std::ranges::find(names, ShortTypeName(typeid(window))) != names.end();
}
bool IsOpen(const std::vector<std::string>& names) {
    return std::ranges::any_of(WindowsManager::GetOpenWindows(),
                               [&](const auto* window) { return Has(names, *window); });
}
}  // namespace

WindowFollower::WindowFollower(const boost::json::value& settings)
    : rule(Attribute::OneOf<Rule>(settings.at("rule"), {{"above", &WindowFollower::Above},
                                                        {"aboveListed", &WindowFollower::AboveListed},
                                                        {"shownOverListed", &WindowFollower::ShownOverListed},
                                                        {"frontOfListed", &WindowFollower::FrontOfListed},
                                                        {"staysInFront", &WindowFollower::StaysInFront},
                                                        {"hiddenWhileOpen", &WindowFollower::HiddenWhileOpen},
                                                        {"onlyUnder", &WindowFollower::OnlyUnder}})),
      windows(Names(settings, "windows")),
      goneUnder(Names(settings, "goneUnder")),
      seenUnder(Names(settings, "seenUnder")),
      unlessOpen(Names(settings, "unlessOpen")) {}

void WindowFollower::OnCreated() {
    ownOrder = Self().Order();
    WindowsManager::Get().TopWindowChanged.Connect(this, &WindowFollower::ApplyRule);
}

void WindowFollower::ApplyRule(DefaultWindow* top) {
    if (!goneUnder.empty()) Self().SetVisible(!top || !Has(goneUnder, *top));
    (this->*rule)(top, top ? top->Root().Order().value_or(0) + 1 : 0);
}

bool WindowFollower::IsListed(const DefaultWindow& window) const { return Has(windows, window); }

void WindowFollower::Above(DefaultWindow*, int front) { Self().SetOrder(front); }

void WindowFollower::AboveListed(DefaultWindow* top, int front) {
    Self().SetOrder(top && IsListed(*top) ? front : ownOrder);
}

void WindowFollower::ShownOverListed(DefaultWindow* top, int front) {
    const bool isBelow = top && !IsListed(*top);
    Self().SetOrder(isBelow ? front - 2 : front);
    Show(!isBelow || (Has(seenUnder, *top) && !IsOpen(unlessOpen)));
}

void WindowFollower::Show(bool shouldShow) {
    if (std::exchange(isShown, shouldShow) == shouldShow) return;
    Self().SetVisible(isShown);
    if (Motion* const motion = Self().Find<Motion>(); motion && isShown) motion->Play();
}

void WindowFollower::FrontOfListed(DefaultWindow* top, int front) {
    AboveListed(top, front);
    Self().SetInteractive(!top || IsListed(*top));
}

void WindowFollower::StaysInFront(DefaultWindow* top, int front) {
    if (top) Self().SetOrder(front);
}

void WindowFollower::HiddenWhileOpen(DefaultWindow*, int) {
    const bool isHidden = IsOpen(windows);
    Self().SetOpacity(isHidden ? 0 : 1);
    Self().SetInteractive(!isHidden);
}

void WindowFollower::OnlyUnder(DefaultWindow* top, int) {
    if (top) Self().SetActive(IsListed(*top));
}

}  // namespace Quenvel
