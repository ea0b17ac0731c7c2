#pragma once

#include <boost/describe.hpp>
#include <optional>
#include <string>
#include <vector>

#include "core/services/game_services.h"
#include "engine/current.h"
#include "engine/render/picture.h"
#include "engine/text/json.h"

namespace Quenvel {

// What an ad creative changes in the onboarding. Links without a scheme are on the content server.
struct OnboardingContentData {
    std::vector<std::string> LibrarianLines;  // text keys
    std::string BookId;
    std::string NewBookCoverLink;
    std::string NewMenuBookCoverLink;
    std::string BackgroundLink;
    std::string LibrarianLink;
    bool SkipSubscription = false;
    std::string LibrarianNameKey;
    std::string LibrarianDefaultName;  // used if the key has no text
};
BOOST_DESCRIBE_STRUCT(OnboardingContentData, (),
                      (LibrarianLines, BookId, NewBookCoverLink, NewMenuBookCoverLink, BackgroundLink, LibrarianLink,
                       SkipSubscription, LibrarianNameKey, LibrarianDefaultName))

// Players who come from certain ad creatives get an onboarding with its own pictures, lines and book. If it can't be
// loaded in time, it is disabled for this player permanently.
class CreativeSpecificOnboardingService : public GameService, public Current<CreativeSpecificOnboardingService> {
  public:
    // Waits for the creative's ID and its pictures, up to the configured timeout.
    Task<> Initialize();

    bool FeatureEnabled() const { return TryGetContentData().has_value(); }
    bool SkipOnboarding() const;  // goes straight to the book
    bool SkipSubscription() const;
    std::optional<OnboardingContentData> TryGetContentData() const;
    std::optional<OnboardingContentData> TryGetContentDataForBookSelection() const;  // also if it came too late
    std::string DialogText(std::size_t line) const;                                  // empty: the default
    std::string LibrarianName() const;                                               // empty: the default

    PicturePtr onboardingBackground, onboardingLibrarian;  // nullptr: the default
    void ReleaseSprites() { onboardingBackground = onboardingLibrarian = nullptr; }

    bool delayOnboardingImagesLoading = false;  // for testers: until after the timeout

  private:
    Task<> LoadContent(double seconds);
};

}  // namespace Quenvel
