return Window { fill = "page",
    Document { "document", Button { "acceptButton", style = "deep", textKey = "TXT_DO_NOT_SELL" } },
    Toast { "popup", icon = "check", textKey = "TXT_DATA_NOT_SOLD", anchor = "top", dy = 48 } }
