return FloatingButton { icon = "crown", textKey = "TXT_CLUB", hiddenOpacity = .6 }
