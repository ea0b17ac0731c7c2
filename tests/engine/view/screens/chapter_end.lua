local figures = Layout "figures"
local function echo(figure, text)
    return Row { w = "fill", gap = 32, Face { src = figure }, Text { style = "text", line = 58, text = text, grow = 1 } }
end
return Window { Pic { src = "places/platform", view = "264 0 1080 1920", w = "fill", h = "fill" },
    Row { w = "fill", px = 48, pt = 40, justify = "between", Round { icon = "home" }, Wallet { diamonds = "355", tickets = "2" } },
    Column { w = "fill", px = 48, pb = 64, anchor = "bottom", gap = 32,
        Card { gap = 32,
            Column { w = "fill", gap = 2, Text { style = "caps", text = "END OF CHAPTER 7", color = "text2" },
                Heading { text = "The last train is on time" } },
            echo(figures.adam "smile", "Adam saw you waiting in the rain."),
            echo(figures.ida "default", "You kept Ida’s letter. Only 38 of 100 readers did the same.") },
        Button { text = "Read chapter 8", cost = { "ticket", "1" } },
        Row { w = "fill", gap = 16, justify = "center", Icon { src = "clock", size = 48, dark = true }, Text { text = "A free ticket in 1:42:10" } } } }
