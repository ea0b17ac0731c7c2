-- Forms: support requests, check boxes, ratings and questions.

-- A text field with a label above and an error message below: LabelledField { "emailInputField", labelKey = "TXT_…",
-- error = { "emailErrorText", "TXT_…" } }
function LabelledField(own)
    local label, error = take(own, "labelKey"), take(own, "error", {})
    return Column { w = "fill", gap = 10, Text { style = "strong", textKey = label }, Field(own),
        Text { error[1], style = "small", color = "red_text", textKey = error[2], active = false, w = "fill" } }
end

-- Tells the player whether a text or an address stays on this device (element `staysHere`) or is sent (`goesOut`);
-- see destination_note.h. DestinationNote { here = "TXT_…", out = "TXT_…" }
function DestinationNote(own)
    local function note(name, key)
        return Text { name, style = own.style or "small", textKey = key, w = "fill", color = own.color or "text2",
            text_align = own.text_align }
    end
    return Column { w = "fill", note("staysHere", own.here), note("goesOut", own.out) }
end

-- The data that is sent along with a support request, with its actual values. Controlled by the class SentAlong.
-- folded = true: only the heading is visible at first.
function SentAlong(own)
    local folded = take(own, "folded", false)
    return Column(with({ "sentAlong", w = "fill", radius = 36, fill = "inlay", px = 36, pt = 26, pb = 26, gap = 14,
        Tappable { "showSent", flow = "row", w = "fill", h = 60,
            Text { style = "strong", textKey = "TXT_SENT_ALONG", grow = 1 },
            Icon { "fold", src = "play", size = 44, turn = folded and 0 or 90 } },
        Column { "sentLines", w = "fill", gap = 8, active = not folded,
            Row { "sentLine", template = true, w = "fill", gap = 20, align = "start",
                Text { "label", style = "small", w = 240, size = 34, line = 46, color = "text2" },
                Text { "value", style = "small", grow = 1, size = 34, line = 46, weight = 600 } } } }, own))
end

-- Two answers of equal weight: same size, same color, one below the other.
-- EvenAnswers { { "keep", textKey = "TXT_…" }, { "delete", textKey = "TXT_…" } }
function EvenAnswers(own)
    return Column { w = "fill", gap = 20, Button(with({ style = "deep" }, own[1])), Button(with({ style = "deep" }, own[2])) }
end

-- A check box: Tick { "sound", icon = "sound_on", text = "The sound" }. A check mark replaces the icon when it is on.
function Tick(own)
    local icon, is_on = take(own, "icon"), own.is_on or false
    local on, off = { fill = "deep", edge = "deep_edge", color = "on_deep" }, { fill = "inlay", edge = "edge", color = "text" }
    return Tab(with({ flow = "row", w = "fill", h = 128, radius = 36, edge_h = 10, px = 28, gap = 22, on = on, off = off,
        Icon { "icon", src = icon, size = 60, active = not is_on, on = { active = false }, off = { active = true } },
        Icon { "check", src = "check", dark = true, size = 60, active = is_on, on = { active = true }, off = { active = false } },
        Text { "label", style = "row", line = 48, text = take(own, "text"), textKey = take(own, "textKey"), grow = 1 } }, own))
end

-- A star rating: Stars { "starSelector", chosen = 3 }. The stars fill one by one, `pause` seconds apart.
function Stars(own)
    local chosen, stars = take(own, "chosen", 0), { w = "fill", justify = "between", pause = .07 }
    for i = 1, 5 do
        stars[i] = Tappable { tostring(i), w = 160, h = 160, press = { scale = .9 },
            Icon { "starUnselect", src = "star_empty", size = 140, anchor = "center" },
            Icon { "starSelect", src = "star_full", size = 140, anchor = "center", active = i <= chosen,
                motion = { kind = "scale", from = .4, seconds = .22 } } }
    end
    return Row(with(stars, own))
end
