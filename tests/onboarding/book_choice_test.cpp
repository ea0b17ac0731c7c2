#include "onboarding/book_choice.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "core/config/remote_config_provider.h"
#include "library/books_service.h"
#include "tests/helpers/test_game.h"

namespace Quenvel {
namespace {

TEST(BookChoiceTest, CandidatesDependOnAnswersAndConfiguration) {
    TestGame game(0.1f);
    game.Start();
    ASSERT_TRUE(game.RunUntil([] { return BooksService::Get().IsLoaded(); }));
    constexpr const char* byChoice = R"({"Recommendations": [
        {"Answers": ["sea", "night"], "Books": ["paper_hearts"]},
        {"Answers": ["sea"], "Books": ["old_theatre", "night_train", "old_theatre", "gone"]}],
        "Fallback": ["glass_garden"], "UseFallback": true})";
    const struct {
        std::string name;
        std::vector<std::string> answers;
        std::string hardBook, byChoice, removed;
        std::vector<std::string> books;
    } cases[] = {
        {"no duplicates", {"sea", "night"}, "", "", "", {"last_ferry", "night_train", "salt_and_smoke"}},
        {"forced", {"sea"}, "two_letters", byChoice, "", {"two_letters"}},
        {"forced but unknown", {"night"}, "gone", "", "", {"last_ferry", "night_train"}},
        {"forced but removed", {"sea"}, "two_letters", "", R"(["two_letters"])", {}},
        {"the first block that fits", {"sea"}, "", byChoice, "", {"old_theatre", "night_train"}},
        {"all answers of a block", {"night", "sea"}, "", byChoice, "", {"paper_hearts"}},
        {"no block", {"night"}, "", byChoice, "", {"glass_garden"}},
        {"one is removed", {"night"}, "", "", R"(["last_ferry"])", {"night_train"}},
        {"one without a chapter", {"harbour"}, "", "", "", {}},
    };
    RemoteConfigProvider& configuration = RemoteConfigProvider::Get();
    configuration.Override(keys::OnboardingBooksData, R"({"TXT_ASK": {"sea": ["salt_and_smoke", "last_ferry"],
        "night": ["night_train", "last_ferry", "gone"], "harbour": ["harbour_lights"]}})");
    for (const auto& [name, answers, hardBook, blocks, removed, books] : cases) {
        configuration.Override(keys::HardOnboardingBook, hardBook);
        configuration.Override(keys::EnableRecommendationsByChoice, blocks.empty() ? "0" : "1");
        configuration.Override(keys::RecommendationsByChoiceData, blocks);
        configuration.Override(keys::EnableRemoveContent, removed.empty() ? "0" : "1");
        configuration.Override(keys::RemoveContentData, removed);
        std::vector<std::string> ids;
        for (const GameBook* const book :
             ChooseCandidates({{.question = {.headerKey = "TXT_ASK"}, .keys = answers}}, BooksService::Get()))
            ids.push_back(book->Id());
        if (blocks.empty() || !hardBook.empty()) std::ranges::sort(ids);  // otherwise the configured order counts
        EXPECT_EQ(ids, books) << name;
    }
    configuration.Override(keys::EnableRecommendationsByChoice, "1");
    configuration.Override(keys::RecommendationsByChoiceData, byChoice);
    configuration.Override(keys::EnableRemoveContent, "0");
    const BookList single = ChooseCandidates({{.question = {.headerKey = "TXT_ASK"}, .keys = {"sea", "night"}}},
                                             BooksService::Get(), false);
    EXPECT_EQ(single.size(), 3u) << "the books for each single answer";
    configuration.Override(keys::EnableRecommendationsByChoice, "0");
    // A book that suits many answers is more likely to come first than one that suits only a single one.
    const std::vector<OnboardingAnswer> similar(9, {.question = {.headerKey = "TXT_ASK"}, .keys = {"trains"}});
    std::vector<OnboardingAnswer> given{{.question = {.headerKey = "TXT_ASK"}, .keys = {"violins"}}};
    given.insert(given.end(), similar.begin(), similar.end());
    configuration.Override(keys::OnboardingBooksData,
                           R"({"TXT_ASK": {"trains": ["night_train"], "violins": ["second_violin"]}})");
    int trainsFirst = 0;
    for (int i = 0; i < 200; ++i) {
        const BookList offered = ChooseCandidates(given, BooksService::Get());
        ASSERT_EQ(offered.size(), 2u);
        if (offered.front()->Id() == "night_train") ++trainsFirst;
    }
    EXPECT_GT(trainsFirst, 150);
    // If no answer leads to a book, the player gets a trending one.
    const BookList trending = ChooseCandidates({}, BooksService::Get());
    ASSERT_EQ(trending.size(), 1u);
    EXPECT_TRUE(trending.front()->record.isTrending);
}

}  // namespace
}  // namespace Quenvel
