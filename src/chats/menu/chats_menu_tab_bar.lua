-- For the shop, which is a page of the chats while one is there.
return ChatsTabBar { on = 1 }
