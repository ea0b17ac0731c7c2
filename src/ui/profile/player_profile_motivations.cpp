#include "ui/profile/player_profile_motivations.h"

#include "engine/text/strings.h"
#include "platform/cloud_accounts.h"
#include "ui/localization/localization.h"
#include "userdata/cloud/cloud_platform_service.h"

namespace Quenvel {

void PlayerProfileMotivationButton::SetPoints(EmotionsType newType, int newPoints) {
    type = newType;
    points = newPoints;
    const std::string name = boost::describe::enum_to_string(type, "");
    icon->SetPicture("interface/mood_" + ToLower(name));
    pointsLabel->SetText(std::to_string(points));
    titleLabel->SetText("");

    countConnection.Disconnect();
    countConnection = CloudPlatformService::LeaderboardCount().OnValue(this, [this](const json::value* count) {
        if (count) playerCount = TryFromJson<int>(*count, "leaderboardCount").value_or(playerCount);
        ShowTitle();
    });
    topPlayersConnection.Disconnect();
    topPlayersConnection =
        CloudPlatformService::Leaderboard().OnTop(this, name, 50, [this](const json::object& players) {
            topPlayers = players;
            ShowTitle();
        });
}

void PlayerProfileMotivationButton::ShowTitle() {
    const auto rank = Motivations::Rank(type, CloudAccounts::Get().UserId(), points, topPlayers, playerCount);
    titleLabel->SetText(rank ? Localization::Translate(Motivations::RankTitle(*rank)) : "");
}

void PlayerProfileMotivations::SetMotivations(const Motivations::Points& points) {
    using enum EmotionsType;
    const EmotionsType best = Motivations::Best(points);
    buttons.Show(std::vector{NAUGHTY, HOT, ROMANTIC, WEALTHY},
                 [&](PlayerProfileMotivationButton& button, EmotionsType type) {
                     const auto known = points.find(type);
                     button.SetPoints(type, known == points.end() ? 1 : known->second);
                     button.SetTop(type == best);
                 });
    const std::string name = boost::describe::enum_to_string(best, "");
    bestType->SetText(Localization::Translate("TXT_BEST_TYPE", {Localization::Translate("TXT_TYPE_" + name)}));
}

}  // namespace Quenvel
