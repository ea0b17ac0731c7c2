#include "userdata/cloud/cloud_platform_service.h"

#include "core/config/remote_config_provider.h"
#include "core/game_core.h"
#include "core/network/connectivity_service.h"
#include "engine/storage/files.h"
#include "engine/text/json.h"
#include "engine/text/strings.h"
#include "platform/cloud_analytics.h"
#include "platform/cloud_server.h"
#include "platform/cloud_sync.h"
#include "platform/crash_reports.h"
#include "platform/product_analytics.h"
#include "userdata/books/book_save_data.h"
#include "userdata/events.h"
#include "userdata/local_settings.h"
#include "userdata/sections/chats_data.h"
#include "userdata/sections/common_data.h"
#include "userdata/sections/order.h"
#include "userdata/stored_details.h"

namespace Quenvel {

using Outcome = CloudAccounts::Outcome;

CloudNode CloudPlatformService::Player() {
    return CloudTree::Get().Root().Child("users").Child(CloudAccounts::Get().UserId());
}
CloudNode CloudPlatformService::Leaderboard() { return CloudTree::Get().Root().Child("leaderboard"); }
CloudNode CloudPlatformService::LeaderboardCount() { return CloudTree::Get().Root().Child("leaderboardCount"); }

namespace {

// The first player of a database finds others in it.
void FillLeaderboard() {
    if (CloudPlatformService::Leaderboard().Read().Take()) return;
    const json::value others = ParseJson(ReadFile(Game::Content() / "config/leaderboard.json").value_or(""));
    if (!others.is_object()) return;
    CloudPlatformService::Leaderboard().Write(others.at("players"));
    CloudPlatformService::LeaderboardCount().Write(others.at("count"));
}

// As the server does it: whatever a player earns stands on the board.
void FollowPoints(Owner* owner) {
    const CloudNode place = CloudPlatformService::Leaderboard().Child(CloudAccounts::Get().UserId());
    const CloudNode data = CloudPlatformService::Player().Child("userdata").Child("offerData");
    data.Child("MotivationPoints").OnValue(owner, [place](const json::value* points) {
        if (points) place.Write(*points);
    });
}

template <class Form, class Entry, class Join>
json::value JoinLists(const json::value& here, const json::value& there, const Join& join) {
    auto own = ReadStored<std::vector<Entry>>(here, "A list");
    const auto others = ReadStored<std::vector<Entry>>(there, "A list of another phone");
    if (!own || !others) return own ? here : there;
    join(*own, *others);
    return Form::Write(*own);
}

// Of each day of the check-in what was collected, and collected last.
json::value JoinDays(const json::value& here, const json::value& there) {
    using Days = std::vector<MonthlyCheckinDay>;
    return JoinLists<AsJsonText, MonthlyCheckinDay>(here, there, [](Days& days, const Days& others) {
        days.resize(std::max(days.size(), others.size()));
        const auto order = [](const MonthlyCheckinDay& day) {
            return std::pair(day.State == MonthlyCheckinDayState::Activated, day.UpdatedTime);
        };
        for (std::size_t i = 0; i < others.size(); ++i) days[i] = std::ranges::max(days[i], others[i], {}, order);
    });
}

// Those of both, and what both have is joined one by one.
template <class Form, class Entry, auto id, auto join>
json::value JoinEntries(const json::value& here, const json::value& there) {
    using Entries = std::vector<Entry>;
    return JoinLists<Form, Entry>(here, there, [](Entries& entries, const Entries& others) {
        for (const Entry& other : others) {
            const auto known = std::ranges::find(entries, std::invoke(id, other), id);
            if (known == entries.end())
                entries.push_back(other);
            else
                join(*known, other);
        }
    });
}

// As it was read further, or as it is here. A photo that was paid for on either phone stays so.
void JoinChat(ChatsSavedData& here, ChatsSavedData there) {
    if (there.ChatsMessagesData.size() > here.ChatsMessagesData.size()) std::swap(here, there);
    for (const ChatMessageData& photo : there.ChatsMessagesData)
        for (ChatMessageData& same : here.ChatsMessagesData)
            if (photo.Unblured && same.ResourceId == photo.ResourceId) same.Unblured = true;
}

template <auto isLiked, class Entry>
void JoinLiked(Entry& here, const Entry& there) {
    if (std::invoke(isLiked, there) && !std::invoke(isLiked, here)) here = there;
}

// A calendar goes on from its first day.
json::value Earlier(const json::value& here, const json::value& there) {
    const auto own = ReadStored<DateTime>(here, "A day"), other = ReadStored<DateTime>(there, "A day of another phone");
    return own && (!other || *own < *other) ? here : there;
}

// What several phones of a player add to at the same time is added up, what they collect is joined; everything else is
// as the last one wrote it.
void TellWhatCounts(CloudSync& sync) {
    for (const char* const sum :
         {"currencyData/DiamondsAmount", "currencyData/TicketsAmount", "currencyData/DiamondsSpentAmount",
          "currencyData/TicketsSpentCount", "dailySpinData/AdditionalSpin", "dailySpinData/BoughtSpins",
          "purchasingData/TotalPurchasesSum", "purchasingData/TotalPurchasesSumTopupLiveops",
          "purchasingData/MadePurchaseTotalCount", "readerData/DialoguesReadCount", "readerData/NumberOfReadChapters",
          "readerData/PaidChoicesCount", "readerData/PaidChoicesCustomizationCount"})
        sync.sums[fmt::format("userdata/{}/", sum)];
    const CountedMembers progress{"CurrentPointsCount", "CurrentBooks"};
    const std::string challenges = "userdata/newChallengesData/";
    const char* const start = "ChallengesStartedDate/";
    sync.sums[challenges + "NewChallengesSave/"] = {progress, challenges + start};
    for (const char* const kind : {"Onboarding", "Daily", "Weekly", "Premium"})
        for (const char* const list : {"challenges", "chapterInBooksReadingChallenges"}) {
            const std::string place = fmt::format("{}ChallengesV2Data/{}/", challenges, kind);
            sync.sums[fmt::format("{}{}/", place, list)] = {progress, place + start};
        }
    for (const char* const name : {"NAUGHTY", "HOT", "ROMANTIC", "WEALTHY"}) {
        const std::string points = fmt::format("userdata/offerData/MotivationPoints/{}/", name);
        sync.sums[points];
        sync.publicNumbers[points] = name;
    }
    for (const char* const days : {"MonthlyCheckinDays/", "MonthlyCheckinGoals/"}) sync.joins[days] = JoinDays;
    sync.joins["/ChatsHistory/"] = JoinEntries<AsJsonText, ChatsSavedData, &ChatsSavedData::Id, JoinChat>;
    sync.joins["/UsedChats/"] = JoinEntries<AsNode, ChatData, &ChatData::Id, JoinLiked<&ChatData::Accepted, ChatData>>;
    sync.joins["/LikeSaves/"] = JoinEntries<AsJsonText, LikeSave, &LikeSave::id, JoinLiked<&LikeSave::liked, LikeSave>>;
    sync.joins["/ContentReleaseStartDay/"] = Earlier;
    for (const char* const growing : {"CollectedMilestones/", "/FinishedBooks/", "/LastPaidChapterIndex/",
                                      "/PaidChoiseData2/", "/TopUpLiveopsRewardsGained/"})
        sync.joins[growing] = Unite;
    sync.stories = {.start = "userdata/booksSaves/saves/",
                    .values = BookSaveData::ofStory,
                    .howFar = {"RestartTimes", "CurrentChapterProgress", "CurrentProgressPercent"}};
}

// What is ordered and not paid yet waits under its number, so that no order of the account takes its place. So does the
// id of the player's memberships.
void SetAside(const CloudNode& player, const std::string& userId) {
    if (!player.Read().Take()) return;
    const CloudNode purchases = player.Child("userdata").Child("purchasingData"), orders = purchases.Child("Orders");
    const json::value all = orders.Read().Take().value_or(nullptr);
    if (all.is_object())
        for (const auto& [product, text] : all.get_object())
            if (const std::optional<Order> order = TryFromJson<Order>(text, "an order");
                order && !order->delivered && !order->number.empty())
                orders.Child(order->number).Write(text);
    const CloudNode customer = player.Child("sub_id");
    const json::value known = customer.Read().Take().value_or(nullptr);
    purchases.Child("FormerCustomers").Child(known.is_string() ? std::string(known.get_string()) : userId).Write(true);
    customer.Remove();
}

}  // namespace

std::string CloudPlatformService::ContentVersion() {
    std::string chosen = LocalSettings::bundleVersion.Get();
    std::erase_if(chosen, [](unsigned char c) { return c <= ' '; });
    const auto isHarmless = [](char c) {
        return std::isalnum(static_cast<unsigned char>(c)) || c == '.' || c == '-' || c == '_';
    };
    if (!chosen.empty() && std::ranges::all_of(chosen, isHarmless) && chosen.find("..") == std::string::npos)
        return chosen;
    return ReplaceAll(RemoteConfigProvider::GetOrDefault<std::string>(keys::BookBundlesData), " ", "");
}

Task<std::string> CloudPlatformService::RefreshIdToken() {
    const std::string token = co_await CloudAccounts::Get().FreshToken();
    if (!token.empty()) LocalSettings::ThisRun().apiToken = token;
    co_return LocalSettings::ThisRun().apiToken;
}

Task<> CloudPlatformService::CatchUp() {
    if (CloudServer::Find()) co_await CloudSync::Get().CatchUp();
}

Task<bool> CloudPlatformService::TakePayment(std::string transaction) {
    if (!CloudServer::Find()) co_return true;
    co_return co_await CloudSync::Get().TakePayment(std::move(transaction));
}

void CloudPlatformService::Deliver(const std::string& transaction, json::value what,
                                   const std::function<void()>& give) {
    if (!CloudServer::Find()) return give();
    CloudSync::Get().Deliver(transaction, std::move(what), give);
}

void CloudPlatformService::GiveOnce(const std::string& name, const std::function<void()>& give) {
    if (name.empty() || !CloudServer::Find()) return give();
    CloudSync::Get().GiveOnce(name, give);
}

bool CloudPlatformService::IsDeliveryCertain(const std::string& transaction) {
    return !CloudServer::Find() || CloudSync::Get().HasDelivery(transaction);
}

bool CloudPlatformService::IsAccountCertain() { return !CloudServer::Find() || CloudSync::Get().HasMet(); }

bool CloudPlatformService::IsOwing() { return CloudServer::Find() && CloudSync::Get().IsOwing(); }
std::map<std::string, json::value> CloudPlatformService::Owed() { return CloudSync::Get().Owed(); }

Task<bool> CloudPlatformService::Start() {
    constexpr double longest = 10;  // for the account and its data together
    const double until = FrameLoop::Get().RealTime() + longest;
    if (!co_await SignIn(until)) co_return false;

    const std::string userId = CloudAccounts::Get().UserId();
    CloudAnalytics::Get().SetUserId(userId);
    ProductAnalytics::Get().SetUserId(userId);
    CrashReports::Get().SetUserId(userId);
    GameCore::Events().Publish(SignedInEvent{userId, isNewAccount});
    Game::The<ConnectivityService>().freshToken = &CloudPlatformService::RefreshIdToken;

    fetchingValues = Game::The<RemoteConfigProvider>().Fetch();  // without an answer the earlier values stay
    if (CloudServer::Find()) {
        TellWhatCounts(CloudSync::Get());
    } else {
        FillLeaderboard();
        FollowPoints(this);
    }
    if (CloudSync* const sync = CloudSync::Find()) {
        co_await sync->Start(until);
    }
    constexpr double patience = 1;  // what comes later holds from then on
    const std::function<bool()> isOver = [this, end = FrameLoop::Get().RealTime() + patience] {
        return fetchingValues.IsDone() || (CloudServer::Find() && FrameLoop::Get().RealTime() >= end);
    };
    co_await Until(isOver);
    co_return true;
}

// A device that has an account finds it again, whatever was wiped or damaged.
Task<bool> CloudPlatformService::SignIn(double until) {
    CloudAccounts& accounts = CloudAccounts::Get();
    CloudSync* const sync = CloudServer::Find() ? CloudSync::Find() : nullptr;
    if (const std::string chosen = accounts.ChosenId(); sync && !chosen.empty()) {
        sync->MoveTo(chosen);
        accounts.TakeChosenId();
    }
    const bool isLinked = LocalSettings::linkedUser.Get();
    const bool isKnown = sync && CloudServer::Get().IsSignedIn(accounts.UserId());  // its data can be had
    const bool isHere = !accounts.UserId().empty() && (isKnown || Player().Read().Take());
    // Signed out by the server: perhaps the account was deleted, as the player has asked.
    const bool mayBeDeleted = sync && !isKnown && LocalSettings::deleteAccountRequestSent.Get() && sync->HasMet();
    if (isHere && !mayBeDeleted && !(sync && sync->HasFoundAccount())) {
        // Without a GUID it is only what a game still wrote whose account was deleted meanwhile.
        const bool hasGuid = Player().Child("userGuid").Read().Take().has_value();
        const bool isInStep = sync || (isLinked && hasGuid && !CloudTree::Get().WasDamaged());
        if (!isInStep || !accounts.HasDeviceCredential()) Run(LinkDeviceCredential());
        co_return true;
    }
    // Nobody is signed in, or an id that has no data.
    const std::string former = accounts.UserId();
    const CloudNode player = former.empty() ? CloudNode() : Player();
    Task<Outcome> returning = accounts.SignIn(accounts.DeviceCredential());
    const std::function<bool()> isOver = [&] { return returning.IsDone() || FrameLoop::Get().RealTime() >= until; };
    co_await Until(isOver);
    const Outcome returned = returning.IsDone() ? returning.Take() : Outcome::Unavailable;
    returning.Cancel();
    if (returned == Outcome::Done) LocalSettings::linkedUser.Set(true);
    if (returned == Outcome::Done && sync && accounts.UserId() != former) {
        SetAside(player, former);
        sync->MoveTo(accounts.UserId());
    }
    if (isHere && !(mayBeDeleted && returned == Outcome::Refused)) co_return true;
    if (isHere) sync->Drop();
    const bool beginsAlone = sync && returned == Outcome::Unavailable;  // the server hears of this player later
    if (returned != Outcome::Refused && !beginsAlone) co_return returned == Outcome::Done;

    isProgressLost = isLinked && !beginsAlone && !LocalSettings::deleteAccountRequestSent.Get();
    isNewAccount = co_await accounts.SignInAnonymously() == Outcome::Done;
    if (!isNewAccount) co_return false;
    LocalSettings::deleteAccountRequestSent.Set(false);  // it was about the account before
    if (sync) co_return true;                            // which links it as soon as it can
    co_await LinkDeviceCredential();
    co_return true;
}

// Where this fails, the next start tries again.
Task<> CloudPlatformService::LinkDeviceCredential() {
    const Outcome linked = co_await CloudAccounts::Get().Link(CloudAccounts::Get().DeviceCredential());
    if (linked == Outcome::Done || linked == Outcome::HasAccount) LocalSettings::linkedUser.Set(true);
}

}  // namespace Quenvel
