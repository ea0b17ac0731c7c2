#include "userdata/cloud/merge_rules.h"

#include "platform/cloud_sync.h"
#include "userdata/books/book_save_data.h"
#include "userdata/sections/chats_data.h"
#include "userdata/sections/common_data.h"
#include "userdata/sections/order.h"
#include "userdata/stored_details.h"

namespace Quenvel {

namespace {

template <class Form, class Entry, class Merge>
json::value MergeLists(const json::value& local, const json::value& remote, const Merge& merge) {
    auto own = ReadStored<std::vector<Entry>>(local, "A list");
    const auto others = ReadStored<std::vector<Entry>>(remote, "A list of another device");
    if (!own || !others) return own ? local : remote;
    merge(*own, *others);
    return Form::Write(*own);
}

// Keeps for each day of the check-in the collected state, or else the latest one.
json::value MergeDays(const json::value& local, const json::value& remote) {
    using Days = std::vector<MonthlyCheckinDay>;
    return MergeLists<AsJsonText, MonthlyCheckinDay>(local, remote, [](Days& days, const Days& others) {
        days.resize(std::max(days.size(), others.size()));
        const auto order = [](const MonthlyCheckinDay& day) {
            return std::pair(day.State == MonthlyCheckinDayState::Activated, day.UpdatedTime);
        };
        for (std::size_t i = 0; i < others.size(); ++i) days[i] = std::ranges::max(days[i], others[i], {}, order);
    });
}

// Keeps the entries of both lists. Entries with the same ID are merged.
template <class Form, class Entry, auto id, auto merge>
json::value MergeEntries(const json::value& local, const json::value& remote) {
    using Entries = std::vector<Entry>;
    return MergeLists<Form, Entry>(local, remote, [](Entries& entries, const Entries& others) {
        for (const Entry& other : others) {
            const auto known = std::ranges::find(entries, std::invoke(id, other), id);
            if (known == entries.end())
                entries.push_back(other);
            else
                merge(*known, other);
        }
    });
}

auto IdentityOf(const ChatMessageData& message) { return std::tie(message.Chapter, message.Id, message.ChoiceId); }

auto FindIn(std::vector<ChatMessageData>& messages, const ChatMessageData& message) {
    return std::ranges::find(messages, IdentityOf(message), IdentityOf);
}

// Whether a chat has been read further than another copy of it. After an earlier merge, the longer one may be behind.
bool IsAhead(std::vector<ChatMessageData>& messages, std::vector<ChatMessageData>& others) {
    const bool hasOthersEnd = others.empty() || FindIn(messages, others.back()) != messages.end();
    const bool isEndKnown = messages.empty() || FindIn(others, messages.back()) != others.end();
    if (hasOthersEnd != isEndKnown) return hasOthersEnd;
    const auto progress = [](const std::vector<ChatMessageData>& chat) {
        return std::pair(chat.empty() ? 0 : chat.back().Chapter, chat.size());
    };
    return progress(messages) > progress(others);
}

// Keeps the chat that has been read further, and continues after its last message. Photos that were paid for on either
// device stay unlocked. If the other chat contains paid answers that this one lacks, the player sees both answers: the
// missing messages are inserted after the ones that they followed.
void MergeChat(ChatsSavedData& local, ChatsSavedData remote) {
    if (IsAhead(remote.ChatsMessagesData, local.ChatsMessagesData)) std::swap(local, remote);
    auto &messages = local.ChatsMessagesData, &others = remote.ChatsMessagesData;
    // The player may have paid on one device to wake the character.
    if (!remote.CurrentSleep.empty() && remote.CurrentSleep < local.CurrentSleep && !IsAhead(messages, others))
        local.CurrentSleep = remote.CurrentSleep;
    for (const ChatMessageData& photo : others)
        for (ChatMessageData& same : messages)
            if (photo.Unblured && same.ResourceId == photo.ResourceId) same.Unblured = true;

    const bool hasMissingPayment = std::ranges::any_of(others, [&](const ChatMessageData& message) {
        const bool isPaid = message.Price > 0 && (message.ResourceId.empty() || message.Unblured);
        return isPaid && FindIn(messages, message) == messages.end();
    });
    if (!hasMissingPayment) return;
    auto next = messages.begin();
    for (const ChatMessageData& message : others) {
        const auto known = FindIn(messages, message);
        next = (known == messages.end() ? messages.insert(std::min(next, messages.end() - 1), message) : known) + 1;
    }
}

void MergeCharacter(ChatData& local, const ChatData& remote) {
    if (remote.Accepted) local = remote;
}

// Keeps the date that comes first in this order.
template <class Order>
json::value KeepFirst(const json::value& local, const json::value& remote) {
    const auto own = ReadStored<DateTime>(local, "A date"),
               other = ReadStored<DateTime>(remote, "A date of another device");
    return own && (!other || Order()(*own, *other)) ? local : remote;
}

// Two devices may order the same product. The other one's order may still be paid, so it gets its number as the key.
std::string KeyOfOtherOrder(const json::value& local, const json::value& remote) {
    const auto other = ReadStored<Order>(remote, "An order of another device");
    if (!other || other->delivered) return "";
    const auto own = local.is_null() ? std::nullopt : ReadStored<Order>(local, "An order");
    return own && own->number == other->number ? "" : other->number;
}

}  // namespace

void SetMergeRules(CloudSync& sync) {
    MergeRules& rules = sync.rules;
    for (const char* const sum :
         {"commonData/PremiumAnswersCount", "currencyData/DiamondsAmount", "currencyData/TicketsAmount",
          "currencyData/DiamondsSpentAmount", "currencyData/TicketsSpentCount", "dailySpinData/AdditionalSpin",
          "dailySpinData/BoughtSpins", "purchasingData/TotalPurchasesSum",
          "purchasingData/TotalPurchasesSumTopupLiveops", "purchasingData/MadePurchaseTotalCount",
          "readerData/DialoguesReadCount", "readerData/NumberOfReadChapters", "readerData/PaidChoicesCount",
          "readerData/PaidChoicesCustomizationCount"})
        rules.sums[fmt::format("userdata/{}/", sum)];
    rules.sums["userdata/commonData/LikeSaves/"].members = {"amount"};
    const CountedMembers progress{"CurrentPointsCount", "CurrentBooks"};
    const std::string challenges = "userdata/newChallengesData/";
    const char* const start = "ChallengesStartedDate/";
    rules.sums[challenges + "NewChallengesSave/"] = {progress, challenges + start};
    for (const char* const kind : {"Onboarding", "Daily", "Weekly", "Premium"})
        for (const char* const list : {"challenges", "chapterInBooksReadingChallenges"}) {
            const std::string section = fmt::format("{}ChallengesV2Data/{}/", challenges, kind);
            rules.sums[fmt::format("{}{}/", section, list)] = {progress, section + start};
        }
    for (const char* const name : {"NAUGHTY", "HOT", "ROMANTIC", "WEALTHY"}) {
        const std::string points = fmt::format("userdata/offerData/MotivationPoints/{}/", name);
        rules.sums[points];
        sync.publicNumbers[points] = name;
    }
    // What the player did yesterday must not use up today's limits, even if it is sent late.
    for (const char* const limit : {"adsData/CurrentAdsCooldownCount", "commonData/DarkRoomOpened",
                                    "commonData/SpinShown", "sevenDayData/ReceivedState"})
        rules.periods[fmt::format("userdata/{}/", limit)] = "userdata/retentionData/LastStartUpTime/";
    for (const char* const membership : {"ExpensiveVipDataHub", "Vip2TiersDataHub"}) {
        const std::string freeChoices = fmt::format("userdata/premiumData/{}/FreeChoicesAmount", membership);
        rules.periods[freeChoices + "/"] = freeChoices + "LastRefreshDate/";
    }
    for (const char* const days : {"MonthlyCheckinDays/", "MonthlyCheckinGoals/"}) rules.functions[days] = MergeDays;
    rules.functions["/ChatsHistory/"] = MergeEntries<AsJsonText, ChatsSavedData, &ChatsSavedData::Id, MergeChat>;
    rules.functions["/UsedChats/"] = MergeEntries<AsNode, ChatData, &ChatData::Id, MergeCharacter>;
    rules.functions["/ContentReleaseStartDay/"] = KeepFirst<std::less<>>;
    // A device may end an earlier benefit or countdown, or collect an earlier reward, before it learns of a new one.
    for (const char* const date :
         {"/TempUnlimitedReaderEndTime/", "/TempUnlimitedReaderExtendedAt/", "/TempAdsFreeExpiredDate/",
          "/FreeTicketsTrackerStartTime/", "/ReceivedDate/", "RewardReceivedDate/"})
        rules.functions[date] = KeepFirst<std::greater<>>;
    for (const char* const growing :
         {"/ActivatedBooks/", "CollectedMilestones/", "/DayCounter/", "/FinishedBooks/", "/LastPaidChapterIndex/",
          "/MaxPurchaseValue/", "/NewArtStylePopupsShownByBookId/", "/PaidChoiseData2/", "/PaidChoiseDatas/",
          "/TopUpLiveopsRewardsGained/"})
        rules.functions[growing] = Unite;
    rules.keepBoth["userdata/purchasingData/Orders/"] = KeyOfOtherOrder;
    rules.units = {{.prefix = "userdata/booksSaves/saves/",
                    .values = BookSaveData::storyKeys,
                    .progress = {"RestartTimes", "CurrentChapterProgress", "CurrentProgressPercent"}},
                   {.prefix = "userdata/",
                    .values = {"CurrentConsequentlyDaysStreak", "LastLoginDate", "PreviousStreak"},
                    .progress = {"CurrentConsequentlyDaysStreak"}}};
}

}  // namespace Quenvel
