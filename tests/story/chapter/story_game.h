#pragma once

#include <gtest/gtest.h>

#include "library/books_service.h"
#include "tests/helpers/test_game.h"
#include "userdata/sections/onboarding_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

// The real game with its catalog loaded and all chapters released, for a player who has finished onboarding.
class StoryGame : public TestGame {
  public:
    explicit StoryGame(float pixelsPerUnit = 1) : TestGame(pixelsPerUnit) {
        SetRemoteValue("EnableContentRelease", "0");
        Begin();
    }
    void Begin() {
        Start();
        UserData::Get().onboardingData.passed.Set(true);
        BooksService& books = BooksService::Get();
        if (!books.IsLoaded()) books.LoadBooks({.place = "test"});
        EXPECT_TRUE(RunUntil([&books] { return books.IsLoaded(); }));
    }

    static GameBook& Book(const std::string& id) {
        GameBook* const book = BooksService::Get().TryGetBook(id);
        EXPECT_TRUE(book) << id;
        return *book;
    }
};

}  // namespace Quenvel
