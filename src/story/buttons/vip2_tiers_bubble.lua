return FloatingButton { icon = "ticket", textKey = "TXT_SEASON_TICKET_SHORT" }
