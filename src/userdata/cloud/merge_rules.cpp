#include "userdata/cloud/merge_rules.h"

#include "platform/cloud_sync.h"
#include "userdata/books/book_save_data.h"
#include "userdata/sections/chats_data.h"
#include "userdata/sections/common_data.h"
#include "userdata/stored_details.h"

namespace Quenvel {

namespace {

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

}  // namespace

void SetMergeRules(CloudSync& sync) {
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

}  // namespace Quenvel
