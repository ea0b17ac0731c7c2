-- Shown while something is loading.
return Column { align = "center", gap = 20, Icon { "image", src = "hourglass", size = 96,
        loop = { kind = "turn", from = 0, to = 360, seconds = 1.5, ease = "linear" } },
    Text { "text", style = "strong", textKey = "TXT_PLEASE_WAIT", color = "on_page" } }
