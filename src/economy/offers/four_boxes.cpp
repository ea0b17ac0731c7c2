#include "economy/offers/four_boxes.h"

#include <cmath>

#include "core/config/remote_config_provider.h"
#include "core/time/game_time_service.h"
#include "economy/memberships/subscription_service.h"
#include "economy/rewards/shop_service.h"
#include "engine/text/strings.h"
#include "userdata/sections/offers_data.h"
#include "userdata/sections/retention_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

FourBoxesOfferData FourBoxesOfferData::Read(const json::object& from) {
    auto offer = TryFromJson<FourBoxesOfferData>(json::value(from), "four boxes").value_or(FourBoxesOfferData());
    std::array<json::object, 4> boxes;
    constexpr std::string_view prefix = "Box";
    for (const auto& [key, value] : from) {
        const std::string_view name = key;
        if (!name.starts_with(prefix) || name.size() <= prefix.size()) continue;
        const int number = name[prefix.size()] - '1';
        if (number >= 0 && number < 4) boxes[static_cast<std::size_t>(number)][name.substr(prefix.size() + 1)] = value;
    }
    for (std::size_t i = 0; i < boxes.size(); ++i) {
        offer.boxes[i] = TryFromJson<FourBoxesBox>(json::value(boxes[i]), "a box").value_or(FourBoxesBox());
        if (offer.boxes[i].diamondsAmount < 1) offer.boxes[i].productId.clear();  // an empty pack isn't sold
    }
    return offer;
}

std::string FourBoxesDataContainer::JsonKey(std::string_view member) {
    return member == "id" ? "ID" : Capitalised(member);
}

bool FourBoxesOfferData::IsRunning() const {
    const DateTime now = GameTimeService::Now();
    return startTime < now && now < endTime;
}

std::optional<FourBoxes::Offer> FourBoxes::GetCurrentOffer() {
    const auto config = RemoteConfigProvider::GetOrDefault<FourBoxesDataContainer>(keys::FourBoxesData);
    const UserData& player = UserData::Get();
    const std::vector<std::string>& shown = player.offerData.fourBoxesSpecialOfferShown;
    const std::string_view segment = GetDescription(player.currentSegment);
    for (const auto& [key, record] : config.offersData) {
        const auto data = FourBoxesOfferData::Read(record);
        if (!data.targetSegments.empty() && std::ranges::count(data.targetSegments, segment) == 0) continue;
        Offer offer{key, config.id, data};
        if (!data.targetSegments.empty())
            for (const auto& [otherKey, other] : config.offersData) {
                Offer seen{otherKey, config.id, FourBoxesOfferData::Read(other)};
                if (otherKey == key || !seen.data.IsRunning() || std::ranges::count(shown, seen.Mark()) == 0) continue;
                offer = std::move(seen);
                break;
            }
        if (offer.data.IsRunning()) return offer;
    }
    return std::nullopt;
}

bool FourBoxes::SellsMemberships(const FourBoxesOfferData& offer) {
    return offer.isSubsAvailable && !SubscriptionService::Get().HasAccess(AccessKind::VipPass);
}

bool FourBoxes::IsMembership(const FourBoxesOfferData& offer, const FourBoxesBox& box) {
    return SellsMemberships(offer) && !box.subId.empty();
}

std::optional<FourBoxes::Offer> FourBoxes::GetAdvertisedOffer() {
    constexpr int sessionsWithoutOffer = 2;
    if (!RemoteConfigProvider::IsEnabled(keys::EnableFourBoxes) ||
        UserData::Get().retentionData.sessionCount <= sessionsWithoutOffer)
        return std::nullopt;
    std::optional<Offer> offer = GetCurrentOffer();
    const auto isOnSale = [&offer](const FourBoxesBox& box) {
        return IsMembership(offer->data, box) || !ShopService::Get().GetPriceText(box.productId).empty();
    };
    return offer && std::ranges::all_of(offer->data.boxes, isOnSale) ? offer : std::nullopt;
}

std::string FourBoxes::ConfigForCurrentSeason() {
    auto config = RemoteConfigProvider::GetOrDefault<FourBoxesDataContainer>(keys::FourBoxesData);
    DateTime begin(9999, 1, 1), end;
    for (const auto& [key, offer] : config.offersData) {
        const auto data = FourBoxesOfferData::Read(offer);
        begin = std::min(begin, data.startTime);
        end = std::max(end, data.endTime);
    }
    const int length = 2 * end.DaysSince(begin);
    if (length < 1) return "";
    const double periodsSinceEnd = GameTimeService::Now().SecondsSince(end) / (24.0 * 3600 * length);
    const int passed = length * static_cast<int>(std::ceil(periodsSinceEnd));
    for (auto& [key, offer] : config.offersData) {
        const auto data = FourBoxesOfferData::Read(offer);
        offer["StartTime"] = data.startTime.PlusDays(passed).ToText();
        offer["EndTime"] = data.endTime.PlusDays(passed).ToText();
    }
    config.id = begin.PlusDays(passed).Format("yyyy-MM-dd");
    return ToJson(config);
}

}  // namespace Quenvel
