#include "onboarding/steps/onboarding_step_with_choices.h"

#include <gtest/gtest.h>

#include "library/books_service.h"
#include "tests/helpers/test_game.h"
#include "userdata/sections/common_data.h"
#include "userdata/user_data.h"

namespace Quenvel {
namespace {

TEST(OnboardingStepWithChoicesTest, EachButtonGivesItsAnswer) {
    TestGame game(0.2f);
    game.Start();
    ASSERT_TRUE(game.RunUntil([] { return BooksService::Get().IsLoaded(); }));
    const struct {
        std::string layout;
        std::vector<const char*> taps;
        bool answer;
    } cases[] = {
        {"onboarding_step_with_choices", {"confirmButton"}, true},
        {"onboarding_step_with_choices", {"cancelButton"}, false},
        {"onboarding_step_organic", {"closeButton"}, false},
        {"onboarding_step_age_check", {"confirmButton"}, true},
        {"onboarding_step_age_check", {"backButton"}, false},
        {"onboarding_step_age_check", {"cancelButton", "menuButton"}, false},  // the first tap only shows a hint
        {"onboarding_step_with_book_view", {"closeButton"}, false},
    };
    for (const auto& [layout, taps, answer] : cases) {
        SCOPED_TRACE(layout + " " + taps.back());
        UserData::Get().commonData.recommendationBookAfterFR.Set("last_ferry");
        auto& step = Open<OnboardingStepWithChoices>(game->engine.stage.Root(), layout);
        step.Root().SetOrder(5000);  // in front of the library's windows
        Task<bool> asking = step.Ask("Shall we?");
        for (const char* const tap : taps) {
            game.RunFor(0.5);
            EXPECT_FALSE(asking.IsDone());
            game.Tap(tap);
        }
        game.RunFor(0.1);
        ASSERT_TRUE(asking.IsDone());
        EXPECT_EQ(asking.Take(), answer);
        EXPECT_EQ(UserData::Get().commonData.recommendationBookAfterFR->empty(),
                  layout == "onboarding_step_with_book_view");
        step.Destroy();
    }
}

}  // namespace
}  // namespace Quenvel
