return Stack { w = "fill", h = "fill", order = 30010, blocks = false, Toast { icon = "check", anchor = "top", dy = 132 } }
