-- The bell swings every two seconds.
return Window { dim = .4, blur = 9,
    Card { anchor = "bottom", dy = -64, pt = 150,
        Pic { src = "interface/bell", w = 300, h = 300, abs = true, anchor = "top", dy = -190, turn = 9,
            loop = { kind = "turn", from = -9, to = 9, seconds = .16, swing = true, pause = 2 } },
        Heading { textKey = "TXT_PLEASE_TURN_ON_NOTIFICATIONS" },
        Text { style = "text", textKey = "TXT_REMINDERS_INFO", w = "fill" },
        Row { w = "fill", gap = 24, dy = 8, Button { "maybeLaterButton", style = "quiet", textKey = "TXT_LATER", grow = 2 },
            Button { "turnOnNotificationsButton", textKey = "TXT_YES_PLEASE", grow = 3, hotkey = "enter" } } } }
