#include "userdata/books/book_save_data.h"

#include <numeric>

#include "core/events/events_manager.h"
#include "engine/storage/device_settings.h"
#include "engine/text/strings.h"
#include "platform/cloud_accounts.h"
#include "userdata/events.h"

namespace Quenvel {

int ToIntProgress(std::string_view position) {
    constexpr std::string_view digits = "0123456789";
    const std::size_t begin = std::min(position.find_first_of(digits), position.size());
    const std::size_t end = std::min(position.find_first_not_of(digits, begin), position.size());
    return ParseInt(position.substr(begin, end - begin)).value_or(-1);
}

int LovePointSaves::Total() const {
    return std::accumulate(Data.begin(), Data.end(), 0,
                           [](int sum, const LovePointData& data) { return Sum(sum, data.Amount); });
}

void LovePointSaves::AddPoint(int chapter, int amount) {
    auto entry = std::ranges::find(Data, chapter, &LovePointData::Chapter);
    if (entry == Data.end()) entry = Data.insert(entry, {chapter, 0});
    entry->Amount = Sum(entry->Amount, amount);
    Point = Total();
}

// --- Position --------------------------------------------------------------------------------------------------------

namespace {

// The reading position that was reached after a save point. The device keeps one for each of the last save points, by
// their number. Its settings reach the disk before the database does, so after a kill, only the position that belongs
// to the database's last save point is valid.
struct ReadingPosition {
    std::string Position;
    float Percent = 0;
    // These identify the save point, because another device may have created one with the same number.
    int Chapter = -1;                          // -1 in data of earlier versions
    std::optional<std::string> SavedPosition;  // as in the database; missing in data of earlier versions
};
BOOST_DESCRIBE_STRUCT(ReadingPosition, (), (Position, Percent, Chapter, SavedPosition))
using SavePoints = std::map<int, ReadingPosition>;
constexpr std::size_t maxSavePoints = 5;

std::string DeviceKey(std::string_view bookId) {
    return fmt::format("BookProgress_{}_{}", CloudAccounts::Get().UserId(), bookId);
}

SavePoints LoadFromDevice(const std::string& key) {
    const std::string kept = DeviceSettings::Get().GetText(key);
    return kept.empty() ? SavePoints() : TryFromJson<SavePoints>(kept, key).value_or(SavePoints());
}

}  // namespace

void BookSaveData::Bind(const CloudNode& newNode) {
    Section::Bind(newNode);
    const SavePoints kept = LoadFromDevice(DeviceKey(key));
    const auto found = kept.find(savePoints);
    if (found == kept.end()) return;
    const ReadingPosition& last = found->second;
    if (last.Chapter >= 0 && last.Chapter != currentChapterProgress) return;
    if (last.SavedPosition && last.SavedPosition != PositionInDatabase()) return;
    if (last.Position == CurrentProgress() && last.Percent == CurrentProgressPercent()) return;
    SetCurrentProgress(last.Position, false);
    SetCurrentProgressPercent(last.Percent, false);
}

// The position in memory is valid only for the old chapter. If another device has changed the chapter, load everything.
void BookSaveData::LoadChanges(const json::value& before, const json::value& now) {
    const int chapter = currentChapterProgress;
    Section::LoadChanges(before, now);
    if (currentChapterProgress != chapter) Load(now);
}

const std::string& BookSaveData::CurrentProgress() const {
    static const std::string start = StartOfChapter;
    return currentProgress->empty() ? start : *currentProgress;
}

std::string BookSaveData::PositionInDatabase() const {
    const std::optional<json::value> position = node.Child("CurrentProgress").Read();
    return position && position->is_string() ? std::string(position->get_string()) : "";
}

void BookSaveData::SetCurrentProgress(const std::string& position, bool localOnly) {
    currentProgress.Assign(position);
    if (!localOnly) {
        currentProgress.WriteToDatabase(CurrentProgress());
        savePoints.Add(1);
    }
    SaveToDevice();
}

void BookSaveData::SetCurrentProgressPercent(float percent, bool localOnly) {
    if (!localOnly) currentProgressPercent.WriteToDatabase(percent);
    currentProgressPercent.Assign(percent);
    SaveToDevice();
}

void BookSaveData::SaveProgress() {
    SetCurrentProgress(CurrentProgress(), false);
    SetCurrentProgressPercent(CurrentProgressPercent(), false);
}

void BookSaveData::SaveToDevice() const {
    const std::string name = DeviceKey(key);
    SavePoints kept = LoadFromDevice(name);
    kept.erase(kept.upper_bound(savePoints), kept.end());  // save points that the database has lost
    kept[savePoints] = {CurrentProgress(), CurrentProgressPercent(), currentChapterProgress, PositionInDatabase()};
    while (kept.size() > maxSavePoints) kept.erase(kept.begin());
    DeviceSettings::Get().Set(name, ToJson(kept));
}

bool BookSaveData::IsBegun() const { return currentChapterProgress != 0 || CurrentProgress() != StartOfChapter; }

bool BookSaveData::HasProgress() const { return bookWasRead || IsBegun(); }

// --- Consequences, feelings, looks -----------------------------------------------------------------------------------

void BookSaveData::AddRemData(const std::string& rem) {
    remDatas.Put(CloudNode::NewKey(), {rem, currentChapterProgress});
    EventsManager::Get().Publish(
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

void BookSaveData::RemoveChapterLovePoints(int chapter) {
    const auto all = *lovePointDatas;
    for (const auto& [character, feelings] : all)
        for (const LovePointData& data : feelings.Data)
            if (data.Chapter == chapter) AddLovePoints(character, chapter, -data.Amount);
}

void BookSaveData::ResetAllHeroSavedDatas() {
    heroSavedDatas.Clear();
    heroStartChapterSavedDatas.Clear();
}

namespace {

template <class Item>
std::function<void()> RestorerOf(Item& item) {
    return [&item, remembered = *item] {
        if constexpr (requires { item.Replace(remembered); })
            item.Replace(remembered);
        else
            item.Set(remembered);
    };
}

}  // namespace

std::function<void()> BookSaveData::Remember() {
    std::vector<std::function<void()>> all{RestorerOf(playerName),
                                           RestorerOf(selectSecondHero),
                                           RestorerOf(currentBackgroundName),
                                           RestorerOf(currentEffects),
                                           RestorerOf(currentAudioClipName),
                                           RestorerOf(currentAmbientClipName),
                                           RestorerOf(currentVoiceoverClipName),
                                           RestorerOf(currentMotivationText),
                                           RestorerOf(remBadgeText),
                                           RestorerOf(changedNamesSavedDatas),
                                           RestorerOf(remDatas),
                                           RestorerOf(lovePointDatas),
                                           RestorerOf(heroSavedDatas),
                                           RestorerOf(givenInStory),
                                           RestorerOf(currentPaidChoiceIndex),
                                           RestorerOf(lastPaidChoiceDialog),
                                           RestorerOf(firstPaidChoiceIndex),
                                           RestorerOf(currentChapterProgress)};
    return [this, all = std::move(all), position = CurrentProgress()] {
        for (const std::function<void()>& restore : all) restore();
        SetCurrentProgress(position, false);
    };
}

const std::set<std::string> BookSaveData::storyKeys{"CurrentProgress",
                                                    "CurrentProgressPercent",
                                                    "CurrentChapterProgress",
                                                    "RestartTimes",
                                                    "SavePoints",
                                                    "PlayerName",
                                                    "SelectSecondHero",
                                                    "CurrentBackgroundName",
                                                    "CurrentEffects",
                                                    "CurrentAudioClipName",
                                                    "CurrentAmbientClipName",
                                                    "CurrentVoiceoverClipName",
                                                    "CurrentMotivationText",
                                                    "PreviousMotivationText",
                                                    "RemBadgeText",
                                                    "LastChoiceDialog",
                                                    "ChangedNamesSavedDatas",
                                                    "RemDatas",
                                                    "LovePointDatas",
                                                    "GivenInStory",
                                                    "GivenToPlayer",
                                                    "HeroSavedDatas",
                                                    "HeroStartChapterSavedDatas",
                                                    "CurrentPaidChoiceIndex",
                                                    "LastPaidChoiceDialog",
                                                    "FirstPaidChoiceIndex"};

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

// Renumbers the choices of each chapter, as older saves have gaps in their numbers. Returns whether there were any.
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
    if (save.lastPaidChoiceDialog.Set(save.CurrentProgress()))
        save.firstPaidChoiceIndex.Set(save.currentPaidChoiceIndex);
    save.currentPaidChoiceIndex.Set(save.currentPaidChoiceIndex + 1);
}

void BookProgressCounter::ResumePaidChoice(BookSaveData& save) {
    if (*save.lastPaidChoiceDialog == save.CurrentProgress())
        save.currentPaidChoiceIndex.Set(save.firstPaidChoiceIndex);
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
    if (marked != restartedChaptersInfo.Written()) restartedChaptersInfo.WriteToDatabase(marked);
}

void BookSaveData::ResetRestartedChaptersInfo() {
    if (restartedChaptersInfo.Written() != 0) restartedChaptersInfo.WriteToDatabase(0);
}

void BookSaveData::SetUsedABTestLua(int variant, int chapterNumber) {
    usedABTestLua.Edit()[std::to_string(chapterNumber)] = variant;
    usedABTestLua.Save();
    aBTestLua.Save();
}

}  // namespace Quenvel
