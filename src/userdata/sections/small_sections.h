#pragma once

#include <string>

#include "userdata/stored.h"

// Sections of a few values each.
namespace Quenvel {

// The chapter that the player is reading, so that the next start can continue it.
class ProgressionData : public Section {
  public:
    using Section::Section;

    Stored<std::string> currentID{this, "CurrentID"};  // "book|chapter"; empty when the player left the book
    Stored<std::string> lastID{this, "LastID"};
    Stored<std::string> lastBookID{this, "LastBookID"};
    Stored<int> spentDiamonds{this, "SpentDiamonds"};  // since the player began to read
    Stored<OrderedMap<std::string, double>, AsJsonText> analyticsCollectibleProperties{
        this, "AnalyticsCollectibleProperties"};
};

// The requests to rate the game.
class RateData : public Section {
  public:
    using Section::Section;

    Stored<bool> gaveRate{this, "GaveRate"};
    Stored<int> nextRequestNumber{this, "NextRequestNumber"};  // due at this number of read chapters; -1: never again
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

// The configuration values that the player last saw.
class ConfigsSaveData : public Section {
  public:
    using Section::Section;

    using Entry = OrderedMap<std::string, std::string>;  // "isNew", "savedValue", "startDate"
    StoredMap<std::string, Entry> updatableConfigsSaves{this, "updatableConfigsSaves"};

    // Earlier versions kept the entries on the device. Once the transfer is marked, `localSavesTransferred` changes
    // with the next start.
    Stored<bool> localSavesTransferred{this, "LocalSavesTransferred"};
    bool DataTransferAvailable() const { return !localSavesTransferred && updatableConfigsSaves->empty(); }
    void MarkLocalSavesTransferred() {
        if (!localSavesTransferred) localSavesTransferred.WriteToDatabase(true);
    }
};

enum class DayOfWeek { Sunday, Monday, Tuesday, Wednesday, Thursday, Friday, Saturday };
BOOST_DESCRIBE_ENUM(DayOfWeek, Sunday, Monday, Tuesday, Wednesday, Thursday, Friday, Saturday)

// When the weekly releases start for this player.
class ContentReleaseUserData : public Section {
  public:
    using Section::Section;

    Stored<bool> newReleasesTutorialShown{this, "NewReleasesTutorialShown"};
    Stored<DateTime> contentReleaseStartDay{this, "ContentReleaseStartDay"};
    Stored<DayOfWeek> newReleasesStartDay{this, "NewReleasesStartDay"};
};

}  // namespace Quenvel
