-- Covers the bottom of the menu's pages, which leave 176 units free for it.
return TabBar { motion = { kind = "slideIn", distance = 176, seconds = .26 },
    follow = { rule = "shownOverListed",
        windows = { "BooksMenuWindow", "CategoryMenuWindow", "NewChallengesWindow", "ChallengesV2Window", "AchievementsWindow",
            "OffersWindow", "SettingsWindow", "ContentReleaseWindow" },
        seenUnder = { "ExpensiveVipSubWindow", "AgreeWithTimerWindow", "AchievementDetailsWindow", "EnableNotificationWindow",
            "ContentReleaseTutorialWindow" },
        unlessOpen = { "RecommendationAfterBookWindow" } } }
