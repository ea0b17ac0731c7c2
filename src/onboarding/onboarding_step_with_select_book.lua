-- Books are answers, too: the whole card is the button.
local function book(name, place)
    return Stack { name, w = "fill", active = false,
        motion = { kind = "slideIn", side = "right", distance = 1040, seconds = .75, delay = .4 * place, starts = "shown" },
        Tappable { "readButton", flow = "row", w = "fill", h = 330, radius = 44, fill = "paper", color = "text", edge = "edge",
            edge_h = 10, shadow = answer_shadow, pl = 26, pr = 36, gap = 32, press = true,
            Pic { "image", w = 204, h = 272, radius = 18 },
            Column { grow = 1, gap = 4, Text { "bookNameLabel", style = "section", w = "fill", lines = 2 },
                Row { w = "fill", gap = 16, Text { "genresLabel", style = "small", weight = 700, color = "teal", grow = 1 },
                    Text { style = "small", weight = 700, textKey = "TXT_READ_THIS" } },
                Text { "descriptionLabel", style = "small", w = "fill", lines = 2, dy = 8 } } } }
end

return Stack { "stepWithSelectBook", w = "fill", h = "fill", color = "on_page",
    Box { w = "fill", h = 420, dy = 480, fill = "page 0", fill2 = "page" }, Box { w = "fill", h = 1021, anchor = "bottom", fill = "page" },
    Column { "items", w = "fill", px = 48, pb = 64, anchor = "bottom", gap = 22,
        Speech { "dialog", goesOn = false, min_h = 0, pb = 44 }, book("1", 0), book("2", 1), book("3", 2) } }
