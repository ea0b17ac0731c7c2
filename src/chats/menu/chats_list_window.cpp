#include "chats/menu/chats_list_window.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/messages.h"
#include "chats/content/chats_content_loader.h"
#include "engine/render/text_block.h"

namespace Quenvel {

void ChatWithHeroPreview::Init(const ChatPreviewData& data, std::function<void()> onClick) {
    Root().ShowState(data.HasNewMessage ? "new" : "read");
    nameText->SetText(EscapeMarkup(data.Name));
    messageText->SetText(EscapeMarkup(data.Message));
    onlineIcon->SetActive(data.IsOnline);
    Root().Tapped.Connect(this, std::move(onClick));
    Run(ShowWhenLoaded(*avatar, ChatsContentLoader::GetPortrait(data.Id)));
}

void ChatsListWindow::HandleParameters() {
    lines.Show(parameters.chats, [](ChatWithHeroPreview& line, const ChatPreviewData& chat) {
        line.Init(chat, [id = chat.Id] { ChatsMenu::Get().OpenChat(id); });
    });
    morePeople->SetActive(ChatsContentLoader::Get().Characters().empty() || !RetrieveSwipableCharacters().empty());
    AnalyticsSender::SendEvent(events::MessageShown(analyticName, "ChatList", GetWindowPath(), "chat_list"));
}

}  // namespace Quenvel
