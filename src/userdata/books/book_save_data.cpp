#include "userdata/books/book_save_data.h"

#include <numeric>

#include "core/game_core.h"
#include "engine/storage/device_settings.h"
#include "engine/text/strings.h"
#include "userdata/events.h"

namespace Quenvel {

int ToIntProgress(std::string_view position) {
    constexpr std::string_view digits = "0123456789";
    const std::size_t begin = std::min(position.find_first_of(digits), position.size());
    const std::size_t end = std::min(position.find_first_not_of(digits, begin), position.size());
    return ParseInt(position.substr(begin, end - begin)).value_or(-1);
}

void LovePointSaves::AddPoint(int chapter, int amount) {
    auto entry = std::ranges::find(Data, chapter, &LovePointData::Chapter);
    if (entry == Data.end()) entry = Data.insert(entry, {chapter, 0});
    entry->Amount = Sum(entry->Amount, amount);
    Point = std::accumulate(Data.begin(), Data.end(), 0,
                            [](int sum, const LovePointData& data) { return Sum(sum, data.Amount); });
}

// --- Position --------------------------------------------------------------------------------------------------------

namespace {

// What was read since the last save point.
std::string PositionKey(std::string_view bookId) { return fmt::format("BookProgress_{}", bookId); }
std::string PercentKey(std::string_view bookId) { return fmt::format("BookProgressPercent_{}", bookId); }

}  // namespace

void BookSaveData::Bind(const CloudNode& itsNode) {
    Section::Bind(itsNode);
    const DeviceSettings& device = DeviceSettings::Get();
    const std::string position = device.GetText(PositionKey(key));
    if (device.Has(PercentKey(key))) SetCurrentProgressPercent(float(device.GetDouble(PercentKey(key))), false);
    if (!position.empty()) SetCurrentProgress(position, false);
}

const std::string& BookSaveData::CurrentProgress() const {
    static const std::string start = StartOfChapter;
    return currentProgress->empty() ? start : *currentProgress;
}

void BookSaveData::SetCurrentProgress(const std::string& position, bool localOnly) {
    currentProgress.Assign(position);
    if (localOnly) return DeviceSettings::Get().Set(PositionKey(key), position);
    DeviceSettings::Get().Remove(PositionKey(key));
    currentProgress.WriteOnly(CurrentProgress());
}

void BookSaveData::SetCurrentProgressPercent(float percent, bool localOnly) {
    if (localOnly) {
        DeviceSettings::Get().Set(PercentKey(key), percent);
    } else {
        DeviceSettings::Get().Remove(PercentKey(key));
        currentProgressPercent.WriteOnly(percent);
    }
    currentProgressPercent.Assign(percent);
}

bool BookSaveData::HasProgress() const {
    return bookWasRead || currentChapterProgress != 0 || CurrentProgress() != StartOfChapter;
}

// --- Consequences, feelings, looks -----------------------------------------------------------------------------------

void BookSaveData::AddRemData(const std::string& rem) {
    remDatas.Put(CloudNode::NewKey(), {rem, currentChapterProgress});
    GameCore::Events().Publish(
        RemAddedEvent{key, currentChapterProgress, std::max(ToIntProgress(CurrentProgress()), 0), rem});
}

void BookSaveData::RemoveRemData(const std::string& rem, int chapter) {
    remDatas.EraseIf([&](const RemData& data) { return data.Chapter == chapter && data.Rem == rem; });
}

void BookSaveData::RemoveChapterRemDatas(int chapter) {
    remDatas.EraseIf([&](const RemData& data) { return data.Chapter == chapter; });
}

void BookSaveData::AddLovePoints(const std::string& character, int chapter, int points) {
    const LovePointSaves* const known = lovePointDatas.Find(character);
    LovePointSaves feelings = known ? *known : LovePointSaves{character};
    feelings.AddPoint(chapter, points);
    lovePointDatas.Put(character, std::move(feelings));
}

void BookSaveData::ResetAllHeroSavedDatas() {
    heroSavedDatas.Clear();
    heroStartChapterSavedDatas.Clear();
}

// --- Paid choices ----------------------------------------------------------------------------------------------------

std::string BookSaveData::PaidChoiceKey(int chapter, int position, std::optional<PaidChoiceKind> kind,
                                        const std::string& answerId) {
    const std::string kindName = kind ? FromJson<std::string>(WriteValue(*kind)) + "_" : "";
    return fmt::format("{}_showDialog{}_{}{}", chapter, position, kindName, answerId);
}

void BookSaveData::AddPaidChoiceData(int chapter, const std::string& position, PaidChoiceKind kind,
                                     const std::string& answerId) {
    const std::string name = PaidChoiceKey(chapter, ToIntProgress(position), kind, answerId);
    if (!paidChoiseDatas.Find(name)) paidChoiseDatas.Put(name, {chapter, position, answerId});
}

void BookSaveData::RegisterPaidChoiceShown(int chapter) {
    paidChoicesShown.Add(1);
    if (WasChapterRestarted(chapter)) return;
    ++chapterTotalPaidDialods.Edit()[chapter];
    chapterTotalPaidDialods.Save();
}

namespace {

// Older saves have gaps in the count of a chapter's choices. Says whether there were any.
bool CloseGaps(std::map<int, BookSaveData::BoughtAnswers>& chapters) {
    bool hadGaps = false;
    for (auto& [chapter, choices] : chapters) {
        BookSaveData::BoughtAnswers renumbered;
        for (auto& [number, answers] : choices) renumbered[static_cast<int>(renumbered.size())] = answers;
        hadGaps |= renumbered != choices;
        choices = std::move(renumbered);
    }
    return hadGaps;
}

}  // namespace

void BookProgressCounter::RecordPaidChoice(BookSaveData& save, int answer) {
    auto& chapters = save.paidChoiseData2.Edit();
    CloseGaps(chapters);
    std::vector<int>& answers = chapters[save.currentChapterProgress][save.currentPaidChoiceIndex];
    if (std::ranges::find(answers, answer) == answers.end()) answers.push_back(answer);
    save.paidChoiseData2.Save();
    save.currentPaidChoiceIndex.Set(save.currentPaidChoiceIndex + 1);
    save.lastPaidChoiceDialog.Set(save.CurrentProgress());
}

void BookProgressCounter::ResumePaidChoice(BookSaveData& save) {
    if (save.currentPaidChoiceIndex < 1 || *save.lastPaidChoiceDialog != save.CurrentProgress()) return;
    save.currentPaidChoiceIndex.Set(save.currentPaidChoiceIndex - 1);
    save.lastPaidChoiceDialog.Set("");
}

bool BookProgressCounter::IsPaidChoiceBought(BookSaveData& save, int answer) {
    if (CloseGaps(save.paidChoiseData2.Edit())) save.paidChoiseData2.Save();
    const auto chapter = save.paidChoiseData2->find(save.currentChapterProgress);
    if (chapter == save.paidChoiseData2->end()) return false;
    const auto answers = chapter->second.find(save.currentPaidChoiceIndex);
    return answers != chapter->second.end() && std::ranges::find(answers->second, answer) != answers->second.end();
}

// --- Restarted chapters, script variants -----------------------------------------------------------------------------

namespace {

int BitOf(int chapter) { return static_cast<int>(1u << (static_cast<unsigned>(chapter) % 32)); }

}  // namespace

bool BookSaveData::WasChapterRestarted(int chapter) const { return restartedChaptersInfo & BitOf(chapter); }

void BookSaveData::MarkChapterRestarted(int chapter) {
    const int marked = restartedChaptersInfo.Written() | BitOf(chapter);
    if (marked != restartedChaptersInfo.Written()) restartedChaptersInfo.WriteOnly(marked);
}

void BookSaveData::ResetRestartedChaptersInfo() {
    if (restartedChaptersInfo.Written() != 0) restartedChaptersInfo.WriteOnly(0);
}

void BookSaveData::SetUsedABTestLua(int variant, int chapterNumber) {
    usedABTestLua.Edit()[std::to_string(chapterNumber)] = variant;
    usedABTestLua.Save();
    aBTestLua.Save();
}

}  // namespace Quenvel
