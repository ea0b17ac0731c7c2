#pragma once

#include <boost/describe.hpp>
#include <optional>
#include <string>
#include <vector>

#include "core/services/game_services.h"
#include "engine/render/picture.h"
#include "engine/text/json.h"

namespace Quenvel {

// What an advertisement's creative changes in the first run. Pictures are addresses; without a scheme they lie on the
// content server.
struct OnboardingContentData {
    std::vector<std::string> LibrarianLines;  // keys of texts
    std::string BookId;
    std::string NewBookCoverLink;
    std::string NewMenuBookCoverLink;
    std::string BackgroundLink;
    std::string LibrarianLink;
    bool SkipSubscription = false;
    std::string LibrarianNameKey;
    std::string LibrarianDefaultName;  // where the key has no text
};
BOOST_DESCRIBE_STRUCT(OnboardingContentData, (),
                      (LibrarianLines, BookId, NewBookCoverLink, NewMenuBookCoverLink, BackgroundLink, LibrarianLink,
                       SkipSubscription, LibrarianNameKey, LibrarianDefaultName))

// Players whom a certain creative brought are welcomed with its own pictures, lines and book, if all of that is there
// in time. A player for whom it came too late never sees any of it.
class CreativeSpecificOnboardingService : public GameService {
  public:
    // Waits for the creative and its pictures, as long as is configured.
    Task<> Initialize();

    bool FeatureEnabled() const { return TryGetContentData().has_value(); }
    bool SkipOnboarding() const;  // straight to the book
    bool SkipSubscription() const;
    std::optional<OnboardingContentData> TryGetContentData() const;
    std::optional<OnboardingContentData> TryGetContentDataForBookSelection() const;  // however late it is known
    std::string DialogText(std::size_t line) const;                                  // empty: the usual one
    std::string LibrarianName() const;                                               // likewise

    PicturePtr onboardingBackground, onboardingLibrarian;  // none: the usual ones
    void ReleaseSprites() { onboardingBackground = onboardingLibrarian = nullptr; }

    bool delayOnboardingImagesLoading = false;  // for testers: too long

  private:
    Task<> LoadContent(double seconds);
};

}  // namespace Quenvel
