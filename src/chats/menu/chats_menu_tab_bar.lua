-- Added to the shop when it is opened from the chats.
return ChatsTabBar { on = 1 }
