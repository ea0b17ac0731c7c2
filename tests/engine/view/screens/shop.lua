-- Further down in the shop, as a tab of the chats.
local window = (Layout "samples").fill(Layout "composed_shop_window", { closeButton = { active = false }, allContentRT = { dy = -1180 } })
window[#window + 1] = ChatsTabBar { on = 1 }
return window
