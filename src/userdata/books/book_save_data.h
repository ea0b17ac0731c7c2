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

// A consequence of the player's choices that later chapters check.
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

// A character's feelings for the hero, by chapter.
struct LovePointSaves {
    std::string Name;
    std::vector<LovePointData> Data;
    int Point = 0;  // the total as it was last written; may be missing in the database
    int Total() const;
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

// Returns the number in a position such as "showDialog12", or -1 if it has none, as at the start of a chapter.
int ToIntProgress(std::string_view position);

// The player's data for one book. Chapters count from 0. Created by `BooksSaveData::SaveOf`.
class BookSaveData final : public Section {
    Stored<std::string> currentProgress{this, "CurrentProgress"};
    Stored<float> currentProgressPercent{this, "CurrentProgressPercent"};

  public:
    using Section::Section;

    static constexpr const char* StartOfChapter = "start";

    // The reading position. Between save points, position and percentage are stored on the device only. The database
    // gets them at the next save point, or when the book is next bound. Code that takes a payment or gives a reward at
    // a position must save the position in the same frame, so that after a kill either both are stored or neither.
    Stored<int> currentChapterProgress{this, "CurrentChapterProgress"};  // the number of chapters once the book is read
    Signal<const int&>& ChapterProgressChanged = currentChapterProgress.Changed;
    const std::string& CurrentProgress() const;
    float CurrentProgressPercent() const { return currentProgressPercent; }
    Signal<const float&>& CurrentProgressPercentChanged = currentProgressPercent.Changed;
    void SetCurrentProgress(const std::string& position, bool localOnly);
    void SetCurrentProgressPercent(float percent, bool localOnly);
    void SaveProgress();       // creates a save point
    bool IsBegun() const;      // since the player last restarted the book
    bool HasProgress() const;  // now or before a restart

    Stored<bool> bookWasRead{this, "BookWasRead"};                      // to its end, at least once
    Stored<int> lastPaidChapterIndex{this, "LastPaidChapterIndex", 1};  // chapters before this one are open
    Stored<DateTime> lastOpenedDate{this, "LastOpenedDate", Write::Changed};
    Stored<int> restartTimes{this, "RestartTimes"};

    // The scene at the reading position.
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

    // How often each place of the chapter has given something since the player began to read it. Maintained by
    // `OneTimeChanges`. When the player goes back in the story, `givenInStory` is restored and `givenToPlayer` isn't.
    StoredMap<std::string, int> givenInStory{this, "GivenInStory"};
    StoredMap<std::string, int> givenToPlayer{this, "GivenToPlayer"};

    // Looks by the hero's ID: the current ones, and those at the start of the chapter.
    StoredMap<std::string, ChapterHeroSavedData> heroSavedDatas{this, "HeroSavedDatas"};
    StoredMap<std::string, ChapterHeroSavedData> heroStartChapterSavedDatas{this, "HeroStartChapterSavedDatas"};
    void SaveHeroesAtChapterStart() { heroStartChapterSavedDatas.Replace(*heroSavedDatas); }
    void RestoreHeroesFromChapterStart() { heroSavedDatas.Replace(*heroStartChapterSavedDatas); }
    void ResetAllHeroSavedDatas();

    // Bought answers, by `PaidChoiceKey`.
    StoredMap<std::string, PaidChoiceData> paidChoiseDatas{this, "PaidChoiseDatas"};
    // Without a kind, returns the key that older saves use.
    static std::string PaidChoiceKey(int chapter, int position, std::optional<PaidChoiceKind> kind,
                                     const std::string& answerId);
    void AddPaidChoiceData(int chapter, const std::string& position, PaidChoiceKind kind, const std::string& answerId);

    // The numbers of the same answers, by chapter and by the index of the paid choice in the chapter. Maintained by
    // `BookProgressCounter`.
    using BoughtAnswers = std::map<int, std::vector<int>>;
    Stored<std::map<int, BoughtAnswers>, AsJsonText> paidChoiseData2{this, "PaidChoiseData2"};
    Stored<int> currentPaidChoiceIndex{this, "CurrentPaidChoiceIndex", Write::Changed};  // in the current chapter
    // The position of the last answered paid choice, and the index of the first paid choice at that position.
    Stored<std::string> lastPaidChoiceDialog{this, "LastPaidChoiceDialog", Write::Changed};
    Stored<int> firstPaidChoiceIndex{this, "FirstPaidChoiceIndex", Write::Changed};

    Stored<int> paidChoicesMade{this, "PaidChoicesMade"};
    Stored<int> paidChoicesShown{this, "PaidChoicesShown"};
    Stored<std::map<int, int>, AsJsonText> chapterTotalPaidDialods{this, "ChapterTotalPaidDialods"};
    void RegisterPaidChoiceShown(int chapter);

    // One bit for each chapter. Chapters that are 32 apart share a bit.
    Followed<int> restartedChaptersInfo{this, "RestartedChaptersInfo"};
    bool WasChapterRestarted(int chapter) const;
    void MarkChapterRestarted(int chapter);
    void ResetRestartedChaptersInfo();

    // Variants of scripts in A/B tests: the variant that is forced for the book, and the variants used so far, by the
    // chapter's number from 1.
    Stored<int> aBTestLua{this, "ABTestLua"};
    Stored<OrderedMap<std::string, int>, AsJsonText> usedABTestLua{this, "UsedABTestLua"};
    void SetUsedABTestLua(int variant, int chapterNumber);

    Stored<bool> isPremium{this, "IsPremium"};
    Stored<DateTime> timeUnlock{this, "TimeUnlock"};
    Stored<bool> timeUnlockSetted{this, "TimeUnlockSetted"};

    // Copies the state of the story and returns a function that restores it. Purchases and rewards aren't part of it.
    std::function<void()> Remember();
    // The keys of all values that describe the state of the story. When the data of two devices is merged, all these
    // values come from the same device.
    static const std::set<std::string> storyKeys;

  private:
    void Bind(const CloudNode& newNode) override;
    void LoadChanges(const json::value& before, const json::value& now) override;
    std::string PositionInDatabase() const;  // empty if there is none
    void SaveToDevice() const;
    friend class BooksSaveData;
    Stored<int> savePoints{this, "SavePoints"};  // the number of save points so far
};

// Tracks which answers of paid choices were bought, by the chapter, the index of the choice and the answer's number.
namespace BookProgressCounter {

void RecordPaidChoice(BookSaveData& save, int answer);  // and advances to the next choice
bool IsPaidChoiceBought(BookSaveData& save, int answer);
// Call this when the player returns to a position: its choices are offered again, including the answered ones.
void ResumePaidChoice(BookSaveData& save);

}  // namespace BookProgressCounter

}  // namespace Quenvel
