return Layout "achievements_window"
