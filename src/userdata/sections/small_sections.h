#pragma once

#include <string>

#include "userdata/stored.h"

// Sections of a few values each.
namespace Quenvel {

// The reading under way, so that the next start can go on with it.
class ProgressionData : public Section {
  public:
    using Section::Section;

    Stored<std::string> currentID{this, "CurrentID"};  // "book|chapter"; empty when the player left the book
    Stored<std::string> lastID{this, "LastID"};
    Stored<std::string> lastBookID{this, "LastBookID"};
    Stored<int> spentDiamonds{this, "SpentDiamonds"};  // since this reading began
    Stored<OrderedMap<std::string, double>, AsJsonText> analyticsCollectibleProperties{
        this, "AnalyticsCollectibleProperties"};
};

// The requests to rate the game.
class RateData : public Section {
  public:
    using Section::Section;

    Stored<bool> gaveRate{this, "GaveRate"};
    Stored<int> nextRequestNumber{this, "NextRequestNumber"};  // due after so many chapters; -1: never again
    void SetGaveRate(bool rated);
    Stored<int> sessionShown{this, "SessionShown", Write::Changed};
    Stored<bool> chapterWasSkipped{this, "ChapterWasSkipped", Write::Changed};
    Stored<bool> testArtBookRated{this, "TestArtBookRated"};
};

class ChoicePriceServiceData : public Section {
  public:
    using Section::Section;

    Stored<bool> requiredChapterStarted{this, "RequiredChapterStarted", Write::Once};
};

// What the player last saw of configuration that can change.
class ConfigsSaveData : public Section {
  public:
    using Section::Section;

    using Entry = OrderedMap<std::string, std::string>;  // "isNew", "savedValue", "startDate"
    StoredMap<std::string, Entry> updatableConfigsSaves{this, "updatableConfigsSaves"};

    // Entries were once kept on the device. The transfer shows only after the next start.
    Stored<bool> localSavesTransferred{this, "LocalSavesTransferred"};
    bool DataTransferAvailable() const { return !localSavesTransferred && updatableConfigsSaves->empty(); }
    void MarkLocalSavesTransferred() {
        if (!localSavesTransferred) localSavesTransferred.WriteOnly(true);
    }
};

enum class DayOfWeek { Sunday, Monday, Tuesday, Wednesday, Thursday, Friday, Saturday };
BOOST_DESCRIBE_ENUM(DayOfWeek, Sunday, Monday, Tuesday, Wednesday, Thursday, Friday, Saturday)

// From when on the weekly releases count for this player.
class ContentReleaseUserData : public Section {
  public:
    using Section::Section;

    Stored<bool> newReleasesTutorialShown{this, "NewReleasesTutorialShown"};
    Stored<DateTime> contentReleaseStartDay{this, "ContentReleaseStartDay"};
    Stored<DayOfWeek> newReleasesStartDay{this, "NewReleasesStartDay"};
};

}  // namespace Quenvel
