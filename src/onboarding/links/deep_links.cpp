#include "onboarding/links/deep_links.h"

#include <algorithm>

#include "analytics/analytics_context.h"
#include "analytics/analytics_sender.h"
#include "analytics/events/links.h"
#include "core/game_config.h"
#include "core/logging/logger.h"
#include "engine/net/url.h"
#include "engine/text/strings.h"
#include "onboarding/links/link_purchase.h"
#include "platform/opened_links.h"
#include "testing/cheat_window.h"
#include "userdata/local_settings.h"

namespace Quenvel {

namespace {

using Parameters = OrderedMap<std::string, std::string>;

std::string Value(const Parameters& parameters, std::string_view name) {
    const auto found = parameters.find(name);
    return found == parameters.end() ? "" : found->second;
}

void SetStart(const std::string& target, std::string& setting) {
    if (target.empty()) return;
    AnalyticsContext::Get().lastLinkTarget = target;
    setting = target;
}

}  // namespace

DeepLinks::DeepLinks() {
    OpenedLinks& device = OpenedLinks::Get();
    device.Opened.Connect(this, &DeepLinks::Add);
    Add(device.first);
}

void DeepLinks::Add(const std::string& link) {
    if (link.empty() || std::ranges::find(links, link) != links.end()) return;
    Logger::Log(*this, "the game was opened by a link: {}", link.substr(0, link.find('?')));
    links.push_back(link);
}

void DeepLinks::Report() const {
    for (const std::string& link : links) Report(link);
}

void DeepLinks::Report(const std::string& link) {
    constexpr std::string_view forTesters = "testers";
    const Parameters parameters = ParseQuery(link);
    if (Value(parameters, "campaign") != forTesters) return;
    AnalyticsSender::SetUserProperty(properties::LinkCampaign(forTesters));
    AnalyticsSender::SendEvent(events::DeepLink(link, forTesters));
    if (!Config<StartConfig>().ShowCheats) return;  // a link alone must not enable the tester mode
    if (!Value(parameters, "skip_onboarding").empty()) LocalSettings::skipOnboarding.Set(true);
    CheatWindow::EnableTesterMode(TesterKind::DeepLink);
}

void DeepLinks::Apply() {
    for (std::size_t i = 0; i < links.size(); ++i) {
        const Parameters parameters = ParseQuery(links[i]);
        Report(links[i]);
        SetStart(Value(parameters, "window"), LocalSettings::ThisRun().startingWindow);
        SetStart(Value(parameters, "book"), LocalSettings::ThisRun().startingBookId);
        if (i < applied) continue;
        LinkPurchase::Offer({.product = Value(parameters, "purchase"),
                             .offering = Value(parameters, "offering"),
                             .access = Value(parameters, "access")});
    }
    applied = links.size();
}

}  // namespace Quenvel
