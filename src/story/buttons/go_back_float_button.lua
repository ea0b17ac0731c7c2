return FloatingButton { icon = "back", textKey = "TXT_GO_BACK" }
