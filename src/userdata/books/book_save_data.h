#pragma once

#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "userdata/books/hero_saved_data.h"
#include "userdata/stored.h"

namespace Quenvel {

// A consequence that later chapters ask for.
struct RemData {
    std::string Rem;
    int Chapter = 0;
};
BOOST_DESCRIBE_STRUCT(RemData, (), (Rem, Chapter))

struct LovePointData {
    int Chapter = 0;
    int Amount = 0;
};
BOOST_DESCRIBE_STRUCT(LovePointData, (), (Chapter, Amount))

// What a character feels for the hero, by chapter.
struct LovePointSaves {
    std::string Name;
    std::vector<LovePointData> Data;
    int Point = 0;  // the sum
    void AddPoint(int chapter, int amount);
};
BOOST_DESCRIBE_STRUCT(LovePointSaves, (), (Name, Data, Point))

struct PaidChoiceData {
    int Chapter = 0;
    std::string Dialog;
    std::string Answer;
};
BOOST_DESCRIBE_STRUCT(PaidChoiceData, (), (Chapter, Dialog, Answer))

enum class PaidChoiceKind { None, Dialog, Telephone, Body, Hair, Cloth, Extra, Item };
BOOST_DESCRIBE_ENUM(PaidChoiceKind, None, Dialog, Telephone, Body, Hair, Cloth, Extra, Item)

// The number in a position such as "showDialog12"; -1 without one, as at the start of a chapter.
int ToIntProgress(std::string_view position);

// One book as this player reads it. Chapters count from 0. `BooksSaveData::SaveOf` makes it.
class BookSaveData final : public Section {
    Stored<std::string> currentProgress{this, "CurrentProgress"};
    Stored<float> currentProgressPercent{this, "CurrentProgressPercent"};

  public:
    using Section::Section;

    static constexpr const char* StartOfChapter = "start";

    // Where the reader stands. While reading, position and percentage are kept on the device alone; the database gets
    // them at a save point, or when the book is next bound. Whatever is paid or given at a position saves it in the
    // same frame, so that after a kill both are there or neither.
    Stored<int> currentChapterProgress{this, "CurrentChapterProgress"};  // the count of chapters once the book is read
    Signal<const int&>& ChapterProgressChanged = currentChapterProgress.Changed;
    const std::string& CurrentProgress() const;
    float CurrentProgressPercent() const { return currentProgressPercent; }
    Signal<const float&>& CurrentProgressPercentChanged = currentProgressPercent.Changed;
    void SetCurrentProgress(const std::string& position, bool localOnly);
    void SetCurrentProgressPercent(float percent, bool localOnly);
    void SaveProgress();  // a save point
    bool HasProgress() const;

    Stored<bool> bookWasRead{this, "BookWasRead"};                      // to its end, at least once
    Stored<int> lastPaidChapterIndex{this, "LastPaidChapterIndex", 1};  // chapters before this one are open
    Stored<DateTime> lastOpenedDate{this, "LastOpenedDate", Write::Changed};
    Stored<int> restartTimes{this, "RestartTimes"};

    // The scene at that place.
    Stored<std::string> playerName{this, "PlayerName"};
    Stored<bool> selectSecondHero{this, "SelectSecondHero"};
    Stored<std::string> currentBackgroundName{this, "CurrentBackgroundName"};
    Stored<std::vector<std::string>, AsJsonText> currentEffects{this, "CurrentEffects", Write::Changed};
    Stored<std::string> currentAudioClipName{this, "CurrentAudioClipName"};
    Stored<std::string> currentAmbientClipName{this, "CurrentAmbientClipName"};
    Stored<std::string> currentVoiceoverClipName{this, "CurrentVoiceoverClipName"};
    Stored<std::string> currentMotivationText{this, "CurrentMotivationText"};
    Stored<std::string> previousMotivationText{this, "PreviousMotivationText"};
    Stored<std::string> remBadgeText{this, "RemBadgeText"};
    Stored<std::string> lastChoiceDialog{this, "LastChoiceDialog", Write::Changed};
    StoredMap<std::string, std::string> changedNamesSavedDatas{this, "ChangedNamesSavedDatas"};

    StoredMap<std::string, RemData> remDatas{this, "RemDatas"};
    void AddRemData(const std::string& rem);
    void RemoveRemData(const std::string& rem, int chapter);
    void RemoveChapterRemDatas(int chapter);

    StoredMap<std::string, LovePointSaves> lovePointDatas{this, "LovePointDatas"};
    void AddLovePoints(const std::string& character, int chapter, int points);
    void RemoveChapterLovePoints(int chapter);

    // How often the places of the chapter have given something in this reading. `PlaceGifts` keeps both: what the story
    // remembers, which going back takes back, and what stays with the player.
    StoredMap<std::string, int> givenInStory{this, "GivenInStory"};
    StoredMap<std::string, int> givenToPlayer{this, "GivenToPlayer"};

    // Looks by the hero's id, now and as they were when the chapter began.
    StoredMap<std::string, ChapterHeroSavedData> heroSavedDatas{this, "HeroSavedDatas"};
    StoredMap<std::string, ChapterHeroSavedData> heroStartChapterSavedDatas{this, "HeroStartChapterSavedDatas"};
    void SaveHeroesAtChapterStart() { heroStartChapterSavedDatas.Replace(*heroSavedDatas); }
    void RestoreHeroesFromChapterStart() { heroSavedDatas.Replace(*heroStartChapterSavedDatas); }
    void ResetAllHeroSavedDatas();

    // Bought answers, found again by where they were given.
    StoredMap<std::string, PaidChoiceData> paidChoiseDatas{this, "PaidChoiseDatas"};
    // Without a kind it is the key of older saves.
    static std::string PaidChoiceKey(int chapter, int position, std::optional<PaidChoiceKind> kind,
                                     const std::string& answerId);
    void AddPaidChoiceData(int chapter, const std::string& position, PaidChoiceKind kind, const std::string& answerId);

    // The same answers by number: of each chapter and each paid choice in it. `BookProgressCounter` keeps them.
    using BoughtAnswers = std::map<int, std::vector<int>>;
    Stored<std::map<int, BoughtAnswers>, AsJsonText> paidChoiseData2{this, "PaidChoiseData2"};
    Stored<int> currentPaidChoiceIndex{this, "CurrentPaidChoiceIndex", Write::Changed};  // in the current chapter
    // Where the last one was answered, and the first one of that place.
    Stored<std::string> lastPaidChoiceDialog{this, "LastPaidChoiceDialog", Write::Changed};
    Stored<int> firstPaidChoiceIndex{this, "FirstPaidChoiceIndex", Write::Changed};

    Stored<int> paidChoicesMade{this, "PaidChoicesMade"};
    Stored<int> paidChoicesShown{this, "PaidChoicesShown"};
    Stored<std::map<int, int>, AsJsonText> chapterTotalPaidDialods{this, "ChapterTotalPaidDialods"};
    void RegisterPaidChoiceShown(int chapter);

    // One bit for each chapter; chapters 32 apart share theirs.
    Followed<int> restartedChaptersInfo{this, "RestartedChaptersInfo"};
    bool WasChapterRestarted(int chapter) const;
    void MarkChapterRestarted(int chapter);
    void ResetRestartedChaptersInfo();

    // Scripts with variants: the one forced for the book, and those used so far, by the chapter's number from 1.
    Stored<int> aBTestLua{this, "ABTestLua"};
    Stored<OrderedMap<std::string, int>, AsJsonText> usedABTestLua{this, "UsedABTestLua"};
    void SetUsedABTestLua(int variant, int chapterNumber);

    Stored<bool> isPremium{this, "IsPremium"};
    Stored<DateTime> timeUnlock{this, "TimeUnlock"};
    Stored<bool> timeUnlockSetted{this, "TimeUnlockSetted"};

    // The story as it stands; the result brings it back. What was bought or given to the player is no part of it.
    std::function<void()> Remember();
    // The values that tell how far a reader came and in what way. Those of two phones are never mixed.
    static const std::set<std::string> ofStory;

  private:
    void Bind(const CloudNode& itsNode) override;
    void LoadChanges(const json::value& before, const json::value& now) override;
    void KeepOnDevice() const;
    friend class BooksSaveData;
    Stored<int> savePoints{this, "SavePoints"};  // so far
};

// Which answers of paid choices were bought: by the current chapter, the choice's place in it and the answer's number.
namespace BookProgressCounter {

void RecordPaidChoice(BookSaveData& save, int answer);  // and goes on to the next choice
bool IsPaidChoiceBought(BookSaveData& save, int answer);
// The reader comes back to a place: its choices come again, those that were answered too.
void ResumePaidChoice(BookSaveData& save);

}  // namespace BookProgressCounter

}  // namespace Quenvel
