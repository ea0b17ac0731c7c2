return FloatingButton { icon = "chest_small", textKey = "TXT_TOP_UP_BUTTON", slideSeconds = 1 }
