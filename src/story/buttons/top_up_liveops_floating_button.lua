return FloatingButton { icon = "chest_small", textKey = "TXT_TOP_UP_BUTTON", slideSeconds = 1,
    follow = in_front_of("NameInputWindowV2", "CustomizationWindowV2", "SmartphoneWindow") }
