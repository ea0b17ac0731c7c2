#include "economy/memberships/premium_sub_carousel.h"

#include "core/config/remote_config_provider.h"
#include "core/time/game_time_service.h"
#include "economy/memberships/subscription_service.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

using enum PremiumSubCarouselType;

struct SubCarouselNode {
    int DurationHours = 0;
    int PremiumShownTimesForTrigger = 0;
    OrderedMap<std::string, std::string> KeysForSegments;
};
BOOST_DESCRIBE_STRUCT(SubCarouselNode, (), (DurationHours, PremiumShownTimesForTrigger, KeysForSegments))
struct PremiumSubCarouselJsonData {
    std::map<PremiumSubCarouselType, SubCarouselNode> SubCarouselNodes;
};
BOOST_DESCRIBE_STRUCT(PremiumSubCarouselJsonData, (), (SubCarouselNodes))

// Returns nullopt if the feature is disabled, if the player is a member, or if one of the two offers isn't configured.
std::optional<PremiumSubCarouselJsonData> Data() {
    if (!RemoteConfigProvider::IsEnabled(keys::EnablePremiumSubCarousel) ||
        SubscriptionService::Get().HasAccess(AccessKind::PremiumAccess))
        return std::nullopt;
    auto data = RemoteConfigProvider::Get<PremiumSubCarouselJsonData>(keys::PremiumSubCarouselData);
    const bool isComplete =
        data && data->SubCarouselNodes.contains(OnboardingSub) && data->SubCarouselNodes.contains(ClearSub);
    return isComplete ? data : std::nullopt;
}

PremiumSubCarouselUserData& State() { return UserData::Get().premiumData.subCarousel; }

// Returns nullopt if the offer isn't configured for this player's segment.
std::optional<std::string> OfferingKeyOf(const SubCarouselNode& node) {
    for (const auto& [segment, key] : node.KeysForSegments)
        if (IsSegmentMatch(UserData::Get().currentSegment, segment)) return key;
    return std::nullopt;
}

DateTime EndOfNewTurn(const SubCarouselNode& node) {
    return GameTimeService::Now().PlusSeconds(3600.0 * node.DurationHours);
}

PremiumSubCarouselType NextOffer() { return State().currentSub == ClearSub ? OnboardingSub : ClearSub; }

// An end in the far future was stored while the clock was wrong.
bool IsTurnRunning(PremiumSubCarouselJsonData& data) {
    const double left = State().expirationDate->SecondsSince(GameTimeService::Now());
    return State().currentSub != None && left > 0 &&
           left <= 3600.0 * (data.SubCarouselNodes[State().currentSub].DurationHours + 24);
}

}  // namespace

void PremiumSubCarouselDataHub::StartTurnIfNeeded() {
    auto data = Data();
    if (!data || IsTurnRunning(*data)) return;
    PremiumSubCarouselUserData& state = State();
    state.currentSub.Set(NextOffer());
    state.premiumShownTimes.Set(0);
    state.expirationDate.Set(EndOfNewTurn(data->SubCarouselNodes[state.currentSub]));
}

std::optional<PremiumSubCarouselDataHub::Turn> PremiumSubCarouselDataHub::GetDueTurn() {
    auto data = Data();
    if (!data) return std::nullopt;
    const PremiumSubCarouselUserData& state = State();
    const bool isRunning = IsTurnRunning(*data);
    const PremiumSubCarouselType offer = isRunning ? *state.currentSub : NextOffer();
    const SubCarouselNode& node = data->SubCarouselNodes[offer];
    const std::optional<std::string> key = OfferingKeyOf(node);
    if (!key || node.DurationHours < 1 || (isRunning ? *state.premiumShownTimes : 0) < node.PremiumShownTimesForTrigger)
        return std::nullopt;
    return Turn{.offer = offer, .offeringKey = *key, .end = isRunning ? *state.expirationDate : EndOfNewTurn(node)};
}

std::string PremiumSubCarouselDataHub::ClearSubOfferingKey() {
    auto data = RemoteConfigProvider::GetOrDefault<PremiumSubCarouselJsonData>(keys::PremiumSubCarouselData);
    const std::string key = OfferingKeyOf(data.SubCarouselNodes[ClearSub]).value_or("");
    return key.empty() ? "5d_week" : key;
}

void PremiumSubCarouselDataHub::OnPremiumSubShown() {
    auto data = Data();
    PremiumSubCarouselUserData& state = State();
    if (!data || state.currentSub == None) return;
    const SubCarouselNode& node = data->SubCarouselNodes[state.currentSub];
    state.premiumShownTimes.Set(state.premiumShownTimes + 1);
    if (state.premiumShownTimes >= node.PremiumShownTimesForTrigger) state.expirationDate.Set(EndOfNewTurn(node));
}

}  // namespace Quenvel
