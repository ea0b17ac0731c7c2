#include <gmock/gmock.h>

#include "content/books_content_service.h"
#include "core/config/remote_config_provider.h"
#include "engine/storage/files.h"
#include "library/books_service.h"
#include "tests/helpers/test_game.h"
#include "ui/loading/loading_window.h"
#include "ui/localization/localization.h"
#include "ui/windows/messages/message_windows.h"
#include "ui/windows/windows_manager.h"
#include "userdata/local_settings.h"
#include "userdata/sections/onboarding_data.h"
#include "userdata/sections/premium_data.h"
#include "userdata/user_data.h"

namespace Quenvel {
namespace {

using Ids = std::vector<std::string>;
using testing::Contains;
using testing::IsSupersetOf;
using testing::Not;

BooksService& Books() { return BooksService::Get(); }

Ids IdsOf(const BookList& books) {
    Ids ids;
    for (const GameBook* const book : books) ids.push_back(book->Id());
    return ids;
}

TEST(Catalog, ListsMatchThePlayer) {
    TestGame game;
    game.Start();
    Books().RebuildLists();
    const auto visible = [] { return IdsOf(Books().Catalog().visibleBooks); };
    EXPECT_THAT(visible(), IsSupersetOf({"rainy_street", "two_letters"}));
    EXPECT_THAT(visible(), Not(Contains("red_umbrella"))) << "only marketing may see it";
    EXPECT_THAT(visible(), Not(Contains("fantasy_winter_court"))) << "fantasy books aren't in this list";
    EXPECT_THAT(IdsOf(Books().Catalog().freshBooks), Contains("night_train"));
    EXPECT_THAT(Books().Catalog().recommendedBooks, IsSupersetOf({"rainy_street", "two_letters"}));

    Localization::SetLanguage("es");
    EXPECT_THAT(Books().Catalog().recommendedBooks, Contains("two_letters"));
    EXPECT_THAT(Books().Catalog().recommendedBooks, Not(Contains("rainy_street"))) << "it has no Spanish translation";
    Localization::SetLanguage("en");

    UserData::Get().onboardingData.selectedBookId.Set("rainy_street");
    Books().RebuildLists();
    EXPECT_THAT(Books().Catalog().recommendedBooks, Contains("night_train"));
    EXPECT_THAT(Books().Catalog().recommendedBooks, Not(Contains("rainy_street"))) << "the player's own first book";

    UserData::Get().premiumData.isMarketing.Set(true);
    Books().RebuildLists();
    EXPECT_THAT(visible(), Contains("red_umbrella"));

    Books().TryGetBook("last_ferry")->Saves().SetCurrentProgress("showDialog3", false);
    Books().TryGetBook("old_theatre")->Saves().currentChapterProgress.Set(1);
    Books().RebuildLists();
    EXPECT_EQ(IdsOf(Books().Catalog().startedBooks), (Ids{"last_ferry", "old_theatre"}));
}

TEST(Catalog, RemovedBooksAreHiddenExceptThePlayersFirst) {
    TestGame game;
    game.Start();
    UserData::Get().onboardingData.passed.Set(true);
    UserData::Get().onboardingData.selectedBookId.Set("last_ferry");
    game.RunFor(1);
    game.Restart();
    WriteFile(game->folders.cloud / "remote_values.json",
              R"({"EnableRemoveContent": "1", "RemoveContentData": ["last_ferry", "two_letters"]})");
    game.Start();
    EXPECT_TRUE(game.RunUntil([] { return Books().IsLoaded(); }));
    EXPECT_FALSE(Books().TryGetBook("two_letters"));
    EXPECT_TRUE(Books().TryGetBook("last_ferry"));
}

TEST(Catalog, RemovedBooksAreHiddenWithoutAFirstBook) {
    TestGame game;
    WriteFile(game->folders.cloud / "remote_values.json",
              R"({"EnableRemoveContent": "1", "RemoveContentData": ["two_letters"]})");
    game.Start();
    ASSERT_TRUE(game.RunUntil([] { return Books().IsLoaded(); }));
    EXPECT_FALSE(UserData::Get().onboardingData.passed);
    EXPECT_THAT(IdsOf(Books().Catalog().visibleBooks), testing::Not(testing::Contains("two_letters")));
}

TEST(Catalog, EachLoadRequestIsCompletedOnce) {
    TestGame game;
    game.Start();
    game.RunUntil([] { return Books().IsLoaded(); });
    const std::size_t all = Books().Catalog().allBooks.size();
    int loads = 0;
    int calls = 0;
    struct Listener : Owner {
    } owner;
    Books().BooksLoaded.Connect(&owner, [&] { ++loads; });
    const auto count = [&] { ++calls; };
    Books().LoadBooks({.onComplete = count, .place = "test"});
    EXPECT_EQ(calls, 1) << "the books are loaded already";
    EXPECT_FALSE(Books().IsLoading());
    Books().LoadBooks({.inBackground = true, .onComplete = count, .place = "test", .refresh = true});
    Books().LoadBooks({.onComplete = count, .place = "test", .refresh = true});
    EXPECT_TRUE(Books().IsLoading());
    game.RunFor(3);
    EXPECT_EQ(calls, 3);
    EXPECT_EQ(loads, 1);
    EXPECT_FALSE(Books().IsLoading());
    EXPECT_EQ(Books().Catalog().allBooks.size(), all) << "no book was added twice";
}

// The player may already have tapped a book when an ad's data arrives, which loads the catalog again.
TEST(Catalog, LoadInTheBackgroundKeepsTheLoadingWindowOfAChapter) {
    TestGame game;
    game.Start();
    game.RunUntil([] { return Books().IsLoaded(); });
    BooksContentService::Get().ShowBookLoadingWindow("last_ferry", "chapter", "test", "");
    bool isLoaded = false;
    Books().LoadBooks({.inBackground = true, .onComplete = [&] { isLoaded = true; }, .refresh = true});
    ASSERT_TRUE(game.RunUntil([&] { return isLoaded; }));
    EXPECT_TRUE(WindowsManager::IsWindowOpen<LoadingWindow>());
}

TEST(Catalog, LoadInTheBackgroundOpensNoWindowWithoutANetwork) {
    TestGame game;
    game.Start();
    game.RunUntil([] { return Books().IsLoaded(); });
    game->engine.http.SetReachable(false);
    Books().LoadBooks({.inBackground = true, .refresh = true});
    game.RunFor(2);
    EXPECT_FALSE(WindowsManager::IsWindowOpen<NetworkErrorWindow>());
    EXPECT_FALSE(Books().IsLoading());
}

TEST(Catalog, CoversFromTheAdReplaceAllOthers) {
    TestGame game;
    game.Start();
    game.RunUntil([] { return Books().IsLoaded(); });
    RemoteConfigProvider& configuration = RemoteConfigProvider::Get();
    configuration.Override(keys::EnableCreativeSpecificOnboarding, "1");
    configuration.Override(keys::CreativeSpecificOnboardingData,
                           R"({"CreativeBasedContent": {"ferry": {"BookId": "last_ferry"}}})");
    LocalSettings::ThisRun().creativeId = "ferry";
    LocalSettings::ThisRun().isAttributionInFlight = false;
    OnboardingData& onboarding = UserData::Get().onboardingData;
    onboarding.overrideBookCoverMenu.Set("featured/rainy_street.svg");
    onboarding.overrideBookCover.Set("featured/night_train.svg");
    Books().LoadBooks({.place = "test", .refresh = true});
    game.RunFor(1);
    GameBook& book = *Books().TryGetBook("last_ferry");
    struct View : Owner {
    } view;
    PicturePtr shown;
    book.PreviewCover().RequestSprite(&view, [&shown](const PicturePtr& picture) { shown = picture; });
    game.RunFor(1);
    EXPECT_TRUE(book.cover.Current()->Name().ends_with("featured/rainy_street.svg"));
    EXPECT_TRUE(shown->Name().ends_with("featured/night_train.svg"));
}

}  // namespace
}  // namespace Quenvel
